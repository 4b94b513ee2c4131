import { Clipboard } from '@angular/cdk/clipboard';
import {
  afterNextRender,
  Component,
  computed,
  EventEmitter,
  inject,
  Injector,
  input,
  output,
  Output,
  signal,
  type OnDestroy,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import type { MediaModel } from '@qov/core/media';
import { chevronBackOutline, chevronForwardOutline, copyOutline, trashOutline } from 'ionicons/icons';
import { Toaster } from '../button-admin/toaster.service';
import { FilePictureComponent } from '../file-picture.component';

/** Pictures of a product have a `position` in its gallery. */
export type PlacedFile = MediaModel & { position?: number | null };

/** A new arrangement is emitted after a pause: users press an arrow several times in a row. */
const ORDER_PAUSE_MS = 400;

/** Stored files as a grid of cards, to be put in order, deleted or chosen. */
@Component({
  selector: 'qov-form-file-card',
  imports: [FilePictureComponent, IonIcon],
  templateUrl: './files-card.component.html',
  styleUrl: './files-card.component.css',
})
export class BuilderFormFilesCardComponent implements OnDestroy {
  /** The caller's own array: moving a card reorders it in place. */
  readonly files = input<PlacedFile[]>([]);
  readonly showDetails = input(false);
  readonly showPosition = input(false);
  readonly showActions = input(true);

  readonly delete = output<PlacedFile>();
  readonly positionChange = output<PlacedFile[]>();
  /** An `EventEmitter`, because its `observed` tells the template whether pictures are buttons. */
  // eslint-disable-next-line @angular-eslint/no-output-native -- templates bind this name
  @Output() readonly select = new EventEmitter<PlacedFile>();

  protected readonly icons = {
    back: chevronBackOutline,
    forward: chevronForwardOutline,
    copy: copyOutline,
    delete: trashOutline,
  };
  private readonly moves = signal(0);
  protected readonly shown = computed(() => {
    this.moves();
    return [...this.files()];
  });
  private orderTimer?: ReturnType<typeof setTimeout>;

  private readonly clipboard = inject(Clipboard);
  private readonly toaster = inject(Toaster);
  private readonly injector = inject(Injector);

  /**
   * Emits a new arrangement that is still waiting for the pause to end. `DestroyRef.onDestroy` would be too
   * late: outputs no longer emit then.
   */
  ngOnDestroy(): void {
    if (this.orderTimer) this.emitOrder();
  }

  onDelete(file: PlacedFile): true {
    this.delete.emit(file);
    return true;
  }

  onSelect(file: PlacedFile): true {
    this.select.emit(file);
    return true;
  }

  copyLink(address: string): void {
    if (this.clipboard.copy(address)) void this.toaster.success('Link copiado.');
    else void this.toaster.error('Não foi possível copiar o link.');
  }

  moveObject(from: number, to: number): void {
    const files = this.files();
    files.splice(to, 0, ...files.splice(from, 1));
    this.updateFilesPosition();
    this.moves.update((count) => count + 1);
    this.dispatchPositionChangeEvent();
  }

  updateFilesPosition(): void {
    this.files().forEach((file, place) => {
      if (typeof file.position === 'number') file.position = place;
    });
  }

  dispatchPositionChangeEvent(): void {
    clearTimeout(this.orderTimer);
    this.orderTimer = setTimeout(() => this.emitOrder(), ORDER_PAUSE_MS);
  }

  /**
   * Moves a card and keeps the focus on the pressed arrow. At the end of the list that arrow is gone, and the
   * other one gets the focus.
   */
  protected moveBy(arrow: EventTarget | null, from: number, to: number): void {
    const picture = (arrow as HTMLElement).parentElement!;
    this.moveObject(from, to);
    const focus = () => ((arrow as HTMLElement).isConnected ? arrow : picture.querySelector('.arrow'));
    afterNextRender(() => (focus() as HTMLElement | null)?.focus(), { injector: this.injector });
  }

  private emitOrder(): void {
    clearTimeout(this.orderTimer);
    this.orderTimer = undefined;
    this.positionChange.emit(this.files());
  }
}
