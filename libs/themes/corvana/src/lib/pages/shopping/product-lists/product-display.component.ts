/*
 * Lays out a product list page, with header, shipping info and footer around either the list or a
 * request to sign in. The page hands in its list object, which goes straight on to the component
 * that shows the products, so nothing is loaded here. A non-empty sign-in text replaces the list,
 * while content projected by the page, such as a refresher, is rendered in both cases.
 */
import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { FooterA1Component } from '../../../components/footer-a1/footer-a1.component';
import { HeaderA1Component } from '../../../components/header-a1/header-a1.component';
import type { ProductList } from '../../../components/product-listing/product-list';
import {
  COUNTED_PRODUCTS,
  ProductPagesComponent,
} from '../../../components/product-listing/product-pages.component';
import { ToolbarShippingInfoComponent } from '../../../components/toolbar-shipping-info/toolbar-shipping-info.component';
import { EmptyComponent, isLowWindow } from '../../../kit';

/** The layout of a page with one list of products. */
@Component({
  selector: 'qov-product-display',
  imports: [
    EmptyComponent,
    FooterA1Component,
    HeaderA1Component,
    IonButton,
    IonContent,
    IonFooter,
    IonHeader,
    IonRouterLink,
    ProductPagesComponent,
    RouterLink,
    ToolbarShippingInfoComponent,
  ],
  template: `
    <ion-header>
      <qov-header-a1 back="/" [logo_title]="heading()">
        @if (!isLow()) {
          <qov-toolbar-shipping-info />
        }
      </qov-header-a1>
    </ion-header>
    <ion-content>
      @if (isLow()) {
        <qov-toolbar-shipping-info />
      }
      <ng-content />
      @if (signInText(); as text) {
        <qov-empty [text]="text">
          <ion-button routerLink="/auth/sign-up">Entrar</ion-button>
        </qov-empty>
      } @else {
        <qov-product-pages [of]="of()" [titlePluralMap]="titlePluralMap()" [empty]="emptyText()">
          <ion-button routerLink="/" routerDirection="root">Ir para loja</ion-button>
        </qov-product-pages>
      }
    </ion-content>
    <ion-footer><qov-footer-a1 /></ion-footer>
  `,
  styles: `
    :host {
      display: contents;
    }
    qov-toolbar-shipping-info {
      padding-inline: var(--qov-space-4);
    }
  `,
})
export class ProductDisplayComponent {
  readonly heading = input.required<string>();
  /**
   * Required even when the sign-in text is shown, though the template reads it only in the other
   * branch.
   */
  readonly of = input.required<ProductList>();
  /**
   * Pages that don't bind it keep the shared count texts; the page of offers binds its own.
   */
  readonly titlePluralMap = input(COUNTED_PRODUCTS);
  /** The text for an empty list, in place of its count. */
  readonly emptyText = input<string>();
  /** The text that asks visitors to sign in, in place of the list. */
  readonly signInText = input<string>();

  /**
   * Read in two opposite conditions of the template, so the shipping info stands in exactly one
   * place: in the content when true, in the header when false.
   */
  protected readonly isLow = isLowWindow();
}
