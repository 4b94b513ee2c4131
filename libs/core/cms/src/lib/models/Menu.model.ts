import { AbstractModel, Attribute, date, HasMany, QOVValidators } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import { arrange, MenuItemModel, type MenuTreeNode } from './MenuItem.model';

const menu = inputs({ wrapper_class: 'col-12', required: true });

/** A named list of links. */
export class MenuModel extends AbstractModel {
  static override readonly type: string = 'Menu';
  static override readonly endpoint: string = 'cms/menu';
  static override readonly include: string | null = 'menu_item';

  @Attribute() override id!: string;

  @menu.text('Menu Title') @Attribute() title!: string;
  @menu.text('Menu Slug', { validators: [QOVValidators.slug] }) @Attribute() slug!: string;

  /** The CSS class of the element around the menu. */
  @menu.text('Menu Wrapper Class', { value: 'col-12' }) @Attribute() wrapper_class?: string;

  /** Every item of the menu, at any depth. */
  @HasMany(() => MenuItemModel) menu_item?: MenuItemModel[];
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  override toString(): string {
    return this.textFrom(this.title, super.toString());
  }

  // This app doesn't use the members below.

  /** Sorts the items by position, at every depth. */
  arrangeItems(): void {
    arrange(this.menu_item, new Set());
  }

  /** The items as a tree, in the order in which they stand. */
  getList(): MenuTreeNode[] {
    return (this.menu_item ?? []).filter((item) => !item.parent).map((item) => item.getList());
  }
}
