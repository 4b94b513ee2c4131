import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  ElementRef,
  inject,
  Injector,
  input,
  output,
  signal,
  untracked,
  ViewEncapsulation,
} from '@angular/core';
import { ReactiveFormsModule, type FormGroup } from '@angular/forms';
import { Router } from '@angular/router';
import { AbstractForm, type DisplayColumn } from '@qov/core/data';
import { follow } from './control-changes';
import { FormConditions } from './form-conditions';
import { uploadsOf } from './form-uploads';
import { HoldableDirective } from './holdable.directive';
import { isCovered } from './inputs/form-window';
import { ScaffoldFieldDirective } from './scaffold-field.directive';

/** A form's request to its host component: save or remove the record. */
export interface FormRequest {
  /** Whether to leave the form afterwards. */
  redirect: boolean;
  data: Record<string, unknown>;
}

const FIELD = ':is(input, select, textarea):enabled, [contenteditable=true]';

/**
 * The form of a record, section by section: as a page of its own, in a dialog (`inceptionForm`), or as fields
 * within another form (`submit` false). It saves nothing itself: its host handles `onSubmit` and `onRemove`.
 */
@Component({
  selector: 'qov-form-builder',
  imports: [HoldableDirective, NgTemplateOutlet, ReactiveFormsModule, ScaffoldFieldDirective],
  encapsulation: ViewEncapsulation.None,
  host: { class: 'qov-form-sheet', '(document:keydown)': 'handleKeyboardEvent($event)' },
  styleUrls: ['../../../shared/src/form-sheet.css', './builder-form.component.css'],
  templateUrl: './builder-form.component.html',
})
export class BuilderFormComponent {
  readonly group = input.required<FormGroup>();
  readonly displayGroups = input.required<DisplayColumn[]>();
  readonly title = input<string>();
  readonly before_title = input<string>();
  readonly breadcrumb_urls = input<string[]>([]);
  readonly submit = input(true);
  readonly inceptionForm = input(false);
  readonly save_continue = input(false);
  readonly remove = input(false);
  readonly sticky_top = input(true);
  readonly loading = input(false);
  readonly formLoading = input(false);
  readonly submit_label = input('Save');
  readonly submit_size = input('medium');
  readonly submit_status = input('success');
  readonly submit_continue_label = input('Save & Continue');
  readonly submit_continue_size = input('medium');
  readonly submit_continue_status = input('info');
  readonly remove_label = input('Remove');
  readonly remove_status = input('danger');

  /* eslint-disable @angular-eslint/no-output-on-prefix -- the names by which every host listens */
  readonly onSubmit = output<FormRequest>();
  readonly onRemove = output<FormRequest>();
  /* eslint-enable @angular-eslint/no-output-on-prefix */
  readonly relationshipUpdated = output<unknown>();

  /** How long the remove button has been held down, in percent of the time that it takes. */
  protected readonly progress = signal(0);
  readonly isFramed = computed(() => this.submit() && !this.inceptionForm());
  /** Whether the form has an enabled field, and the server accepts changes of the record. */
  protected readonly isWritable = computed(() => {
    const group = this.group();
    const groups = this.displayGroups().flatMap((block) => block.groups);
    return (
      groups.some(({ fields }) => fields?.some(({ disabled }) => !disabled)) &&
      !(group instanceof AbstractForm && group.entity?.ownClass.isReadOnly)
    );
  });

  /** Ctrl+S was pressed during a save: save once more, because the running one lacks what was typed since. */
  mustSaveAgain = false;

  /**
   * For inputs that act when the whole form closes: the input itself is destroyed earlier if its field gets
   * hidden.
   */
  readonly destroyRef = inject(DestroyRef);
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);

  private readonly value = follow(this.group, (group) => group.value as Record<string, unknown>);
  protected readonly isInvalid = follow(this.group, (group) => group.invalid);
  /** Uploads count too: a record that is saved before they end would lack their files. */
  protected readonly isBusy = computed(() => this.loading() || uploadsOf(this.group()).busy());

  /**
   * Created anew whenever the form is filled: `FormConditions` treats the first values that it sees as the
   * stored ones.
   */
  private readonly conditions = computed(() => {
    const [group, sections] = [this.group(), this.displayGroups()];
    if (group instanceof AbstractForm) group.fillings();
    return untracked(() => new FormConditions(group, sections));
  });
  /** Compared by content: typing that hides or shows nothing doesn't redraw the form. */
  private readonly hidden = signal<ReadonlySet<object>>(new Set(), {
    equal: (one, other) => one.size === other.size && [...one].every((node) => other.has(node)),
  });

  constructor() {
    // An effect runs once for all changes since the last render, so the fields' JSON-logic rules never see a
    // half-filled form.
    effect(() => this.conditionalFields(this.value() ?? {}));
  }

  conditionalFields(value: Record<string, unknown>): void {
    const conditions = this.conditions();
    untracked(() => this.hidden.set(conditions.apply(value)));
  }

  protected isShown(node: object): boolean {
    return !this.hidden().has(node);
  }

  submitForm(redirect: boolean): void {
    const group = this.group() as FormGroup & Partial<AbstractForm>;
    // A second tap can come before the buttons are drawn as disabled.
    if (!this.isWritable() || this.isBusy() || group.formSubmiting) return;
    this.onSubmit.emit({ redirect, data: group.value });
  }

  /** Shows the errors of all fields, and focuses the first field that has one. */
  showFaults(): void {
    this.group().markAllAsTouched();
    afterNextRender(() => goToFault(this.element), { injector: this.injector });
  }

  removeItem(heldFor: number, redirect: boolean): void {
    this.progress.set(heldFor / 10);
    if (this.progress() === 100) this.onRemove.emit({ redirect, data: this.group().value });
  }

  relationship(news: unknown): void {
    this.relationshipUpdated.emit(news);
  }

  navigate(event: Event | null, url: string): void {
    event?.preventDefault();
    void this.router.navigateByUrl(url);
  }

  protected handleKeyboardEvent(event: KeyboardEvent): void {
    if (event.code !== 'KeyS' || !(event.ctrlKey || event.metaKey)) return;
    event.preventDefault();
    if (isCovered(this.element)) return;
    if ((this.group() as Partial<AbstractForm>).formSubmiting) this.mustSaveAgain ||= !event.repeat;
    else this.submitForm(false);
  }
}

/**
 * Focuses the first field that shows an error. If none does, the invalid fields appear only after an earlier
 * choice, so the first field of the form gets the focus.
 */
function goToFault(form: HTMLElement): void {
  const faulty = [...form.querySelectorAll('.alert-danger')].map((message) => message.closest('.form-group'));
  const [field = form.querySelector<HTMLElement>(`.row :is(${FIELD})`)] = faulty.flatMap(
    (group) => group?.querySelector<HTMLElement>(FIELD) ?? [],
  );
  field?.closest('details')?.setAttribute('open', '');
  field?.focus();
}
