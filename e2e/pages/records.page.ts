import { Component, computed, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import type { AbstractModel } from '@qov/core/data';
import { BrevaneDataStore } from '@qov/core/services';
import { LoadedComponent, MoreComponent, pagedList } from '../../libs/themes/corvana/src/lib/kit';
import { recordClass } from './record-classes';

/** Lists the records of any type, to open their forms from. */
@Component({
  selector: 'qov-records-page',
  imports: [IonContent, IonHeader, IonToolbar, LoadedComponent, MoreComponent, RouterLink],
  template: `
    <ion-header>
      <ion-toolbar
        ><h1>{{ type() }}</h1></ion-toolbar
      >
    </ion-header>
    <ion-content>
      <p><a [routerLink]="['/test/records', type(), 'new']">Novo</a></p>
      <qov-loaded [of]="records" empty="Nenhum registro">
        <ng-template #bones><p>…</p></ng-template>
        <ng-template #content>
          <ul>
            @for (record of records.value(); track record.id) {
              <li>
                <a [routerLink]="['/test/records', type(), record.pk]">{{ nameOf(record) }}</a>
              </li>
            }
          </ul>
          <qov-more [of]="records" />
        </ng-template>
      </qov-loaded>
    </ion-content>
  `,
  styles: `
    p,
    li {
      margin: var(--qov-space-3) var(--qov-space-4);
    }
  `,
})
export class RecordsPage {
  readonly type = input.required<string>();

  private readonly store = inject(BrevaneDataStore);
  private readonly model = computed(() => recordClass(this.store, this.type()));

  protected readonly records = pagedList({
    read: (page) => this.store.findAll(this.model(), { page: { size: 50, number: page } }),
  });

  constructor() {
    document.getElementById('main-loading')?.remove();
  }

  protected nameOf(record: AbstractModel): string {
    const { name, title, code } = record as unknown as Record<string, string | undefined>;
    return `${record.pk} ${name ?? title ?? code ?? ''}`;
  }
}
