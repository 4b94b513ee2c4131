import { DestroyRef, Directive, inject, input, type OnInit, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Capacitor } from '@capacitor/core';
import { fromEvent } from 'rxjs';
import type { FileUploader, FileUploaderOptions } from './file-uploader.class';

/** Puts the files that the user drops on an element into a queue. */
@Directive({
  selector: '[ng2FileDrop]',
  host: { '(drop)': 'onDrop($event)', '(dragover)': 'allowDrop($event)' },
})
export class FileDropDirective implements OnInit {
  readonly uploader = input.required<FileUploader>();
  /** Whether `fileOver` emits true when a drag enters the window, to show where to drop. A drop always emits false. */
  readonly fullScreen = input(true);
  readonly fileOver = output<boolean>();
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- templates bind this name
  readonly onFileDrop = output<File[]>();
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    if (!this.fullScreen()) return;
    fromEvent(window, 'dragenter')
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((event) => {
        event.preventDefault();
        this.fileOver.emit(true);
      });
  }

  getOptions(): FileUploaderOptions {
    return this.uploader().options;
  }

  /** Empty: all filters of the queue apply. */
  getFilters(): string {
    return '';
  }

  onDrop(event: DragEvent): void {
    if (!event.dataTransfer) return;
    event.preventDefault();
    event.stopPropagation();
    const files = [...event.dataTransfer.files];
    this.uploader().addToQueue(files, this.getOptions(), this.getFilters());
    this.fileOver.emit(false);
    this.onFileDrop.emit(files);
  }

  /** Without `preventDefault` the browser allows no drop here, and opens the file in place of the app. */
  protected allowDrop(event: Event): void {
    // The web view of iOS breaks on `preventDefault` here, and has no desktop to drop files from.
    if (Capacitor.getPlatform() !== 'ios') event.preventDefault();
  }
}
