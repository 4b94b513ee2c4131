/*
 * Checks how menus become trees, how a block's form sets its kind, and whether the post form
 * places its fields. Records come from `createRecord` instead of server answers, in a store built
 * anew for each test. The menu tests share four items, which are also rebuilt each time because
 * one test rewires them.
 */
import '@qov/core/builder';
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { BrevaneDataStore } from '@qov/core/services';
import { BlockFooterModel } from './BlockFooter.model';
import { MenuModel } from './Menu.model';
import { MenuItemModel, type MenuTreeNode } from './MenuItem.model';
import { PagePostModel } from './PagePost.model';

describe('Models of written content', () => {
  let store: BrevaneDataStore;
  beforeEach(() => {
    TestBed.configureTestingModule({ providers: [BrevaneDataStore, provideHttpClient()] });
    store = TestBed.inject(BrevaneDataStore);
  });

  describe('a menu', () => {
    // Reduces nodes to nested pairs of name and children, so that a comparison covers only names
    // and nesting.
    const shape = (nodes: MenuTreeNode[]): unknown[] =>
      nodes.map(({ name, children }) => [name, shape(children)]);
    let menu: MenuModel;
    let items: Record<'a' | 'b' | 'c' | 'd', MenuItemModel>;

    beforeEach(() => {
      const item = (name: string, position: number, parent?: MenuItemModel) =>
        store.createRecord(MenuItemModel, { name, position, ...(parent && { parent }) });
      const a = item('a', 2);
      items = { a, b: item('b', 1), c: item('c', 1, a), d: item('d', 0, a) };
      // The order here is c, d against positions 1 and 0, so only sorting can put d first.
      a.children = [items.c, items.d];
      menu = store.createRecord(MenuModel, { menu_item: Object.values(items) });
    });

    it('is a tree in the order of the server until it is arranged', () => {
      expect(shape(menu.getList())).toEqual([
        [
          'a',
          [
            ['c', []],
            ['d', []],
          ],
        ],
        ['b', []],
      ]);
      menu.arrangeItems();
      expect(shape(menu.getList())).toEqual([
        ['b', []],
        [
          'a',
          [
            ['d', []],
            ['c', []],
          ],
        ],
      ]);
    });

    // `d` lists its own parent `a`, which would nest without end, so the tree leaves `a` out below
    // itself. `b` is not above `d`, so it shows there and at the top level too.
    it('ends where items stand above themselves', () => {
      items.d.children = [items.a, items.b];
      menu.arrangeItems();
      expect(shape(menu.getList())).toEqual([
        ['b', []],
        [
          'a',
          [
            ['d', [['b', []]]],
            ['c', []],
          ],
        ],
      ]);
    });

    it('is empty while its items were not read', () => {
      const unread = store.createRecord(MenuModel);
      unread.arrangeItems();
      expect(unread.getList()).toEqual([]);
    });
  });

  it('marks a new block with the kind whose form made it', () => {
    const block = store.createRecord(BlockFooterModel);
    const form = block.getForm();
    form.generateForm();
    form.updateModel(block);
    expect(block.block_class).toBe('footer');
  });

  it('gives every field of a post a section of its form', () => {
    const form = store.createRecord(PagePostModel).getForm();
    const placed = form.displayGroups.flatMap(({ groups }) => groups.flatMap(({ fields = [] }) => fields));
    // The hidden `page_class` needs no section. Comparing sets ignores order, but catches an
    // unplaced visible field as well as a placed hidden one.
    const visible = form.formFields.filter(({ type }) => type !== 'hidden');
    expect(new Set(placed)).toEqual(new Set(visible));
  });
});
