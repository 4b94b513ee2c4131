import { Component } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';

/** A draft of a page to change the address, with two samples: it reads and saves nothing. This app doesn't use it. */
@Component({
  selector: 'market-change-address',
  imports: [
    HeaderA1Component,
    IonButton,
    IonContent,
    IonHeader,
    IonRadio,
    IonRadioGroup,
    IonRouterLink,
    RouterLink,
  ],
  template: `
    <ion-header><qov-header-a1 back="/home" /></ion-header>
    <ion-content>
      <div class="page">
        <ion-button expand="block" routerLink="/cdash/address-book/add">Cadastrar novo endereço</ion-button>
        <h1>Selecione o endereço</h1>
        <ion-radio-group aria-label="Endereço" value="home">
          <div class="card choice">
            <ion-radio labelPlacement="end" justify="start" value="home">
              <b>Casa</b><br />Rua das Palmeiras, 120<br />Centro
            </ion-radio>
          </div>
          <div class="card choice">
            <ion-radio labelPlacement="end" justify="start" value="work">
              <b>Trabalho</b><br />Avenida Brasil, 2045<br />Jardim América
            </ion-radio>
          </div>
        </ion-radio-group>
      </div>
    </ion-content>
  `,
})
export class ChangeAddressPage {}
