import { createEnvironmentInjector, EnvironmentInjector, inject, Injectable } from '@angular/core';
import { ActionSheetController } from '@ionic/angular/action-sheet-controller';
import { AlertController } from '@ionic/angular/alert-controller';
import { AngularDelegate } from '@ionic/angular/common';
import { LoadingController } from '@ionic/angular/loading-controller';
import { ModalController } from '@ionic/angular/modal-controller';
import { PopoverController } from '@ionic/angular/popover-controller';

/** Ionic's controllers of what lies over a page. Import it on demand: it is a large part of Ionic. */
@Injectable({ providedIn: 'root' })
export class Overlays {
  // Provided here, since `provideIonicAngular` would load all their code at the app's start.
  private readonly injector = createEnvironmentInjector(
    [AngularDelegate, ModalController, PopoverController],
    inject(EnvironmentInjector),
  );
  readonly alerts = inject(AlertController);
  readonly loadings = inject(LoadingController);
  readonly modals = this.injector.get(ModalController);
  readonly popovers = this.injector.get(PopoverController);
  readonly sheets = inject(ActionSheetController);
}
