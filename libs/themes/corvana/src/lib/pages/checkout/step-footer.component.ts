import { Component, inject, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonFooter } from '@ionic/angular/ion-footer';
import { HapticsService } from '@qov/core/services';

/** "Continuar" at the foot of a checkout step; a note may stand above it. */
@Component({
  selector: 'qov-step-footer',
  imports: [IonButton, IonFooter],
  template: `
    <ion-footer class="actions">
      <ng-content />
      <ion-button expand="block" [disabled]="disabled()" (click)="proceed()">Continuar</ion-button>
    </ion-footer>
  `,
  styles: ':host { display: contents; }',
})
export class StepFooterComponent {
  private readonly haptics = inject(HapticsService);

  readonly disabled = input(false);
  readonly proceeded = output();

  protected proceed(): void {
    void this.haptics.impact();
    this.proceeded.emit();
  }
}
