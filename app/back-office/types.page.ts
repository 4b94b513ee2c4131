import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { recordTypes } from './record-classes';

/** Leads to the list of each type of record. */
@Component({
  selector: 'qov-types-page',
  imports: [IonContent, IonHeader, IonToolbar, RouterLink],
  template: `
    <ion-header>
      <ion-toolbar><h1>Registros</h1></ion-toolbar>
    </ion-header>
    <ion-content>
      <ul>
        @for (type of types; track type) {
          <li>
            <a [routerLink]="['/test/records', type]">{{ type }}</a>
          </li>
        }
      </ul>
    </ion-content>
  `,
  styles: `
    h1 {
      font-size: var(--qov-text-l);
    }
    ul {
      margin: 0;
      padding: var(--qov-space-2) var(--qov-space-4);
      columns: 14rem;
      list-style: none;
    }
    a {
      display: block;
      padding: var(--qov-space-2) 0;
      overflow-wrap: anywhere;
    }
  `,
})
export class TypesPage {
  protected readonly types = recordTypes();

  constructor() {
    document.getElementById('main-loading')?.remove();
  }
}
