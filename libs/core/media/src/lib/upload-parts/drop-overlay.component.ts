/*
 * Lays two layers over the window while `isOpen` is true: the text, and above it an invisible
 * button that takes the drops and clicks. The component keeps no state of its own. It reports
 * through `fileOver` what the drag, a click or Escape asks for, and the overlay changes only when
 * the parent passes a new `isOpen`.
 */
import { Component, input, output } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { FileDropDirective, type FileUploader } from '@qov/core/chunk-file-upload';
import { cloudUploadOutline } from 'ionicons/icons';

/** Makes the whole window a place to drop files, as soon as some are dragged into it. */
@Component({
  selector: 'qov-drop-overlay',
  imports: [FileDropDirective, IonIcon],
  host: { '(document:keydown.escape)': 'fileOver.emit(false)' },
  template: `
    <div id="dragDropOverlayText" [hidden]="!isOpen()">
      <ion-icon [icon]="icons.cloudUploadOutline" />
      <h2>Drag & Drop to upload</h2>
    </div>
    <!-- No event tells that a drag has left the window, so a click closes the overlay as well. -->
    <button
      type="button"
      id="dragDropOverlayBackdrop"
      aria-label="Close"
      ng2FileDrop
      [hidden]="!isOpen()"
      [uploader]="uploader()"
      (fileOver)="fileOver.emit($event)"
      (onFileDrop)="fileDrop.emit()"
      (click)="fileOver.emit(false)"
    ></button>
  `,
  styles: `
    div,
    button {
      position: fixed;
      z-index: 1000;
      inset: 0;
    }
    div {
      display: grid;
      place-content: center;
      place-items: center;
      background: rgba(var(--ion-color-dark-rgb), 0.7);
      color: var(--ion-color-dark-contrast);
      text-align: center;
    }
    ion-icon {
      font-size: 8rem;
    }
    button {
      border: 0;
      background: none;
    }
    [hidden] {
      display: none;
    }
  `,
})
export class DropOverlayComponent {
  readonly uploader = input.required<FileUploader>();
  /**
   * Must follow `fileOver` in the parent, or the overlay neither appears nor closes.
   */
  readonly isOpen = input.required<boolean>();
  /** Whether files are being dragged over the page. False also when the user closes the overlay. */
  readonly fileOver = output<boolean>();
  /**
   * Carries no files, since the directive works on `uploader`. Starting the upload is left to the
   * parent.
   */
  readonly fileDrop = output<void>();

  protected readonly icons = { cloudUploadOutline };
}
