import { Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { AbstractForm, modelOfField, whyFailed } from '@qov/core/data';
import type { MediaModel } from '@qov/core/media';
import { BrevaneDataStore } from '@qov/core/services';
import type { Observable } from 'rxjs';
import { afterSaves } from '../after-saves';
import { idOf, PickedInput } from '../picked-input';
import { ReadAgainComponent } from '../read-again.component';
import { BuilderFormValidatorComponent } from '../validators/validators.components';
import { BuilderFormSelectImageModalComponent } from './select-image-modal.component';

/** Links a record to one picture of the media library. */
@Component({
  selector: 'qov-form-select-image',
  imports: [BuilderFormSelectImageModalComponent, BuilderFormValidatorComponent, ReadAgainComponent],
  template: `
    <div class="form-group" role="group" [attr.aria-labelledby]="inputId">
      <span class="form-label" [id]="inputId">{{ config().label }}</span>
      @if (isWaiting()) {
        <div class="form-control bone" aria-busy="true"></div>
      } @else {
        @if (isGone()) {
          <p class="alert alert-danger" role="alert">
            Esta imagem não existe mais. Escolha outra.&ngsp;
            <button type="button" class="btn btn-link" (click)="remove()">Remover</button>
          </p>
        } @else if (record.error()) {
          <qov-read-again [failure]="record.error()" (again)="record.reload()"
            >Não foi possível carregar a imagem.</qov-read-again
          >
        }
        <qov-form-select-image-modal
          [modelClass]="model()"
          [options]="config().options"
          [currentFile]="currentFile()"
          (select)="select($event)"
          (remove)="remove()"
        />
      }
      <qov-form-validators [config]="config()" [input]="idControl()" />
    </div>
  `,
  styles: ':host { display: block; }',
})
export class BuilderFormSelectImageComponent extends PickedInput {
  private readonly store = inject(BrevaneDataStore);

  protected readonly model = computed(() => modelOfField(this.store, this.config()));
  private readonly id = computed(() => idOf(this.chosen()) as string | null | undefined);
  protected readonly record = rxResource({
    params: () => {
      const [model, id] = [this.model(), this.id()];
      return model && id ? { model, id } : undefined;
    },
    stream: ({ params: { model, id } }) => this.store.findRecord(model, id) as Observable<MediaModel>,
  });
  /** Whether the picture was deleted from the media library. Trying again would not help then. */
  protected readonly isGone = computed(() => whyFailed(this.record.error()).isNotFound);
  /** The file picked last. It is shown until the server has answered with its record. */
  private readonly picked = signal<MediaModel | undefined>(undefined);
  /**
   * The picked file is shown only while its id is the field's value: otherwise it would stand for another picture
   * that is still loading or could not be read.
   */
  readonly currentFile = computed(() => {
    if (this.record.hasValue()) return this.record.value();
    if (this.isGone()) return undefined;
    const picked = this.picked();
    return picked?.id === this.id() ? picked : undefined;
  });
  protected readonly isWaiting = computed(() => this.record.isLoading() && !this.currentFile());

  constructor() {
    super();
    afterSaves(this.group, () => this.record.reload());
  }

  select(file: MediaModel): void {
    this.picked.set(file);
    const member: unknown = this.control();
    this.idControl().markAsDirty();
    if (member instanceof AbstractForm) member.populateForm(file);
    else this.control().setValue({ id: file.id });
  }

  remove(): void {
    this.control().reset();
    this.idControl().markAsDirty();
  }
}
