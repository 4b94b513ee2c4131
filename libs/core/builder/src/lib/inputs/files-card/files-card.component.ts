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

/** Pictures of a product have a place among the others. */
export type PlacedFile = MediaModel & { position?: number | null };

/** How long the order must rest before others hear of it: an arrow is rarely pressed once. */
const REST = 400;

/** Stored files as a grid of cards, to be put in order, deleted or chosen. */
@Component({
  selector: 'qov-form-file-card',
  imports: [FilePictureComponent, IonIcon],
  templateUrl: './files-card.component.html',
  styleUrl: './files-card.component.css',
})
export class BuilderFormFilesCardComponent implements OnDestroy {
  /** The caller's own list: a move changes its order. */
  readonly files = input<PlacedFile[]>([]);
  readonly showDetails = input(false);
  readonly showPosition = input(false);
  readonly showActions = input(true);

  readonly delete = output<PlacedFile>();
  readonly positionChange = output<PlacedFile[]>();
  /** An emitter, for it knows whether anybody listens: else a picture is no button. */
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
  private resting?: ReturnType<typeof setTimeout>;

  private readonly clipboard = inject(Clipboard);
  private readonly toaster = inject(Toaster);
  private readonly injector = inject(Injector);

  /** A move made just before the cards go still counts. Hooks of `DestroyRef` run after the outputs have ended. */
  ngOnDestroy(): void {
    if (this.resting) this.tellOrder();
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
    clearTimeout(this.resting);
    this.resting = setTimeout(() => this.tellOrder(), REST);
  }

  /** Moves a card by one of its arrows, and leaves the keyboard there, or on the other one at the list's end. */
  protected moveBy(arrow: EventTarget | null, from: number, to: number): void {
    const picture = (arrow as HTMLElement).parentElement!;
    this.moveObject(from, to);
    const focus = () => ((arrow as HTMLElement).isConnected ? arrow : picture.querySelector('.arrow'));
    afterNextRender(() => (focus() as HTMLElement | null)?.focus(), { injector: this.injector });
  }

  private tellOrder(): void {
    clearTimeout(this.resting);
    this.resting = undefined;
    this.positionChange.emit(this.files());
  }
}
