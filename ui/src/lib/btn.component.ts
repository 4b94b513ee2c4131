/*
 * Passes its inputs on to Ionic's button, and turns a click into a navigation by Angular's router
 * when `link` is set. The template binds the look, `href` and `type` straight to `ion-button`,
 * while `link` and `direction` are read only in `openLink`, at the time of the click.
 */
import { Component, inject, input } from '@angular/core';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { NavController } from '@ionic/angular/nav-controller';

/** A button that may lead to another page of the app. This app doesn't use it. */
@Component({
  selector: 'ui-btn',
  imports: [IonButton],
  template: `
    <ion-button
      [buttonType]="buttonType()"
      [class]="class()"
      [color]="color()"
      [disabled]="disabled()"
      [download]="download() || undefined"
      [expand]="expand()"
      [fill]="fill()"
      [href]="href()"
      [mode]="mode()"
      [rel]="rel()"
      [shape]="shape()"
      [size]="size()"
      [strong]="strong()"
      [type]="type()"
      (click)="openLink()"
    >
      <ng-content />
    </ion-button>
  `,
})
export class UiBtnComponent {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);
  private readonly navigation = inject(NavController);

  readonly link = input<string | unknown[]>();
  readonly direction = input<'forward' | 'back' | 'root'>('forward');
  readonly size = input<IonButton['size']>();
  readonly expand = input<IonButton['expand']>();
  readonly color = input<IonButton['color']>();
  readonly fill = input<IonButton['fill']>();
  readonly rel = input<IonButton['rel']>();
  readonly mode = input<IonButton['mode']>();
  readonly shape = input<IonButton['shape']>();
  readonly href = input<IonButton['href']>();
  readonly disabled = input(false);
  readonly strong = input(false);
  readonly download = input<string | false>(false);
  readonly type = input<IonButton['type']>('button');
  readonly buttonType = input('button');
  readonly class = input('');

  protected openLink(): void {
    const link = this.link();
    // Without a link the click does nothing here and is left to `ion-button`, for example to
    // follow its `href`.
    if (!link) return;
    // Has to come before `navigate`, since Ionic picks the page transition by the direction set
    // last.
    this.navigation.setDirection(this.direction());
    // The router takes a list of commands, so 'cart' becomes ['cart'], resolved against the
    // injected route; '/cart' starts at the root.
    void this.router.navigate(Array.isArray(link) ? link : [link], { relativeTo: this.route });
  }
}
