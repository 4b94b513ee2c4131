import { Component, computed } from '@angular/core';
import { AbstractForm } from '@qov/core/data';
import { follow } from '../../control-changes';
import { ChoiceInput, isChosen, type Choice } from '../choice-input';
import { InputFrameComponent } from '../input-frame.component';
import { isToMany, readOwnList } from '../own-list';
import { idOf } from '../picked-input';
import { ReadAgainComponent } from '../read-again.component';
import { PickListComponent } from './pick-list.component';

const isBlank = (value: unknown) => value === null || value === undefined || value === '';

/** A drop-down in which one can search, pick several choices and, where the field has `addTags`, add new ones. */
@Component({
  selector: 'qov-form-ngselect',
  imports: [InputFrameComponent, PickListComponent, ReadAgainComponent],
  template: `
    <qov-input-frame [config]="config()" [control]="idControl()" [inputId]="inputId">
      @if (isWaiting() || ownList.isLoading()) {
        <div class="form-control bone" aria-busy="true"></div>
      } @else if (ownList.error()) {
        <qov-read-again [failure]="ownList.error()" (again)="ownList.reload()" />
      } @else if (isMissing()) {
        @if (records.error()) {
          <qov-read-again [failure]="records.error()" (again)="records.reload()"
            >⚠ Erro e/ou Inexistente.</qov-read-again
          >
        } @else {
          <p class="alert">⚠ Erro e/ou Inexistente</p>
        }
      } @else {
        <qov-pick-list
          [hasFault]="hasFault()"
          [items]="items()"
          [isGrowing]="isGrowing()"
          [isMultiple]="isMultiple()"
          [newWord]="config().addTags ? 'create new tag' : undefined"
          [placeholder]="placeholder()"
          [inputId]="inputId"
          [picked]="picked()"
          (pick)="updateValue($event)"
          (leave)="idControl().markAsTouched()"
        />
      }
    </qov-input-frame>
  `,
})
export class BuilderFormNgSelectComponent extends ChoiceInput {
  protected readonly ownList = readOwnList(this.group, this.config);

  private readonly held = computed(() =>
    [this.chosen() ?? []]
      .flat()
      .map(idOf)
      .filter((id) => !isBlank(id)),
  );
  protected readonly isMultiple = computed(
    () =>
      Boolean(this.config().multiple) ||
      Array.isArray(this.chosen()) ||
      isToMany(this.group(), this.config()),
  );
  /**
   * The choices of the field (none with `addTags`), and the control's values that are not among them: the user's own
   * words, or records that a filter leaves out.
   */
  protected readonly items = computed<Choice[]>(() => {
    const listed = this.config().addTags === true ? [] : this.choices();
    const others = this.held().filter((id) => !listed.some((choice) => isChosen(choice, id)));
    return [...listed, ...others.map((id) => ({ id, name: String(id) }))];
  });
  protected readonly picked = computed(() => (this.isMultiple() ? this.held() : (this.held()[0] ?? null)));
  protected readonly isMissing = computed(
    () => Boolean(this.config().model) && this.config().addTags !== true && !this.choices().length,
  );
  protected readonly placeholder = computed(() =>
    isBlank(this.chosen()) ? this.config().placeholder || 'Select Option' : '',
  );
  protected readonly hasFault = follow(this.idControl, ({ invalid, touched }) => invalid && touched);

  /**
   * Writes the picked choices into the form: their ids, or the whole record if the field's control is a form of
   * its own.
   */
  updateValue(picked: Choice | Choice[] | null): void {
    const member: unknown = this.control();
    const record = Array.isArray(picked) ? undefined : picked?.record;
    this.idControl().markAsDirty();
    if (this.isFormGroup() && member instanceof AbstractForm) {
      if (!member.populateForm(record)) member.reset();
    } else {
      this.idControl().setValue(Array.isArray(picked) ? picked.map(idOf) : (idOf(picked) ?? null));
    }
  }
}
