import type { HttpHeaders, HttpSentEvent, HttpUploadProgressEvent } from '@angular/common/http';
import {
  Component,
  computed,
  effect,
  type ElementRef,
  input,
  type OnDestroy,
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

interface Problem {
  message: string;
  file: string;
}

/** More would say less than their number. */
const MOST_NAMES = 5;

/** A button that sends the files which the user picks, and shows how far they are. */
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
      [multiple]="multiple()"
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
    .alert {
      overflow-wrap: anywhere;
      white-space: pre-line;
    }
  `,
})
export class QovUploaderComponent implements OnInit, OnDestroy {
  readonly label = input('Choose a file');
  /** What the picker offers. Some give other files all the same: those are refused. */
  readonly accept = input('.png, .jpg, .jpeg, .pdf');
  /** Whether the user may pick several files at once. */
  readonly multiple = input(false);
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
  /** The files that were on their way when the button went. */
  readonly interrupted = output<File[]>();

  uploader!: FileUploader;
  readonly errorMessage = computed(() => {
    const messages = new Set(this.problems().map(({ message }) => message));
    return [...messages].map((message) => this.withFiles(message)).join('\n');
  });
  readonly labelToShow = computed(() => this.sent() ?? this.label());
  protected readonly icon = cloudUploadOutline;
  /** How far the upload is; none while there is none. */
  private readonly sent = signal<string | undefined>(undefined);
  private readonly picker = viewChild.required<ElementRef<HTMLInputElement>>('picker');
  /** What went wrong since the last choice. */
  private readonly problems = signal<readonly Problem[]>([]);
  private refused: Problem[] = [];
  /** Files that have arrived, and left the queue before the others were sent. */
  private arrived = 0;

  constructor() {
    effect(() => this.uploader.setOptions({ accept: this.accept() }));
  }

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
  }

  ngOnDestroy(): void {
    const files = this.uploader.queue.filter(({ isReady }) => isReady).map(({ _file }) => _file);
    if (files.length) this.interrupted.emit(files);
    // Nobody is left to take them, or to hear that they were given up.
    this.uploader.onCancelItem = () => {};
    this.uploader.clearQueue();
  }

  /** Says under the button why a file was not sent. */
  report(message: string, { name }: FileLikeObject): void {
    this.problems.update((problems) => [...problems, { message, file: name }]);
  }

  /** Does as if the user had picked them. */
  send(files: readonly File[]): void {
    this.uploader.addToQueue(files);
    this.onFileSelected();
  }

  protected onFileSelected(): void {
    this.problems.set(this.refused);
    this.refused = [];
    if (!this.uploader.isUploading) this.arrived = 0;
    this.uploader.uploadAll();
    // An unchanged choice is no event: emptied, the picker takes the same file once more.
    this.picker().nativeElement.value = '';
  }

  private withFiles(message: string): string {
    if (!this.multiple()) return message;
    const names = this.problems().flatMap((problem) => (problem.message === message ? problem.file : []));
    return `${message} Não enviamos: ${names.length > MOST_NAMES ? `${names.length} arquivos` : names.join(', ')}.`;
  }

  private hasRoom(limit?: number): boolean {
    return !limit || this.uploader.queue.length + this.kept() < limit;
  }

  private followQueue(): void {
    const { uploader } = this;
    // Between two files the button goes on telling how far it is.
    const rest = () => {
      if (!uploader.getReadyItems().length) this.sent.set(undefined);
    };
    // Without a connection it may be long until something moves.
    uploader.onBeforeUploadItem = () => this.sent.update((sent) => sent ?? '0%');
    uploader.onStart = (event, item) => this.onLoadEvent.emit({ event, item });
    uploader.onProgressItem = (item, _progress, event) => {
      const { length } = uploader.queue;
      const all = 100 * this.arrived + uploader.progress * length;
      this.sent.set(`${Math.round(all / (this.arrived + length))}%`);
      this.progressEvent.emit({ event, item });
    };
    uploader.onSuccessItem = (item, response, status, headers) => {
      rest();
      this.onLoadEndedEvent.emit({ item, response, status, headers });
    };
    uploader.onErrorItem = (item, response, status, headers) => {
      this.onErrorEvent.emit({ item, response, status, headers });
      rest();
      // The next try must not meet the limit.
      item.remove();
    };
    uploader.onCancelItem = () => {
      rest();
      this.onAbortEvent.emit(this.service().cancelError);
    };
    uploader.onRemoveItem = (item) => {
      // Nobody learns of half a file; one that has arrived is its owner's.
      if (item.isSuccess) this.arrived++;
      else this.service().discard(item);
    };
    uploader.onWhenAddingFileFailed = (item, filter, options) => {
      this.refused.push({ message: refusalMessage(filter.name, options), file: item.name });
      this.onWhenAddingFileFailedEvent.emit({ item, filter, options });
    };
  }
}

function refusalMessage(
  filter: string,
  { queueLimit, maxFileSize, allowedFileType, accept }: FileUploaderOptions,
): string {
  switch (filter) {
    case 'queueLimit':
      return `Você já enviou o numero máximo de arquivos permitidos: ${queueLimit}.`;
    case 'fileSize':
      return `Esse arquivo é muito grande, por fazer envar arquivos com no máximo ${formatBytes(maxFileSize!)}.`;
    default:
      return `Esse arquivo tipo de arquivo não é permitido, apenas arquivos do tipo: ${filter === 'fileType' ? allowedFileType : accept}.`;
  }
}
