import { inject, Injectable, signal } from '@angular/core';
import { BarcodeScanner, BrevaneDataStore } from '@qov/core/services';
import { productsByBarcode, type ProductModel } from '@qov/plugins/store';
import { firstValueFrom } from 'rxjs';
import { Dialogs } from '../../../kit';

/** Finds products by the barcode that the phone's camera reads. */
@Injectable({ providedIn: 'root' })
export class BarcodeSearch {
  private readonly scanner = inject(BarcodeScanner);
  private readonly store = inject(BrevaneDataStore);
  private readonly dialogs = inject(Dialogs);
  private readonly isBusy = signal(false);

  readonly isScanning = this.isBusy.asReadonly();

  /**
   * Resolves to an empty list after telling the customer why nothing was found, and to undefined when they cancel.
   */
  async find(): Promise<ProductModel[] | undefined> {
    if (this.isBusy()) return undefined;
    this.isBusy.set(true);
    try {
      const found = await this.scan();
      if (typeof found !== 'string') return found;
      await this.dialogs.tell('Ops.', found);
      return [];
    } finally {
      this.isBusy.set(false);
    }
  }

  /** The products, or why there are none. */
  private async scan(): Promise<ProductModel[] | string | undefined> {
    if (!this.scanner.isAvailable) return 'Opção disponível apenas para celulares';
    try {
      const code = (await this.scanner.scan())?.trim();
      if (!code) return undefined;
      const products = await firstValueFrom(productsByBarcode(this.store, code));
      return products.length ? products : 'Nenhum produto encontrado com esse código de barras';
    } catch (failure) {
      const reason = 'Ocorreu um erro na leitura de código de barras, por favor tente novamente.';
      return this.scanner.isCameraRefused(failure)
        ? `${reason} Para isso o aplicativo precisa de acesso à câmera.`
        : reason;
    }
  }
}
