import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { IonContent } from '@ionic/angular/ion-content';
import { IonItem } from '@ionic/angular/ion-item';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonList } from '@ionic/angular/ion-list';
import { PageModel } from '@qov/core/cms';
import { BrevaneDataStore } from '@qov/core/services';
import { map } from 'rxjs';

/** Shows that the shop answers. */
@Component({
  selector: 'qov-first',
  imports: [IonContent, IonItem, IonLabel, IonList],
  changeDetection: ChangeDetectionStrategy.OnPush,
  template: `
    <ion-content class="ion-padding">
      @if (pages.hasValue()) {
        <h1>A loja respondeu: {{ pages.value().length }} páginas</h1>
        <ion-list>
          @for (page of pages.value(); track page.id) {
            <ion-item>
              <ion-label>{{ page.title }}</ion-label>
            </ion-item>
          }
        </ion-list>
      } @else if (pages.error()) {
        <p>Oops. ocorreu um erro de conexão</p>
      }
    </ion-content>
  `,
})
export class FirstPage {
  private readonly store = inject(BrevaneDataStore);

  protected readonly pages = rxResource({
    stream: () => this.store.findAll(PageModel, { fields: 'id,title' }).pipe(map((result) => result.getModels())),
  });
}
