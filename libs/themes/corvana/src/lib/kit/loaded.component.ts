import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  computed,
  contentChild,
  effect,
  inject,
  Injector,
  input,
  untracked,
  type TemplateRef,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { whyFailed } from '@qov/core/data';
import { TokenStorage } from '@qov/core/services';
import { LoadingPageComponent } from '../components/loading-page/loading-page.component';
import { WidgetConnectionErrorComponent } from '../components/widget-connection-error/widget-connection-error.component';
import { LiveRegion } from './announce';
import { EmptyComponent } from './empty.component';
import type { Loadable } from './loadable';
import { SessionEnd } from './session-end.service';

/**
 * Shows what a screen has loaded, and until then placeholders or the error:
 *
 *     <qov-loaded [of]="orders" empty="Nenhum pedido encontrado">
 *       <ng-template #bones> the shape of what comes; without it a spinner fills the page </ng-template>
 *       <ng-template #content> @for (order of orders.value(); track order.id) { … } </ng-template>
 *     </qov-loaded>
 */
@Component({
  selector: 'qov-loaded',
  imports: [
    EmptyComponent,
    IonButton,
    LoadingPageComponent,
    NgTemplateOutlet,
    WidgetConnectionErrorComponent,
  ],
  template: `
    @let list = of();
    @if (list.hasValue()) {
      @if (empty() && isEmpty()) {
        <qov-empty [text]="empty()!"><ng-content select="[emptyAction]" /></qov-empty>
      } @else {
        <ng-container [ngTemplateOutlet]="content()" />
      }
    } @else if (why().isSignedOut) {
      <qov-empty text="Sua sessão terminou">
        <ion-button (click)="signIn()">Entrar</ion-button>
      </qov-empty>
    } @else if (missing() && why().isInaccessible) {
      <qov-empty [text]="missing()!"><ng-content select="[missingAction]" /></qov-empty>
    } @else if (why().isForbidden) {
      <qov-empty text="Você não tem permissão" />
    } @else if (list.error()) {
      <qov-widget-connection-error (connErrAction)="list.reload()" />
    } @else if (bones(); as bones) {
      <div role="status">
        <span class="visually-hidden">Carregando</span>
        <div aria-hidden="true"><ng-container [ngTemplateOutlet]="bones" /></div>
      </div>
    } @else {
      <qov-loading-page [loading]="true" />
    }
  `,
  styles: ':host { display: contents; }',
})
export class LoadedComponent {
  private readonly injector = inject(Injector);

  readonly of = input.required<Loadable<unknown>>();
  /** The text for an empty list. If not set, the content shows for an empty list too. */
  readonly empty = input<string>();
  /** The text for a record that doesn't exist, in place of the error with its useless button to try again. */
  readonly missing = input<string>();

  protected readonly content = contentChild.required<TemplateRef<unknown>>('content');
  protected readonly bones = contentChild<TemplateRef<unknown>>('bones');

  protected readonly why = computed(() => whyFailed(this.of().error()));

  protected readonly isEmpty = computed(() => {
    const value = this.of().value();
    return Array.isArray(value) && !value.length;
  });

  constructor() {
    // Created now: screen readers only announce changes in a live region that already exists.
    inject(LiveRegion);
    const token = toSignal(inject(TokenStorage).changes);
    // After a new sign-in Ionic shows the same page again, which otherwise would offer yet another one.
    effect(() => {
      if (token()?.isValid()) untracked(() => this.why().isSignedOut && this.of().reload());
    });
  }

  protected signIn(): void {
    void this.injector.get(SessionEnd).signIn();
  }
}
