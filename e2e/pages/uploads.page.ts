import { Component, inject } from '@angular/core';
import { ChunkFileUploadModule, FileUploader } from '@qov/core/chunk-file-upload';
import { MediaService, QovUploaderModule } from '@qov/core/media';

/** An upload queue without styles and the uploader button, for tests only. */
@Component({
  selector: 'qov-uploads-page',
  imports: [ChunkFileUploadModule, QovUploaderModule],
  template: `
    <label>
      Escolher arquivos
      <input
        type="file"
        multiple
        ng2FileSelect
        [uploader]="uploader"
        (onFileSelected)="uploader.uploadAll()"
      />
    </label>
    <p ng2FileDrop [uploader]="uploader" (onFileDrop)="uploader.uploadAll()">Solte os arquivos aqui</p>
    <ul>
      @for (item of uploader.queue; track item) {
        <li>
          {{ item.file.name }}:
          {{ item.isSuccess ? 'enviado' : item.isError ? 'falhou' : item.progress + '%' }}
          <button type="button" (click)="item.removeOnline()">Remover</button>
        </li>
      }
    </ul>
    <qov-uploader label="Enviar documento" [service]="service" [additionalParameter]="{ is_secure: true }" />
  `,
})
export class UploadsPage {
  protected readonly service = inject(MediaService);
  protected readonly uploader = new FileUploader({ uploaderService: this.service });

  constructor() {
    // Normally the shop's first screen removes the loading block, but it is not shown here.
    document.getElementById('main-loading')?.remove();
  }
}
