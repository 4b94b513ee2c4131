import { inject, type Signal } from '@angular/core';
import { NavController } from '@ionic/angular/nav-controller';
import { isPricedByKilo } from '@qov/core/data';
import { BarcodeScanner, type ConfigGroups } from '@qov/core/services';
import type { OrderLineModel, ProductModel } from '@qov/plugins/store';
import { EmptyError, firstValueFrom } from 'rxjs';
import { Dialogs } from '../../../../kit';
import { REPLACED } from '../line-marks';
import { amountToPutBack } from '../line-quantities';
import { CollectorHelperService, type LineFilter } from '../services/collector-helper.service';
import { productCode, quantityMaths, type Weighable } from './barcodes';
import type { OrderItems } from './order-items';

/** A barcode without a usable weight gives 0, NaN or Infinity. */
const isAmount = (quantity: number) => quantity > 0 && Number.isFinite(quantity);
const amountIn = (text: string) => Number(text.trim().replace(',', '.'));

const EXTRA = 'extra';

/** Finds the order line and the quantity of the goods in the collector's hand, and opens the line's page. */
export class LinePicking {
  private readonly collector = inject(CollectorHelperService);
  private readonly scanner = inject(BarcodeScanner);
  private readonly dialogs = inject(Dialogs);
  private readonly navigation = inject(NavController);

  constructor(
    private readonly items: OrderItems,
    private readonly settings: Signal<ConfigGroups['store_manager_config'] | undefined>,
  ) {}

  /** Opens the line whose product has the scanned code, or the typed one on a device without a scanner. */
  async scanBarcode(): Promise<void> {
    if (!(await this.isThisMyOrder())) return;
    if (!this.scanner.isAvailable) return this.manualBarcode();
    await this.processBarcode(await this.scan(true));
  }

  /** Picks a line that the collector has tapped; where the store requires a scan, the scanned code decides. */
  async prePicking(line: OrderLineModel): Promise<void> {
    if (this.settings()?.force_barcode_scan) await this.scanBarcode();
    else if (await this.isThisMyOrder()) await this.pickByHand(line);
  }

  async pickByHand(line: OrderLineModel): Promise<void> {
    const quantity = isPricedByKilo(line.sold) ? await this.askWeight() : 1;
    if (quantity) await this.pickItem(line, quantity);
  }

  /** With `addNewItem`, a product that is not in the order is added, in place of `replacesOrderLine` if given. */
  async manualBarcode(replacesOrderLine?: OrderLineModel, addNewItem = false): Promise<void> {
    const code = await this.dialogs.askFor('Entrada manual', {
      message: 'Por favor digite todo o código de barras',
      inputmode: 'numeric',
      autocomplete: 'off',
      yes: 'Pesquisar',
      accepts: (text) => text.trim().length >= 13,
    });
    await this.processBarcode(code?.trim(), replacesOrderLine, addNewItem);
  }

  /** Scans a product that replaces the given line or, without one, is added to the order. */
  async addExtraOrReplaceItem(replacesOrderLine?: OrderLineModel): Promise<void> {
    if (!(await this.mayChangeOrder())) return;
    if (this.scanner.isAvailable) await this.processBarcode(await this.scan(), replacesOrderLine, true);
    else await this.dialogs.tell('Error', 'Opção disponível apenas para celulares');
  }

  async manualReplacement(): Promise<void> {
    if (!(await this.mayChangeOrder())) return;
    const missing = this.items.shown().filter(({ not_found, replaced }) => not_found && !replaced);
    const options = missing.map((line) => ({ text: line.product_name, value: line }));
    const chosen = options.length
      ? await this.dialogs.decide<OrderLineModel | typeof EXTRA>(
          'Troca Manual',
          'Escolha o produto',
          options,
          {
            yes: 'Escolher',
            none: EXTRA,
          },
        )
      : EXTRA;
    if (chosen) await this.manualBarcode(chosen === EXTRA ? undefined : chosen, true);
  }

  private isThisMyOrder(): Promise<boolean> {
    return this.collector.isThisMyOrder(this.items.orderId());
  }

  private async mayChangeOrder(): Promise<boolean> {
    if (this.settings()?.allow_order_changes) return this.isThisMyOrder();
    await this.dialogs.tell('Atenção', 'Ação não autorizada.');
    return false;
  }

  private async scan(isSideways = false): Promise<string | undefined> {
    try {
      return await this.scanner.scan({ isSideways });
    } catch (failure) {
      if (this.scanner.isCameraRefused(failure))
        await this.dialogs.tell('Atenção', 'Para ler códigos o aplicativo precisa de acesso à câmera.');
      return undefined;
    }
  }

