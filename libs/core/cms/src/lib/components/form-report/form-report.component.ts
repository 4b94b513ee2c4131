import { Component, computed, inject, signal } from '@angular/core';
import { rxResource, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators, type ValidatorFn } from '@angular/forms';
import {
  DayBoxDirective,
  FormSheetComponent,
  HalfTypedDirective,
  ReadAgainComponent,
} from '@qov/core/builder';
import { pathSegment, queryString } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { FormModel } from '../../models/Form.model';

/** Browsers may still be reading the file for a while after the click. */
const OBJECT_URL_LIFETIME_MS = 60_000;

/** Refuses years before 2000: somebody who types "26" has entered the year 26. */
const since2000: ValidatorFn = ({ value }) =>
  value instanceof Date && value.getFullYear() < 2000 ? { invalidDate: true } : null;

const day = () => new FormControl<Date | null>(null, since2000);

/** Downloads customers' answers to one of the shop's forms as a spreadsheet: all of them, or those of a period. */
@Component({
  selector: 'qov-form-report',
  imports: [DayBoxDirective, FormSheetComponent, HalfTypedDirective, ReactiveFormsModule, ReadAgainComponent],
  templateUrl: './form-report.component.html',
  styleUrl: './form-report.component.css',
})
export class CoreCmsFormReportComponent {
  private readonly store = inject(BrevaneDataStore);

  readonly formGroup = new FormGroup({
    form_id: new FormControl<string | null>(null, Validators.required),
    date_range: new FormGroup({ start: day(), end: day() }),
  });

  private readonly periodEvents = toSignal(this.formGroup.controls.date_range.events);
  protected readonly isPeriodWrong = computed(() => {
    this.periodEvents();
    const { touched, invalid } = this.formGroup.controls.date_range;
    return touched && invalid;
  });

  protected readonly forms = rxResource({ stream: () => this.store.findAllPages2(FormModel, {}) });
  readonly options = computed(() => {
    const forms = this.forms.hasValue() ? this.forms.value().getModels() : [];
    return forms.map(({ pk, title }) => ({ value: pk, label: `${title} (${pk})` }));
  });

  private readonly isFetching = signal(false);
  readonly loading = computed(() => this.forms.isLoading() || this.isFetching());
  /** Why the latest report was not downloaded: the error, or 'empty' for a report without answers. */
  protected readonly failure = signal<unknown>(undefined);

  onSubmit(): void {
    // The Enter key can still submit the form before the button is drawn as disabled.
    if (this.loading() || this.formGroup.invalid) return;
    this.isFetching.set(true);
    this.failure.set(undefined);
    const { form_id: id } = this.formGroup.value;
    const address = `/api/cms/form/${pathSegment(id!)}/report/${queryString(this.period())}`;
    this.store.httget<Blob | null>(address, { responseType: 'blob' as 'json' }).subscribe({
      next: (report) => {
        this.isFetching.set(false);
        const isSaved = this.saveTextAsFile(report, `form_${id}_report.xls`, 'application/ms-excel');
        if (!isSaved) this.failure.set('empty');
      },
      error: (failure: unknown) => {
        this.isFetching.set(false);
        this.failure.set(failure);
      },
    });
  }

  /** Downloads the data as a file. Returns false, without a download, if it is empty. */
  saveTextAsFile(data: Blob | null, filename: string, type: string): boolean {
    // A response without a body arrives as an empty `Blob`.
    if (!data?.size) {
      console.error('Console.save: No data');
      return false;
    }
    const link = document.createElement('a');
    link.href = URL.createObjectURL(new Blob([data], { type }));
    link.download = filename;
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), OBJECT_URL_LIFETIME_MS);
    return true;
  }

  /** From the first day to the last, in whichever order they were picked. */
  private period(): { start_date: string; end_date: string } | undefined {
    const { start, end } = this.formGroup.getRawValue().date_range;
    if (!start || !end) return undefined;
    const [first, last] = [start, end].sort((one, other) => Number(one) - Number(other));
    return { start_date: first!.toISOString(), end_date: last!.toISOString() };
  }
}
