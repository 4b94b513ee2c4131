import { AbstractModel, Attribute, BelongsTo, date, HasMany, type DisplayColumn } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { MenuModel } from './Menu.model';

const link = inputs({ wrapper_class: 'col-6' });

/** A menu item as a node for tree views. No screen of the app shows one. */
export interface MenuTreeNode {
  id: string;
  url: string;
  name: string;
  position: number;
  $$expanded: boolean;
  displayGroups: DisplayColumn[];
  children: MenuTreeNode[];
}

/** One link of a menu, with those that hang under it. */
export class MenuItemModel extends AbstractModel {
  static override readonly type: string = 'MenuItem';
  static override readonly endpoint: string = 'cms/menu_item';

  @Attribute() override id!: string;

  @link.text('Name', { wrapper_class: 'col-12', required: true }) @Attribute() name!: string;
  @link.text('URL', { wrapper_class: 'col-12', required: true }) @Attribute() url!: string;
  @link.text('CSS Class') @Attribute() css_class?: string | null;
  @link.text('#fragment (after link)') @Attribute() fragment?: string | null;
  @link.text('Icon') @Attribute() icon?: string | null;

  @link.choice(
    '"target" attribute',
    { _self: 'Self', _blank: 'Blank', _parent: 'Parent', _top: 'Top' },
    { value: '_self' },
  )
  @Attribute()
  target?: string | null;

  /** The place among the items beside it. */
  @Attribute() position!: number;
  /** The item that this one hangs under. */
  @BelongsTo(() => MenuItemModel) parent?: MenuItemModel | null;
  @BelongsTo() menu?: MenuModel | null;
  @HasMany(() => MenuItemModel) children?: MenuItemModel[];
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  // This app doesn't use the members below.

  get class(): string | null | undefined {
    return this.css_class;
  }
  set class(css_class: string | null | undefined) {
    this.css_class = css_class;
  }

  /** Sorts everything under the item by position. */
  arrangeItems(): void {
    arrange(this.children, new Set([this]));
  }

  getList(): MenuTreeNode {
    return treeNode(this, new Set());
  }
}

/** Sorts the items and all below them. Those already seen are passed over, so that a circle ends. */
export function arrange(items: MenuItemModel[] | undefined, seen: Set<MenuItemModel>): void {
  if (!items) return;
  items.sort((one, other) => (one.position ?? 0) - (other.position ?? 0));
  for (const item of items) {
    if (seen.has(item)) continue;
    seen.add(item);
    arrange(item.children, seen);
  }
}

/** Leaves out children that are also ancestors of the item, so that a circle ends. */
function treeNode(item: MenuItemModel, above: ReadonlySet<MenuItemModel>): MenuTreeNode {
  const { id, url, name, position, displayGroups, children = [] } = item;
  const path = new Set(above).add(item);
  return {
    id,
    url,
    name,
    position,
    $$expanded: true,
    displayGroups,
    children: children.filter((child) => !path.has(child)).map((child) => treeNode(child, path)),
  };
}
