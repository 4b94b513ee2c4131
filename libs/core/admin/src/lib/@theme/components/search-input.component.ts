import {
  afterNextRender,
  Component,
  type ElementRef,
  inject,
  Injector,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { searchOutline } from 'ionicons/icons';

/** An icon button that opens a search box. `search` emits every change of its text. */
@Component({
  selector: 'qov-search-input',
  imports: [IonIcon],
  template: `
    @if (isOpen()) {
      <input
        #box
        type="search"
        class="form-control"
        aria-label="Search"
        placeholder="Type your search request here..."
        (input)="search.emit(box.value)"
        (blur)="isOpen.set(false)"
      />
    } @else {
      <button type="button" class="icon-button" aria-label="Search" (click)="open()">
        <ion-icon [icon]="icons.searchOutline" />
      </button>
    }
  `,
})
export class SearchInputComponent {
  // eslint-disable-next-line @angular-eslint/no-output-native -- hosts listen to it by this name
  readonly search = output<string>();

  private readonly injector = inject(Injector);
  private readonly box = viewChild<ElementRef<HTMLInputElement>>('box');
  protected readonly icons = { searchOutline };
  protected readonly isOpen = signal(false);

  protected open(): void {
    this.isOpen.set(true);
    afterNextRender(() => this.box()?.nativeElement.focus(), { injector: this.injector });
  }
}
