/*
 * Offers the actions that fit a line and the current list, and carries out the chosen one. Most
 * entries ask the collector first and then save marks through `OrderItems`; picking by hand is
 * left to `LinePicking`. After a successful save the order is checked for being fully processed.
 */
import { inject, type Signal } from '@angular/core';
import type { ConfigGroups } from '@qov/core/services';
import type { OrderLineModel } from '@qov/plugins/store';
import { Dialogs } from '../../../../kit';
import type { LineMarks } from '../line-marks';
import { amountToPutBack } from '../line-quantities';
import { CollectorHelperService } from '../services/collector-helper.service';
import type { LinePicking } from './line-picking';
import type { OrderItems } from './order-items';

/** The menu "Mais" of an order line, and what its entries do. */
export class LineActions {
  /**
   * These initializers call `inject`, so an instance has to be created in an injection context.
   */
  private readonly collector = inject(CollectorHelperService);
  private readonly dialogs = inject(Dialogs);

  constructor(
    private readonly items: OrderItems,
    private readonly picking: LinePicking,
    private readonly settings: Signal<ConfigGroups['store_manager_config'] | undefined>,
  ) {}

  /**
   * Ownership of the order is checked before the menu opens. Each entry carries a function as its
   * value, which runs only once the menu has returned it.
   */
  async presentActionSheet(line: OrderLineModel): Promise<void> {
    if (!(await this.collector.isThisMyOrder(this.items.orderId()))) return;
    const remove = { text: 'Remover', value: () => this.lineCancelled(line), isDestructive: true };
    const report = { text: 'Problema', value: () => this.lineNotFound(line) };
    const pick = { text: 'Encontrado', value: () => this.picking.pickByHand(line) };
    const confirm = { text: 'Confirmar Coleta', value: () => this.confirmOrderLine(line) };
    const filter = this.items.lineFilter();
    const act = await this.dialogs.choose(line.product_name, [
      ...(this.areChangesAllowed() ? [remove] : []),
      ...(filter === 'collect' ? [report] : []),
      ...(filter === 'missing' ? [pick] : []),
      // For a line that was picked only in part, because the store has less than ordered.
      ...(filter !== 'ok' && line.quantity_fulfilled > 0 && !line.collected ? [confirm] : []),
    ]);
    await act?.();
  }

  private async lineNotFound(line: OrderLineModel): Promise<void> {
    const notes = await this.dialogs.askFor('Reportar Problema', {
      message: `O item: ${line.product_name} está com problemas. Descreva:`,
      bold: line.product_name,
      placeholder: 'Problemas',
      isLong: true,
      yes: 'OK',
      accepts: (text) => text.trim() !== '',
    });
    // Without notes nothing is saved, so a line reported here always carries a description.
    if (notes) await this.save(line, { not_found: 1, collector_notes: notes });
  }

  private async lineCancelled(line: OrderLineModel): Promise<void> {
    // Empty if nothing was picked, which drops the sentence about the shelf. For 0.532 of a
    // product priced by the kilogram it asks to put back 532g.
    const amount = amountToPutBack(line);
    const isSure = await this.dialogs.ask(
      'Cancelar Item',
      `Deseja realmente cancelar o item: ${line.product_name}?${amount && ` Devolva ${amount} à prateleira.`}`,
      { bold: line.product_name },
    );
    // The other marks are reset too, so that a cancelled line doesn't still count as collected or
    // replaced, or keep a picked quantity.
    if (isSure) await this.save(line, { cancelled: 1, collected: 0, replaced: 0, quantity_fulfilled: 0 });
  }

  private async confirmOrderLine(line: OrderLineModel): Promise<void> {
    // The menu offers this entry without looking at the setting, so the permission is checked
    // here.
    if (!this.areChangesAllowed()) return void (await this.dialogs.tell('Atenção', 'Ação não autorizada.'));
    const isSure = await this.dialogs.ask(
      'Confirmar coleta',
      `Deseja realmente confirmar a coleta do item: ${line.product_name} com quantidade abaixo do pedido?`,
      { bold: line.product_name },
    );
    // The picked quantity stays as it is: the line counts as collected with less than ordered.
    if (isSure) await this.save(line, { collected: 1 });
  }

  /**
   * Also false while the settings are still undefined.
   */
  private areChangesAllowed(): boolean {
    return Boolean(this.settings()?.allow_order_changes);
  }

  private async save(line: OrderLineModel, marks: LineMarks): Promise<void> {
    try {
      await this.dialogs.during('Processando', () => this.items.save(line, marks));
    } catch (failure) {
      // Returns here, so that the check below runs only after marks were really saved.
      return this.collector.tellUnsaved(failure);
    }
    await this.items.checkAllProcessed();
  }
}