  private async processBarcode(
    barcode?: string,
    replacesOrderLine?: OrderLineModel,
    addNewItem = false,
  ): Promise<void> {
    if (!barcode) return;
    const code = productCode(barcode, this.settings() ?? {});
    let line: OrderLineModel | undefined;
    try {
      line = await this.findLine(code);
    } catch (failure) {
      // The collector has left the page while the other lines of the order were loading.
      if (failure instanceof EmptyError) return;
      return this.collector.tellUnsaved(failure);
    }
    if (line) {
      const { product, sold } = line;
      // Without a present price per kilogram, the price on a label doesn't tell the weight.
      const base_price = isPricedByKilo(product ?? undefined) ? product!.base_price : undefined;
      const quantity = await this.quantityOf({ ...sold, base_price }, barcode);
      if (quantity) await this.pickItem(line, quantity);
    } else if (addNewItem) await this.addByCode(code, barcode, replacesOrderLine);
    else await this.dialogs.tell('Atenção', 'Este item não está no pedido.');
  }

  /** Prefers a line that still needs work. If none is loaded yet, waits for the other lines of a long order. */
  private async findLine(code: string): Promise<OrderLineModel | undefined> {
    const findWaiting = () => this.linesWith(code).find((line) => !this.items.isDisabled(line));
    if (!findWaiting() && !this.items.isWhole())
      await this.dialogs.during('Processando', () => this.items.complete());
    return findWaiting() ?? this.linesWith(code)[0];
  }

  /** Without cancelled and replaced lines, which a scan must not bring back. */
  private linesWith(code: string): OrderLineModel[] {
    return this.items
      .shown()
      .filter(({ product_sku, cancelled, replaced }) => product_sku === code && !cancelled && !replaced);
  }

  private async addByCode(code: string, barcode: string, replaced?: OrderLineModel): Promise<void> {
    try {
      const product = await this.dialogs.during('Processando', () =>
        this.collector.loadProductByBarcode(code, this.items.loaded.value().order.warehouse?.id),
      );
      if (!product) return void (await this.dialogs.tell('Atenção', 'Produto não encontrado.'));
      const quantity = await this.quantityOf(product, barcode);
      if (!quantity || !(await this.mayReplace(replaced))) return;
      const line = await this.dialogs.during('Processando', () =>
        this.processNewItem(product, quantity, replaced),
      );
      await this.pickItem(line, quantity);
    } catch (failure) {
      await this.collector.tellUnsaved(failure);
    }
  }

  /** Asks the collector to put back what they have picked of a line that is about to leave the order. */
  private async mayReplace(line?: OrderLineModel): Promise<boolean> {
    const amount = line && amountToPutBack(line);
    if (!amount) return true;
    return this.dialogs.ask('Trocar Item', `Devolva ${amount} de ${line.product_name} à prateleira.`, {
      bold: line.product_name,
      yes: 'Trocar',
      no: 'Cancelar',
    });
  }

  /**
   * Adds the new line before the old one is marked as replaced: if the second save fails, no product is lost.
   * Another try doesn't add the line twice: the server returns the existing one.
   */
  private async processNewItem(
    product: ProductModel,
    quantity: number,
    replaced?: OrderLineModel,
  ): Promise<OrderLineModel> {
    const { order } = this.items.loaded.value();
    const line = await firstValueFrom(this.collector.addProductToOrder(product, order, quantity, replaced));
    if (replaced) await this.items.save(replaced, REPLACED);
    return line;
  }

  /** The quantity in the barcode; when it has none, the collector types the weight. */
  private async quantityOf(product: Weighable, barcode: string): Promise<number | undefined> {
    const quantity = quantityMaths(product, barcode, this.settings() ?? {});
    return isAmount(quantity) ? quantity : this.askWeight();
  }

  private async askWeight(): Promise<number | undefined> {
    const weight = await this.dialogs.askFor('Peso', {
      message: 'Por favor digite o peso em QUILOGRAMAS',
      inputmode: 'decimal',
      autocomplete: 'off',
      yes: 'Separar',
      accepts: (text) => isAmount(amountIn(text)),
    });
    return weight === undefined ? undefined : amountIn(weight);
  }

  private async pickItem(line: OrderLineModel, qty: number): Promise<void> {
    this.collector.quantity_fulfilled = qty;
    this.collector.item_function = this.items.lineFilter() as LineFilter;
    await this.navigation.navigateForward(`/staff/collector/order-pick/${this.items.orderId()}/${line.id}`);
  }
}
