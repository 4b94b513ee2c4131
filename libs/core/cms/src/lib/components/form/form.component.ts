import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  type ElementRef,
  inject,
  Injector,
  input,
  signal,
  viewChild,
  viewChildren,
  ViewEncapsulation,
} from '@angular/core';
import { rxResource, takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { ReactiveFormsModule } from '@angular/forms';
import {
  FormSheetComponent,
  INPUT_TABLE,
  INPUTS,
  ReadAgainComponent,
  ScaffoldFieldDirective,
  uploadsOf,
} from '@qov/core/builder';
import { whyFailed, type AbstractForm } from '@qov/core/data';
import { addModels, BrevaneDataStore, TokenStorage } from '@qov/core/services';
import { formatISO } from 'date-fns';
import { delayWhen, distinctUntilChanged, filter, firstValueFrom, map, takeWhile, tap } from 'rxjs';
import { FORM_MODELS } from '../../models/form-models';
import { FormModel } from '../../models/Form.model';
import { FormSubmittedModel } from '../../models/FormSubmitted.model';
import { FaultBarrierDirective } from './fault-barrier.directive';
import { FormDrafts, type Outcome } from './form-drafts';
import { ShownFields } from './shown-fields';

// Register the models before the first response with a form: only as `FormFieldModel`s can its fields be shown.
addModels(FORM_MODELS);

/** A button beside an error message, such as the one that sends a failed photo again. */
const REMEDY = '.alert-danger + button';

/** The parts of a field that can take the focus. File inputs are hidden behind a button. */
const FOCUSABLE = 'input:not([type=file]), select, textarea, button';

/** A form that staff have made in the CMS, for customers to fill in. */
@Component({
  selector: 'qov-form',
  imports: [
    FaultBarrierDirective,
    FormSheetComponent,
    ReactiveFormsModule,
    ReadAgainComponent,
    ScaffoldFieldDirective,
  ],
  providers: [{ provide: INPUTS, useValue: INPUT_TABLE }],
  host: { '(document:visibilitychange)': 'storeAnswers()' },
  encapsulation: ViewEncapsulation.None,
  templateUrl: './form.component.html',
  styleUrl: './form.component.css',
})
export class CoreCmsFormComponent {
  readonly id = input<string>();
  readonly title_class = input<string>();

  readonly form = signal<FormModel | undefined>(undefined);
  readonly formGroup = signal<AbstractForm | undefined>(undefined);

  readonly showForm = signal(true);
  readonly showSuccess = signal(false);
  readonly showError = signal(false);
  readonly showErrorValidation = signal(false);

  readonly success_message = computed(() => this.form()?.success_message || 'Mensagem enviada com sucesso!');
  readonly error_validation = computed(
    () => this.form()?.error_validation || 'Por favor, corrija os erros antes de enviar o formulário.',
  );
  readonly default_error_message = 'Ocorreu um erro ao enviar sua mensagem, por favor tente novamente!';
  readonly error_message = signal(this.default_error_message);

  private readonly store = inject(BrevaneDataStore);
  private readonly drafts = inject(FormDrafts);
  private readonly injector = inject(Injector);
  private readonly ending = inject(DestroyRef);
  private readonly places = viewChildren<ElementRef<HTMLElement>>('place');
  private readonly outcome = viewChild<ElementRef<HTMLElement>>('outcome');

  protected readonly fields = signal<ShownFields | undefined>(undefined);
  protected readonly reading = rxResource({
    params: this.id,
    stream: ({ params: id }) =>
      this.store.findRecord(FormModel, id, { include: FormModel.include }).pipe(
        delayWhen((form) => this.drafts.settled(form)),
        tap((form) => this.open(form)),
      ),
  });
  /** Whether staff have deleted the form but left its tag on the page: nothing is shown then. */
  protected readonly isGone = computed(() => whyFailed(this.reading.error()).isNotFound);

  constructor() {
    this.ending.onDestroy(() => this.close());
    // Somebody else may have signed in: the form closes, and opens anew with the draft of that customer.
    const signIns = inject(TokenStorage).changes.pipe(
      map(({ payload }) => payload?.user_id),
      filter((id) => id !== undefined),
      distinctUntilChanged(),
    );
    signIns.pipe(takeUntilDestroyed()).subscribe(() => {
      this.close();
      this.reading.reload();
    });
  }

  private open(form: FormModel): void {
    const group = form.getFormGroup();
    const outcome = this.drafts.restore(form, group);
    this.drafts.watch(form, new Promise((closed) => this.ending.onDestroy(closed)));
    this.hideOutcome();
    this.form.set(form);
    this.formGroup.set(group);
    this.fields.set(new ShownFields(form.fields ?? [], group));
    this.conditionalFields(group.value);
    // A closed form may still change, as when the server has deleted one of its files.
    const changes = group.valueChanges.pipe(takeWhile(() => group === this.formGroup()));
    changes.subscribe((values) => {
      this.conditionalFields(values);
      if (group.dirty) this.showSuccess.set(false);
      if (group.valid) this.forgetFaults(group);
    });
    if (outcome) this.show(outcome);
  }

  private close(): void {
    const group = this.formGroup();
    if (!group) return;
    this.formGroup.set(undefined);
    this.drafts.keep(this.form()!, group);
  }

  protected storeAnswers(): void {
    const group = this.formGroup();
    if (group) this.drafts.store(this.form()!, group);
  }

  conditionalFields(values: Record<string, unknown>): void {
    this.fields()!.update(values);
  }

  async onSubmit(): Promise<void> {
    const group = this.formGroup()!;
    // The Enter key can still submit the form before the button is drawn as disabled.
    if (group.formSubmiting || uploadsOf(group).busy()) return;
    this.hideOutcome();
    group.formSubmitAttempts++;
    // Validates again, because a field that was hidden while half typed may still count as invalid.
    this.conditionalFields(group.value);
    if (group.invalid) return this.showFaults(group);

    await this.drafts.follow(this.form()!, this.send(group));
  }

  private hideOutcome(): void {
    this.showErrorValidation.set(false);
    this.showSuccess.set(false);
    this.showError.set(false);
    this.showForm.set(true);
  }

  /** Enables the button again, also for a required field that a rule shows next: only pressing it names that field. */
  private forgetFaults(group: AbstractForm): void {
    this.showErrorValidation.set(false);
    group.formSubmitAttempts = 0;
  }

  private async send(group: AbstractForm): Promise<void> {
    group.formSubmiting = true;
    const isSent = await this.submitForm().then(
      () => true,
      () => false,
    );
    group.formSubmiting = false;
    if (isSent) {
      uploadsOf(group).keep();
      group.markAsPristine();
      this.drafts.store(this.form()!, group);
    }
    const outcome = { problem: isSent ? undefined : this.error_message() };
    // The customer may have left the page, or somebody else may have signed in.
    if (group !== this.formGroup()) return this.drafts.keep(this.form()!, group, outcome);
    this.forgetFaults(group);
    this.show(outcome);
  }

  private show({ problem }: Outcome): void {
    if (problem) this.error_message.set(problem);
    this.showError.set(!!problem);
    if (!problem) this.formSucess();
    this.goTo(() => this.outcome()?.nativeElement);
  }

  /** Sends what the customer has filled in. If that fails, it sets the error message to show, and throws. */
  async submitForm(): Promise<FormSubmittedModel> {
    const [form, group] = [this.form()!, this.formGroup()!];
    const data: Record<string, unknown> = { ...group.value };
    // Staff in another time zone would read a moment as another day.
    for (const [slug, value] of Object.entries(data))
      if (value instanceof Date) data[slug] = formatISO(value, { representation: 'date' });
    try {
      return await firstValueFrom(this.store.createRecord(FormSubmittedModel, { form, data }).save());
    } catch (failure) {
      console.error(failure);
      const why = whyFailed(failure);
      // The server may have stored the sent values despite the error, and with them the links to the files.
      if (why.leavesDoubt) uploadsOf(group).keep();
      const reason = why.details.at(-1);
      this.error_message.set(reason || form.error_message || this.default_error_message);
      throw failure;
    }
  }

  formSucess(): void {
    const { clear_complete, hide_complete, fields = [] } = this.form()!;
    const group = this.formGroup()!;
    this.showSuccess.set(true);
    if (clear_complete) {
      const filled = fields.filter(({ isNeverEmpty }) => isNeverEmpty);
      uploadsOf(group).clear(true);
      group.reset(Object.fromEntries(filled.map(({ slug, startValue }) => [slug, startValue])));
    }
    if (hide_complete) this.showForm.set(false);
  }

  private showFaults({ controls }: AbstractForm): void {
    this.showErrorValidation.set(true);
    for (const control of Object.values(controls)) control.markAsTouched({ onlySelf: true });
    const first = this.fields()!
      .list()
      .findIndex(({ slug }) => controls[slug]!.invalid);
    this.goTo(() => {
      const place = this.places()[first]?.nativeElement;
      return place?.querySelector<HTMLElement>(REMEDY) ?? place?.querySelector(FOCUSABLE);
    });
  }

  /** Focuses an element after the next render. That scrolls it into view, and screen readers read it out. */
  private goTo(find: () => HTMLElement | null | undefined): void {
    afterNextRender(() => find()?.focus(), { injector: this.injector });
  }
}
