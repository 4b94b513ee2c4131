import type { HttpHeaders, HttpSentEvent, HttpUploadProgressEvent } from '@angular/common/http';
import {
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import {
  type FileClass,
  type FileItem,
  type FileLikeObject,
  FileSelectDirective,
  FileUploader,
  type FileUploaderOptions,
  type FileUploaderService,
  type FilterFunction,
  type UploadResponse,
} from '@qov/core/chunk-file-upload';
import { cloudUploadOutline } from 'ionicons/icons';
import { formatBytes } from './format-bytes';

const LARGEST_FILE = 20 * 1024 * 1024;

export interface UploadEnd {
  item: FileItem;
  response?: UploadResponse | null;
  status?: number;
  headers?: HttpHeaders;
}

/** A button that sends the file which the user picks, and shows how far it is. */
@Component({
  selector: 'qov-uploader',
  imports: [FileSelectDirective, IonIcon],
  template: `
    <input
      #picker
      type="file"
      ng2FileSelect
      tabindex="-1"
      aria-hidden="true"
      [accept]="accept()"
      [uploader]="uploader"
      (onFileSelected)="onFileSelected()"
    />
    <button type="button" [class]="buttonClass()" (click)="picker.click()">
      {{ labelToShow() }} <ion-icon [icon]="icon" aria-hidden="true" />
    </button>
    @if (errorMessage(); as message) {
      <div class="alert alert-danger" role="alert">{{ message }}</div>
    }
  `,
  styles: `
    :host {
      position: relative;
      display: block;
    }
    input {
      position: absolute;
      z-index: -1;
      width: 0;
      height: 0;
      overflow: hidden;
      opacity: 0;
    }
  `,
})
export class QovUploaderComponent implements OnInit {
  readonly label = input('Choose a file');
  /** What the picker offers. It is a hint: `allowedFileType` is the check. */
  readonly accept = input('.png, .jpg, .jpeg, .pdf');
  readonly buttonClass = input('btn btn-info');
  readonly service = input.required<FileUploaderService>();
  readonly additionalParameter = input<Record<string, unknown>>();
  /** Most files that the button takes over its life. */
  readonly queueLimit = input<number>();
  /** How many its owner keeps that are no longer in the queue. They count as well. */
  readonly kept = input(0);
  readonly maxFileSize = input<number>();
  readonly allowedFileType = input<FileClass[]>();

  readonly progressEvent = output<{ event: HttpUploadProgressEvent; item: FileItem }>();
  /* eslint-disable @angular-eslint/no-output-on-prefix -- templates bind these names */
  readonly onLoadEvent = output<{ event: HttpSentEvent; item: FileItem }>();
  readonly onLoadEndedEvent = output<UploadEnd>();
  readonly onErrorEvent = output<UploadEnd>();
  readonly onAbortEvent = output<string>();
  readonly onWhenAddingFileFailedEvent = output<{
    item: FileLikeObject;
    filter: FilterFunction;
    options: FileUploaderOptions;
  }>();
  /* eslint-enable @angular-eslint/no-output-on-prefix */

  uploader!: FileUploader;
  readonly errorMessage = signal('');
  readonly labelToShow = computed(() => this.sent() ?? this.label());
  protected readonly icon = cloudUploadOutline;
  /** How far the upload is; none while there is none. */
  private readonly sent = signal<string | undefined>(undefined);
  private readonly picker = viewChild.required<ElementRef<HTMLInputElement>>('picker');
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    this.uploader = new FileUploader({
      uploaderService: this.service(),
      queueLimit: this.queueLimit(),
      filters: [{ name: 'queueLimit', fn: (_file, { queueLimit }) => this.hasRoom(queueLimit) }],
      maxFileSize: this.maxFileSize() || LARGEST_FILE,
      allowedFileType: this.allowedFileType(),
      additionalParameter: this.additionalParameter(),
    });
    this.followQueue();
    this.destroyRef.onDestroy(() => {
      // Nobody is left to take the file, or to hear that it was given up.
      this.uploader.onCancelItem = () => {};
      this.uploader.clearQueue();
    });
  }

  protected onFileSelected(): void {
    this.uploader.uploadAll();
    // An unchanged choice is no event: emptied, the picker takes the same file once more.
    this.picker().nativeElement.value = '';
  }

  private hasRoom(limit?: number): boolean {
    return !limit || this.uploader.queue.length + this.kept() < limit;
  }

  private followQueue(): void {
    const { uploader } = this;
    uploader.onStart = (event, item) => {
      this.errorMessage.set('');
      this.onLoadEvent.emit({ event, item });
    };
    uploader.onProgressItem = (item, _progress, event) => {
      this.sent.set(`${uploader.progress}%`);
      this.progressEvent.emit({ event, item });
    };
    uploader.onSuccessItem = (item, response, status, headers) => {
      this.sent.set(undefined);
      this.onLoadEndedEvent.emit({ item, response, status, headers });
    };
    uploader.onErrorItem = (item, response, status, headers) => {
      this.onErrorEvent.emit({ item, response, status, headers });
      this.sent.set(undefined);
      // The next try must not meet the limit.
      item.remove();
    };
    uploader.onCancelItem = () => {
      this.sent.set(undefined);
      this.onAbortEvent.emit(this.service().cancelError);
    };
    uploader.onRemoveItem = (item) => {
      // Nobody learns of half a file; one that has arrived is its owner's.
      if (!item.isSuccess) this.service().discard(item);
    };
    uploader.onWhenAddingFileFailed = (item, filter, options) => {
      this.errorMessage.set(refusalMessage(filter.name, options));
      this.onWhenAddingFileFailedEvent.emit({ item, filter, options });
    };
  }
}

function refusalMessage(
  filter: string,
  { queueLimit, maxFileSize, allowedFileType }: FileUploaderOptions,
): string {
  switch (filter) {
    case 'queueLimit':
      return `Você já enviou o numero máximo de arquivos permitidos: ${queueLimit}.`;
    case 'fileSize':
      return `Esse arquivo é muito grande, por fazer envar arquivos com no máximo ${formatBytes(maxFileSize!)}.`;
    default:
      return `Esse arquivo tipo de arquivo não é permitido, apenas arquivos do tipo: ${allowedFileType}.`;
  }
}
