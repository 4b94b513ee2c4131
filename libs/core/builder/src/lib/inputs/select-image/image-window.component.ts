import { type Dialog, DIALOG_DATA, DialogRef } from '@angular/cdk/dialog';
import { Component, computed, inject, signal, ViewEncapsulation } from '@angular/core';
import { MediaModel, MediaService, QovUploaderComponent, type UploadEnd } from '@qov/core/media';
import { BrevaneDataStore } from '@qov/core/services';
import type { Observable } from 'rxjs';
import { ModelPaginatorComponent } from '../../model-paginator/model-paginator.component';
import type {
  ModelPaginatorControls,
  PaginatorOptions,
} from '../../model-paginator/model-paginator.controls';
import { BuilderFormFilesCardComponent } from '../files-card/files-card.component';
import { openWindow } from '../form-window';
import { ReadAgainComponent } from '../read-again.component';

/** Which files of the server the window offers. */
interface FileQuery {
  is_secure?: boolean;
  extension?: string;
}

const queryOf = ({ options }: PaginatorOptions) => (options ?? {}) as FileQuery;
const titleOf = (files: PaginatorOptions) =>
  queryOf(files).is_secure ? 'Selecione um Arquivo' : 'Selecione uma Imagem';

/** Emits the chosen file, or undefined if the user closes the window without choosing. */
export function chooseImage(dialogs: Dialog, files: PaginatorOptions): Observable<MediaModel | undefined> {
  return openWindow<MediaModel>(dialogs, ImageWindowComponent, {
    data: files,
    ariaLabel: titleOf(files),
    panelClass: ['wide'],
  }).closed;
}

@Component({
  selector: 'qov-form-image-window',
  imports: [BuilderFormFilesCardComponent, ModelPaginatorComponent, QovUploaderComponent, ReadAgainComponent],
  encapsulation: ViewEncapsulation.None,
  styleUrl: '../form-window.css',
  template: `
    <header>
      <h2>{{ title }}</h2>
      <button type="button" class="btn btn-outline btn-small" aria-label="Fechar" (click)="window.close()">
        ×
      </button>
    </header>
    @if (query.is_secure) {
      <!-- The media library takes and shows only files that anyone can open. -->
      <qov-uploader
        class="form-group"
        buttonClass="btn btn-outline btn-block"
        label="Enviar arquivo"
        [accept]="query.extension ? '.' + query.extension : ''"
        [service]="service"
        [additionalParameter]="{ is_secure: true }"
        (onLoadEvent)="failed.set(undefined)"
        (onLoadEndedEvent)="take($event)"
        (onErrorEvent)="failed.set($event)"
      />
      @if (failed(); as upload) {
        <p class="alert alert-danger" role="alert">
          Não foi possível enviar este arquivo. {{ upload.item.refusal }}
        </p>
      }
    }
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
        <p>{{ query.is_secure ? 'Nenhum arquivo' : 'Nenhuma imagem' }} por aqui ainda.</p>
      }
    </qov-model-paginator>
  `,
})
export class ImageWindowComponent {
  protected readonly window = inject<DialogRef<MediaModel>>(DialogRef);
  protected readonly options = inject<PaginatorOptions>(DIALOG_DATA);
  protected readonly query = queryOf(this.options);
  protected readonly title = titleOf(this.options);
  protected readonly service = inject(MediaService);
  private readonly store = inject(BrevaneDataStore);
  protected readonly failed = signal<UploadEnd | undefined>(undefined);
  protected readonly paging = signal<ModelPaginatorControls | undefined>(undefined);
  /** Leaves out files without a `file_url`: the server has only a part of them. */
  protected readonly files = computed(() =>
    ((this.paging()?.getEntries() ?? []) as MediaModel[]).filter(({ file_url }) => file_url),
  );

  protected take({ response }: UploadEnd): void {
    if (response?.data) this.window.close(new MediaModel(this.store, response.data));
  }
}
