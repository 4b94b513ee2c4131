/*
 * Shows a styled button in place of the browser's file input, which stays hidden and is opened by
 * a click on the button. The directive on the input passes the chosen files to the parent's
 * `uploader`, and `fileSelected` then tells the parent about it. The picker offers the types in
 * the uploader's own `accept` option, or all files if there is none.
 */
import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { FileSelectDirective, type FileUploader } from '@qov/core/chunk-file-upload';
import { cloudUploadOutline } from 'ionicons/icons';

/** A button to choose files. It takes no dropped files: `DropOverlayComponent` covers it during a drag. */
@Component({
  selector: 'qov-drop-zone',
  imports: [FileSelectDirective, IonIcon],
  template: `
    <input
      #chooser
      type="file"
      multiple
      hidden
      ng2FileSelect
      [accept]="uploader().options.accept ?? ''"
      [uploader]="uploader()"
      (onFileSelected)="fileSelected.emit()"
    />
    <button type="button" (click)="chooser.click()">
      <ion-icon [icon]="icons.cloudUploadOutline" />
      <ng-content />
    </button>
  `,
  styles: `
    :host {
      display: block;
    }
    button {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      justify-content: center;
      gap: var(--qov-space-2) var(--qov-space-3);
      width: 100%;
      min-height: 7rem;
      padding: var(--qov-space-4);
      border: 2px dashed var(--qov-line-strong);
      border-radius: var(--qov-radius-m);
      background: var(--ion-color-light);
      color: var(--ion-color-primary);
      font: inherit;
      font-weight: 700;
      text-align: center;
      cursor: pointer;
    }
    ion-icon {
      font-size: 2rem;
    }
  `,
})
export class DropZoneComponent {
  readonly uploader = input.required<FileUploader>();
  /**
   * Nothing is sent yet at this point: the parent starts the upload, as `ViewMediaComponent` does
   * in `startUploader`.
   */
  readonly fileSelected = output<void>();

  protected readonly icons = { cloudUploadOutline };
}
