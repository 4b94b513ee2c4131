import { Directive, ElementRef, inject, input, output } from '@angular/core';
import type { FileUploader, FileUploaderOptions } from './file-uploader.class';

/** Puts the files that the user picks into a queue. */
@Directive({ selector: 'input[ng2FileSelect]', host: { '(change)': 'onChange()' } })
export class FileSelectDirective {
  readonly uploader = input.required<FileUploader>();
  // eslint-disable-next-line @angular-eslint/no-output-on-prefix -- templates bind this name
  readonly onFileSelected = output<File[]>();
  private readonly chooser = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;

  getOptions(): FileUploaderOptions {
    return this.uploader().options;
  }

  /** Empty: all filters of the queue apply. */
  getFilters(): string {
    return '';
  }

  isEmptyAfterSelection(): boolean {
    return this.chooser.multiple;
  }

  onChange(): void {
    const files = [...(this.chooser.files ?? [])];
    this.uploader().addToQueue(files, this.getOptions(), this.getFilters());
    this.onFileSelected.emit(files);
    // Browsers fire no `change` event for the same files. Once emptied, the input takes them again.
    if (this.isEmptyAfterSelection()) this.chooser.value = '';
  }
}
