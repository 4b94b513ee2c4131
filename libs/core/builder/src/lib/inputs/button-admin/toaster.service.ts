import { inject, Injectable, Injector } from '@angular/core';

/** Short messages that disappear after a few seconds. */
@Injectable({ providedIn: 'root' })
export class Toaster {
  private readonly injector = inject(Injector);

  success(message: string, title?: string): Promise<void> {
    return this.show('success', message, title);
  }

  error(message: string, title?: string): Promise<void> {
    return this.show('danger', message, title);
  }

  private async show(color: string, message: string, header?: string): Promise<void> {
    // Loaded on demand, because most forms never show a message.
    const { ToastController } = await import('@ionic/angular/toast-controller');
    const toast = await this.injector
      .get(ToastController)
      .create({ color, header, message, duration: 5000, position: 'top' });
    await toast.present();
  }
}
