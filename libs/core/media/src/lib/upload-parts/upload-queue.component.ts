import { DecimalPipe } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { FileItem, FileUploader } from '@qov/core/chunk-file-upload';
import { banOutline, checkmarkOutline, refreshOutline, trashOutline, warningOutline } from 'ionicons/icons';

interface Status {
  name: string;
  color?: string;
  /** Without an icon a spinner is shown. */
  icon?: string;
  holds: (item: FileItem) => boolean;
}

interface Action {
  name: string;
  icon: string;
  isOffered: (item: FileItem) => boolean;
  run: (item: FileItem) => void;
}

/** The chosen files, with the state of each upload. */
@Component({
  selector: 'qov-upload-queue',
  imports: [DecimalPipe, IonIcon],
  templateUrl: './upload-queue.component.html',
  styleUrl: './upload-queue.component.css',
})
export class UploadQueueComponent {
  readonly uploader = input.required<FileUploader>();
  /** Whether all rows have buttons to cancel an upload, try it again and remove the file, not only failed ones. */
  readonly hasActions = input(true);
  protected readonly hasButtons = computed(
    () => this.hasActions() || this.uploader().getIsErrorItems().length > 0,
  );

  protected readonly statuses: Status[] = [
    {
      name: 'Uploaded',
      icon: checkmarkOutline,
      color: 'success',
      holds: (item) => item.isSuccess && !item.isRemoving,
    },
    { name: 'Canceled', icon: banOutline, color: 'warning', holds: (item) => item.isCancel },
    { name: 'Failed', icon: warningOutline, color: 'danger', holds: (item) => item.isError },
    { name: 'Uploading', holds: (item) => item.isUploading },
    { name: 'Removing', holds: (item) => item.isRemoving },
  ];
  private readonly actions: Action[] = [
    { name: 'Cancel', icon: banOutline, isOffered: (item) => item.isUploading, run: (item) => item.cancel() },
    {
      name: 'Try again',
      icon: refreshOutline,
      isOffered: (item) => item.isError || item.isCancel,
      run: (item) => item.upload(),
    },
    {
      name: 'Remove',
      icon: trashOutline,
      isOffered: (item) => !item.isRemoving,
      // If the server is still creating the record, `remove()` cancels the upload, and the record is deleted
      // after the answer.
      run: (item) => (item.canRemove ? item.removeOnline() : item.remove()),
    },
  ];

  protected actionsOf(item: FileItem): Action[] {
    return this.hasActions() || item.isError ? this.actions.filter(({ isOffered }) => isOffered(item)) : [];
  }
}
