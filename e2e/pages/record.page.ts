import { Component, computed, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BuilderFormModule, type FormRequest } from '@qov/core/builder';
import type { AbstractModel } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { firstValueFrom, of } from 'rxjs';
import { LoadedComponent } from '../../libs/themes/corvana/src/lib/kit';
import { recordClass } from './record-classes';

/** Edits a record of any type in the form that its class describes. */
@Component({
  selector: 'qov-record-page',
  imports: [BuilderFormModule, IonContent, IonHeader, IonToolbar, LoadedComponent],
  template: `
    <ion-header>
      <ion-toolbar
        ><h1>{{ type() }}</h1></ion-toolbar
      >
    </ion-header>
    <ion-content>
      <qov-loaded [of]="record">
        <ng-template #bones><p>…</p></ng-template>
        <ng-template #content>
          <qov-form-builder
            [group]="form()"
            [displayGroups]="form().displayGroups"
            (onSubmit)="save($event)"
          />
        </ng-template>
      </qov-loaded>
    </ion-content>
  `,
  styles: `
    qov-form-builder {
      padding: var(--qov-space-4);
    }
  `,
})
export class RecordPage {
  readonly type = input.required<string>();
  readonly id = input.required<string>();

  private readonly store = inject(BrevaneDataStore);
  private readonly router = inject(Router);

  protected readonly record = rxResource({
    params: () => ({ model: recordClass(this.store, this.type()), id: this.id() }),
    stream: ({ params: { model, id } }) =>
      id === 'new'
        ? of(this.store.createRecord(model))
        : this.store.findRecord(model, id, { include: model.include, fields: model.query_fields }),
  });
  protected readonly form = computed(() => {
    const form = this.record.value()!.getForm();
    form.generateForm();
    form.populateForm(this.record.value());
    return form;
  });

  constructor() {
    document.getElementById('main-loading')?.remove();
  }

  protected async save({ redirect }: FormRequest): Promise<void> {
    const record = this.record.value() as AbstractModel;
    this.form().updateModel(record);
    await firstValueFrom(record.saveAll());
    if (redirect) await this.router.navigate(['/test/records', this.type()]);
  }
}
