import { Dialog } from '@angular/cdk/dialog';
import { Component, computed, type ElementRef, inject, input, output, viewChild } from '@angular/core';
import type { AbstractModel, ModelClass } from '@qov/core/data';
import type { MediaModel } from '@qov/core/media';
import { BrevaneDataStore } from '@qov/core/services';
import { FilePictureComponent } from '../file-picture.component';
import { chooseImage } from './image-window.component';

/** Shows the chosen picture. A press opens the media library to choose another one. */
@Component({
  selector: 'qov-form-select-image-modal',
  imports: [FilePictureComponent],
  template: `
    @let file = currentFile();
    @let kind = isPrivate() ? 'arquivo' : 'imagem';
    <button
      #opener
      type="button"
      class="btn btn-link"
      [attr.aria-label]="file?.id ? 'Selecionar ' + kind + ' no lugar de ' + file!.fileName : null"
      (click)="open()"
    >
      @if (file?.id) {
        @if (!isPrivate()) {
          <qov-file-picture [address]="file!.absoluteUrl" [name]="file!.fileName" />
        }
        <span>{{ file!.fileName }}</span>
      } @else {
        Selecionar {{ kind }}
      }
    </button>
    @if (file?.id) {
      <button type="button" class="btn btn-link" (click)="onRemove()">Remover {{ kind }} atual</button>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    .btn.btn-link {
      display: flex;
      flex-direction: column;
      max-width: 250px;
      min-height: 44px;
      border-radius: var(--qov-radius-m);
      overflow-wrap: anywhere;
    }
    qov-file-picture {
      width: 100%;
      min-width: min(250px, 100%);
      height: 250px;
      border-radius: var(--qov-radius-m);
    }
  `,
})
export class BuilderFormSelectImageModalComponent {
  readonly modelClass = input<ModelClass>();
  readonly options = input<unknown>();
  readonly currentFile = input<MediaModel>();
  // eslint-disable-next-line @angular-eslint/no-output-native -- templates bind this name
  readonly select = output<MediaModel>();
  readonly remove = output<MediaModel | undefined>();

  protected readonly isPrivate = computed(
    () => (this.options() as { is_secure?: boolean } | undefined)?.is_secure,
  );
  private readonly dialogs = inject(Dialog);
  private readonly store = inject(BrevaneDataStore);
  private readonly opener = viewChild.required<ElementRef<HTMLElement>>('opener');

  open(): void {
    const [model, options] = [this.modelClass(), this.options()];
    chooseImage(this.dialogs, {
      pageSize: 12,
      ...(model
        ? {
            modelToPaginate: model,
            useDatastore: this.store,
            // Leaves out private files, such as those that customers have sent with a form.
            options: { is_secure: false, ...(options as object) },
          }
        : { options: options as AbstractModel[] }),
    }).subscribe((file) => file && this.select.emit(file));
  }

  onRemove(): void {
    // The button that has the focus is removed with the picture.
    this.opener().nativeElement.focus();
    this.remove.emit(this.currentFile());
  }
}
