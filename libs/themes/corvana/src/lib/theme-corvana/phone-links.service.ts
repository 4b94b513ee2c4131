import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { PhoneApp } from '@qov/core/services';
import { Dialogs } from '../kit';
import { StoreQuestion } from './store-question.service';

/** When a link to the shop's website is tapped in another app, opens the page in this app. */
@Injectable({ providedIn: 'root' })
export class PhoneLinks {
  private readonly router = inject(Router);
  private readonly dialogs = inject(Dialogs);
  private readonly stores = inject(StoreQuestion);

  constructor() {
    void inject(PhoneApp).onLink((page) => void this.show(page));
  }

  private async show(page: string): Promise<void> {
    // Open modals would cover the new page. The question for a store stays open, since it is asked only once.
    if (!this.stores.isOpen) await this.dialogs.closeAll();
    // Opens a search without the category that narrows the present one.
    await this.router.navigateByUrl(page, { state: { category: undefined } });
  }
}
