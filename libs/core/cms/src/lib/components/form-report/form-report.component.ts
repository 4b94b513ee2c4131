import { Component, computed, inject, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule, Validators } from '@angular/forms';
import {
  DayBoxDirective,
  FormSheetComponent,
  HalfTypedDirective,
  ReadAgainComponent,
} from '@qov/core/builder';
import { pathSegment, queryString } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { FormModel } from '../../models/Form.model';

/** How long a browser may take to fetch what it was told to save. */
const SAVING = 60_000;

const day = () => new FormControl<Date | null>(null);

/** Saves what was sent through one of the shop's forms as a sheet, for all time or for some days. */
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

  protected readonly forms = rxResource({ stream: () => this.store.findAll(FormModel) });
  readonly options = computed(() => {
    const forms = this.forms.hasValue() ? this.forms.value().getModels() : [];
    return forms.map(({ pk, title }) => ({ value: pk, label: `${title} (${pk})` }));
  });

  private readonly isFetching = signal(false);
  readonly loading = computed(() => this.forms.isLoading() || this.isFetching());
  protected readonly hasFailed = signal(false);

  onSubmit(): void {
    // The Enter key comes through while the button is being disabled.
    if (this.loading()) return;
    this.isFetching.set(true);
    this.hasFailed.set(false);
    const { form_id: id } = this.formGroup.value;
    const address = `/api/cms/form/${pathSegment(id!)}/report/${queryString(this.period())}`;
    this.store.httget<Blob | null>(address, { responseType: 'blob' as 'json' }).subscribe({
      next: (report) => {
        this.isFetching.set(false);
        this.hasFailed.set(!this.saveTextAsFile(report, `form_${id}_report.xls`, 'application/ms-excel'));
      },
      error: () => {
        this.isFetching.set(false);
        this.hasFailed.set(true);
      },
    });
  }

  /** Answers whether there was anything to save. */
  saveTextAsFile(data: Blob | null, filename: string, type: string): boolean {
    // An answer without a body comes as an empty file.
    if (!data?.size) {
      console.error('Console.save: No data');
      return false;
    }
    const link = document.createElement('a');
    link.href = URL.createObjectURL(new Blob([data], { type }));
    link.download = filename;
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), SAVING);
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
