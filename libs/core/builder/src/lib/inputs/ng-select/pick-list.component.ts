import {
  afterRenderEffect,
  Component,
  effect,
  input,
  output,
  untracked,
  viewChild,
  ViewEncapsulation,
} from '@angular/core';
import { outputFromObservable } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { NgSelectComponent, NgTagTemplateDirective } from '@ng-select/ng-select';
import type { Observable } from 'rxjs';
import { isChosen, type Choice } from '../choice-input';
import { idOf } from '../picked-input';
import { OpenListDirective } from './open-list.directive';

/** A drop-down that can be searched. Its list is appended to the body, so that no window or table cuts it off. */
@Component({
  selector: 'qov-pick-list',
  imports: [NgSelectComponent, NgTagTemplateDirective, OpenListDirective, ReactiveFormsModule],
  encapsulation: ViewEncapsulation.None,
  styleUrl: './pick-list.component.css',
  template: `
    <ng-select
      bindLabel="name"
      appendTo="body"
      panelClass="qov-form-sheet"
      [class.has-fault]="hasFault()"
      [items]="items()"
      [loading]="isGrowing()"
      [multiple]="isMultiple()"
      [clearable]="isClearable()"
      [compareWith]="compareValues"
      [addTag]="newWord() ? addTagPromise : false"
      [placeholder]="placeholder()"
      [ariaLabel]="label()"
      [labelForId]="inputId()"
      [formControl]="box"
      (blur)="leave.emit()"
    >
      <ng-template ng-tag-tmp let-text="searchTerm"
        ><b>{{ newWord() }}</b
        >: {{ text }}</ng-template
      >
    </ng-select>
  `,
})
export class PickListComponent {
  readonly items = input.required<readonly Choice[]>();
  /** While options still come, an empty list says "Loading...", not that nothing was found. */
  readonly isGrowing = input(false);
  /** The id of what is picked, or a list of ids. */
  readonly picked = input.required<unknown>();
  readonly isMultiple = input(false);
  readonly isClearable = input(true);
  readonly hasFault = input<boolean>();
  readonly placeholder = input('');
  /** The accessible name of the drop-down, if no label refers to `inputId`. */
  readonly label = input('');
  readonly inputId = input<string>();
  /** The text that offers a typed word as a new choice. Without it only listed choices can be picked. */
  readonly newWord = input<string>();
  protected readonly box = new FormControl<unknown>(null);
  readonly pick = outputFromObservable(this.box.valueChanges as Observable<Choice | Choice[] | null>);
  readonly leave = output<void>();

  readonly compareValues = isChosen;
  private readonly select = viewChild(NgSelectComponent);

  constructor() {
    // After the render, because `ng-select` finds the picked value only among items that it already has.
    afterRenderEffect(() => this.box.setValue(this.picked(), { emitEvent: false }));
    this.keepMarkedOption();
  }

  /**
   * Keeps the option that the arrow keys have reached: `ng-select` goes back to the picked one whenever more
   * options come.
   */
  private keepMarkedOption(): void {
    let markedId: unknown;
    effect(() => {
      this.items();
      markedId = untracked(() => idOf(this.select()?.itemsList.markedItem?.value));
    });
    afterRenderEffect(() => {
      this.items();
      untracked(() => {
        const select = this.select()!;
        const item = select.itemsList.filteredItems.find(({ value }) => idOf(value) === markedId);
        if (!item || !select.isOpen()) return;
        select.itemsList.markItem(item);
        select.detectChanges();
      });
    });
  }

  readonly addTagPromise = (text: string): Choice => ({ id: text, name: text });
}
