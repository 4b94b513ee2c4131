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

/** With more files than this, the message gives their number instead of their names. */
const MOST_NAMES = 5;

/** A button that sends the files which the user picks, and shows the progress. */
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
      {{ labelToShow() }} <ion-icon [icon]="icons.cloudUploadOutline" />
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
  /** The types of files that the browser's picker offers. Some pickers return others too: those are refused. */
  readonly accept = input('.png, .jpg, .jpeg, .pdf');
  /** Whether the user may pick several files at once. */
  readonly multiple = input(false);
  readonly buttonClass = input('btn btn-info');
  readonly service = input.required<FileUploaderService>();
  readonly additionalParameter = input<Record<string, unknown>>();
  /** The most files that can be uploaded. Those in `kept` count as well. */
  readonly queueLimit = input<number>();
  /** How many uploaded files the parent component keeps after removing them from the queue. */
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
  /** The files that were not completely sent when the component was destroyed. */
  readonly interrupted = output<File[]>();

  uploader!: FileUploader;
  readonly errorMessage = computed(() => {
    const messages = new Set(this.problems().map(({ message }) => message));
    return [...messages].map((message) => this.withFiles(message)).join('\n');
  });
  readonly labelToShow = computed(() => this.progressText() ?? this.label());
  protected readonly icons = { cloudUploadOutline };
  /** The progress shown on the button, or undefined while nothing is being sent. */
  private readonly progressText = signal<string | undefined>(undefined);
  private readonly picker = viewChild.required<ElementRef<HTMLInputElement>>('picker');
  /** Why some of the files that were last chosen are not sent. */
  private readonly problems = signal<readonly Problem[]>([]);
  private refused: Problem[] = [];
  /** How many uploaded files have already left the queue while others are still being sent. */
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
    // Cancels the unfinished uploads without `onAbortEvent`: `interrupted` has just given the parent their files.
    this.uploader.onCancelItem = () => {};
    this.uploader.clearQueue();
  }

  /** Sends files as if the user had picked them. */
  send(files: readonly File[]): void {
    this.uploader.addToQueue(files);
    this.onFileSelected();
  }

  protected onFileSelected(): void {
    this.problems.set(this.refused);
    this.refused = [];
    if (!this.uploader.isUploading) this.arrived = 0;
    this.uploader.uploadAll();
    // Browsers fire no `change` event for the same file. Once emptied, the input takes it again.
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
    // Between two files the button keeps showing the progress.
    const endProgress = () => {
      if (!uploader.getReadyItems().length) this.progressText.set(undefined);
    };
    // Shows 0% at once, because without a connection the first progress may take long.
    uploader.onBeforeUploadItem = () => this.progressText.update((progressText) => progressText ?? '0%');
    uploader.onStart = (event, item) => this.onLoadEvent.emit({ event, item });
    uploader.onProgressItem = (item, _progress, event) => {
      const { length } = uploader.queue;
      const all = 100 * this.arrived + uploader.progress * length;
      this.progressText.set(`${Math.round(all / (this.arrived + length))}%`);
      this.progressEvent.emit({ event, item });
    };
    uploader.onSuccessItem = (item, response, status, headers) => {
      endProgress();
      this.onLoadEndedEvent.emit({ item, response, status, headers });
    };
    uploader.onErrorItem = (item, response, status, headers) => {
      this.onErrorEvent.emit({ item, response, status, headers });
      endProgress();
      // A failed file must not count towards `queueLimit` at the next try.
      item.remove();
    };
    uploader.onCancelItem = () => {
      endProgress();
      this.onAbortEvent.emit(this.service().cancelError);
    };
    uploader.onRemoveItem = (item) => {
      // Deletes an incomplete file on the server. A complete one belongs to the parent component.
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
      return `Você já enviou o número máximo de arquivos permitidos: ${queueLimit}.`;
    case 'fileSize':
      return `Esse arquivo é muito grande, por favor envie arquivos com no máximo ${formatBytes(maxFileSize!)}.`;
    default:
      return `Esse tipo de arquivo não é permitido, apenas arquivos do tipo: ${filter === 'fileType' ? allowedFileType : accept}.`;
  }
}
