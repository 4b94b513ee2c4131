/*
 * Collects the numbers of guests with plus and minus buttons and passes them on in the URL of the
 * shopping list. Each kind of guest carries its own signal, which `change` updates and which the
 * template and `canCalculate` read. `goToCalc` then writes the counts into the path in the order
 * of the `guests` array, so that order is part of the contract with the next page.
 */
import { Component, computed, inject, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import { IonHeader } from '@ionic/angular/ion-header';
import { IonIcon } from '@ionic/angular/ion-icon';
import { NavController } from '@ionic/angular/nav-controller';
import { add, remove } from 'ionicons/icons';
import { HeaderA1Component } from '../../components/header-a1/header-a1.component';

/**
 * Every call makes a separate signal, so the kinds count independently. The label is also the key
 * by which the template tracks the cards, so it has to differ between kinds.
 */
const guests = (picture: string, label: string) => ({ picture, label, count: signal(0) });

/** Asks who comes to the barbecue. */
@Component({
  selector: 'market-barbecue',
  imports: [HeaderA1Component, IonButton, IonContent, IonFooter, IonHeader, IonIcon],
  template: `
    <ion-header><qov-header-a1 logo_title="Meu Churrasco" /></ion-header>

    <ion-content>
      <div class="page">
        @for (kind of guests; track kind.label) {
          <section class="card" role="group" [attr.aria-label]="kind.label">
            <img
              [src]="'/assets/corvana/images/bbq/' + kind.picture + '.svg'"
              alt=""
              width="96"
              height="96"
            />
            <p>{{ kind.label }}</p>
            <div class="stepper">
              <button
                type="button"
                class="minus"
                [attr.aria-label]="'Diminuir: ' + kind.label"
                [disabled]="!kind.count()"
                (click)="change(kind, -1)"
              >
                <ion-icon [icon]="icons.remove" />
              </button>
              <b aria-live="polite">{{ kind.count() }}</b>
              <button type="button" [attr.aria-label]="'Aumentar: ' + kind.label" (click)="change(kind, 1)">
                <ion-icon [icon]="icons.add" />
              </button>
            </div>
          </section>
        }
      </div>
    </ion-content>

    <ion-footer class="actions">
      <ion-button [disabled]="!canCalculate()" (click)="goToCalc()">Calcular</ion-button>
    </ion-footer>
  `,
  styleUrl: './barbecue.page.css',
})
export class BarbecuePage {
  private readonly navigation = inject(NavController);

  protected readonly icons = { add, remove };
  /** In the order in which the shopping list's URL has them. */
  protected readonly guests = [
    guests('men', 'Homens'),
    guests('woman', 'Mulheres'),
    guests('brothers', 'Crianças'),
    guests('beer', 'Quantos bebem cerveja?'),
  ];
  /**
   * Beer drinkers alone are enough: the counts 0, 0, 0 and 1 enable the button, four zeros do not.
   */
  protected readonly canCalculate = computed(() => this.guests.some(({ count }) => count() > 0));

  protected change({ count }: ReturnType<typeof guests>, by: number): void {
    // The lower limit of 0 is kept by the minus button, which is disabled at 0, and not here.
    // Another caller with a negative step has to check the count first.
    count.update((before) => before + by);
  }

  protected goToCalc(): void {
    const counts = this.guests.map(({ count }) => count());
    // Each count becomes a path segment of its own, zeros included, so the positions hold: 2, 0, 1
    // and 3 lead to /cdash/barbecue/calc/2/0/1/3.
    void this.navigation.navigateForward(['/cdash/barbecue/calc', ...counts]);
  }
}
