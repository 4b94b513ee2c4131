import { type Dialog, DIALOG_DATA, DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, signal, ViewEncapsulation } from '@angular/core';
import type { MediaModel } from '@qov/core/media';
import type { Observable } from 'rxjs';
import { ModelPaginatorComponent } from '../../model-paginator/model-paginator.component';
import type {
  ModelPaginatorControls,
  PaginatorOptions,
} from '../../model-paginator/model-paginator.controls';
import { BuilderFormFilesCardComponent } from '../files-card/files-card.component';
import { openWindow } from '../form-window';
import { ReadAgainComponent } from '../read-again.component';

const TITLE = 'Selecione uma Imagem';

/** Emits the chosen file, or undefined if the user closes the window without choosing. */
export function chooseImage(dialogs: Dialog, files: PaginatorOptions): Observable<MediaModel | undefined> {
  return openWindow<MediaModel>(dialogs, ImageWindowComponent, {
    data: files,
    ariaLabel: TITLE,
    panelClass: ['wide'],
  }).closed;
}

@Component({
  selector: 'qov-form-image-window',
  imports: [BuilderFormFilesCardComponent, ModelPaginatorComponent, ReadAgainComponent],
  encapsulation: ViewEncapsulation.None,
  styleUrl: '../form-window.css',
  template: `
    <header>
      <h2>{{ title }}</h2>
      <button type="button" class="btn btn-outline btn-small" aria-label="Fechar" (click)="window.close()">
        ×
      </button>
    </header>
    <qov-model-paginator [options]="options" (controls)="paging.set($event)">
      @if (paging()?.hasFailed()) {
        <qov-read-again [failure]="paging()!.failure()" (again)="paging()!.tryAgain()"
          >Não foi possível carregar as imagens.</qov-read-again
        >
      }
      @if (files().length) {
        <qov-form-file-card
          [files]="files()"
          [showDetails]="true"
          [showActions]="false"
          (select)="window.close($event)"
        />
      } @else if (paging()?.isLoading()) {
        <div class="form-control bone" aria-busy="true"></div>
      } @else if (!paging()?.hasFailed()) {
        <p>Nenhuma imagem por aqui ainda.</p>
      }
    </qov-model-paginator>
  `,
})
export class ImageWindowComponent {
  protected readonly window = inject<DialogRef<MediaModel>>(DialogRef);
  protected readonly options = inject<PaginatorOptions>(DIALOG_DATA);
  protected readonly title = TITLE;
  protected readonly paging = signal<ModelPaginatorControls | undefined>(undefined);
  /** Leaves out files without a `file_url`: the server has only a part of them. */
  protected readonly files = computed(() =>
    ((this.paging()?.getEntries() ?? []) as MediaModel[]).filter(({ file_url }) => file_url),
  );
}
