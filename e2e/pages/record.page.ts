import { Component, inject, input } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { BuilderFormModule, type FormRequest } from '@qov/core/builder';
import type { AbstractForm, AbstractModel } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { firstValueFrom, map, of } from 'rxjs';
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
      <qov-loaded [of]="form">
        <ng-template #bones><p>…</p></ng-template>
        <ng-template #content>
          @let group = form.value()!;
          <qov-form-builder [group]="group" [displayGroups]="group.displayGroups" (onSubmit)="save($event)" />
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

  protected readonly form = rxResource({
    params: () => ({ model: recordClass(this.store, this.type()), id: this.id() }),
    stream: ({ params: { model, id } }) => {
      const record =
        id === 'new'
          ? of(this.store.createRecord(model))
          : this.store.findRecord(model, id, { include: model.include, fields: model.query_fields });
      return record.pipe(map(filledForm));
    },
  });

  constructor() {
    document.getElementById('main-loading')?.remove();
  }

  protected async save({ redirect }: FormRequest): Promise<void> {
    await firstValueFrom(this.form.value()!.save());
    if (redirect) await this.router.navigate(['/test/records', this.type()]);
  }
}

function filledForm(record: AbstractModel): AbstractForm {
  const form = record.getForm();
  form.generateForm();
  form.populateForm(record);
  return form;
}
