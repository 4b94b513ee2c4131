import { Component, computed } from '@angular/core';
import type { AbstractModel, ModelClass, Query } from '@qov/core/data';
import { map, type Observable } from 'rxjs';
import { ChoiceInput, isChosen, type Choice } from '../choice-input';
import { ReadAgainComponent } from '../read-again.component';
import { BuilderFormValidatorComponent } from '../validators/validators.components';

/** A checkbox for each choice. */
@Component({
  selector: 'qov-form-checkbox',
  imports: [BuilderFormValidatorComponent, ReadAgainComponent],
  template: `
    <fieldset class="form-group" [attr.aria-busy]="isWaiting()" (focusout)="idControl().markAsTouched()">
      <legend class="form-label" [id]="config().name">{{ config().label }}</legend>
      @for (choice of choices(); track choice.id) {
        <label class="form-check form-check-inline" [class]="config().element_class">
          <input
            #box
            type="checkbox"
            class="form-check-input"
            [checked]="isTicked(choice)"
            (change)="tick(choice, box.checked)"
          />
          <span [innerHTML]="choice.name"></span>
        </label>
      }
      @if (records.error()) {
        <qov-read-again [failure]="records.error()" (again)="records.reload()" />
      }
      <qov-form-validators [config]="config()" [input]="idControl()" />
    </fieldset>
  `,
})
export class BuilderFormCheckboxComponent extends ChoiceInput {
  /** A field with a single checkbox holds false when it is not ticked. */
  private readonly held = computed(() => [this.chosen() ?? []].flat().filter((id) => id !== false));

  protected isTicked(choice: Choice): boolean {
    return this.held().some((id) => isChosen(choice, id));
  }

  protected tick(choice: Choice, isOn: boolean): void {
    const [choices, held] = [this.choices(), this.held()];
    // Keeps ids as the server wrote them (number or text), and also those that have no checkbox.
    const ticked = choices
      .filter((one) => (one === choice ? isOn : this.isTicked(one)))
      .map((one) => held.find((id) => isChosen(one, id)) ?? one.id);
    const others = held.filter((id) => !choices.some((one) => isChosen(one, id)));
    const isList = choices.length > 1 || Array.isArray(this.chosen());
    this.idControl().markAsDirty();
    this.idControl().setValue(isList ? [...ticked, ...others] : (ticked[0] ?? false));
  }

  /**
   * Reads only the first page of records, not all as a drop-down does: more checkboxes would be too many to read
   * through.
   */
  protected override read(model: ModelClass, query: Query): Observable<AbstractModel[]> {
    return this.store.findAll(model, query).pipe(map((result) => result.getModels()));
  }
}
