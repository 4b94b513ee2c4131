import { Component } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { provideRouter } from '@angular/router';
import { IonApp } from '@ionic/angular/ion-app';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRouterOutlet } from '@ionic/angular/ion-router-outlet';
import { IonTitle } from '@ionic/angular/ion-title';
import { IonToolbar } from '@ionic/angular/ion-toolbar';
import { provideIonicAngular } from '@ionic/angular/provide';

@Component({
  selector: 'bare-screen',
  imports: [IonButton, IonContent, IonHeader, IonTitle, IonToolbar],
  template: `
    <ion-header>
      <ion-toolbar><ion-title>Loja</ion-title></ion-toolbar>
    </ion-header>
    <ion-content>
      <h1>Bom dia</h1>
      <ion-button>Comprar</ion-button>
    </ion-content>
  `,
})
class BareScreen {}

/** A minimal app with Angular and Ionic: the baseline for the loading speed of the home page. */
@Component({
  selector: 'qov-root',
  imports: [IonApp, IonRouterOutlet],
  template: `<ion-app><ion-router-outlet /></ion-app>`,
})
class BareApp {}

void bootstrapApplication(BareApp, {
  providers: [provideIonicAngular(), provideRouter([{ path: '**', component: BareScreen }])],
});
