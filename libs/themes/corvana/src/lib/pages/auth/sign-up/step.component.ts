import { Component, input, output } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonContent } from '@ionic/angular/ion-content';
import { IonFooter } from '@ionic/angular/ion-footer';
import type { Steps } from './steps';

/** The layout of one step: its fields, and below them the buttons to the previous and the next step. */
@Component({
  selector: 'form[qovStep]',
  imports: [IonButton, IonContent, IonFooter],
  host: { '(submit)': 'goOn()' },
  template: `
    @let steps = qovStep();
    <ion-content class="white">
      <div class="page" [style.--side]="steps.side()"><ng-content /></div>
    </ion-content>
    <ion-footer class="actions">
      @if (steps.current() > 1) {
        <ion-button fill="outline" (click)="steps.goBack()">Voltar</ion-button>
      }
      <ion-button type="submit" [disabled]="!steps.canGoOn()">
        {{ steps.isLast() ? 'Cadastrar' : 'Próximo' }}
      </ion-button>
    </ion-footer>
  `,
  styleUrl: './step.component.css',
})
export class StepComponent {
  readonly qovStep = input.required<Steps>();

  /** Emits when the customer has filled in the last step. */
  readonly done = output();

  protected goOn(): void {
    const steps = this.qovStep();
    if (!steps.canGoOn()) return;
    if (steps.isLast()) this.done.emit();
    else steps.show(steps.current() + 1);
  }
}
