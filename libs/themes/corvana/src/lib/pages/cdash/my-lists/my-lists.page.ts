import { Component } from '@angular/core';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonToolbar } from '@ionic/angular/ion-toolbar';

/** A placeholder for the customer's own lists. This app doesn't use it. */
@Component({
  selector: 'market-my-lists',
  imports: [IonContent, IonHeader, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar><h1>my-lists</h1></ion-toolbar>
    </ion-header>
    <ion-content />
  `,
})
export class MyListsPage {}
