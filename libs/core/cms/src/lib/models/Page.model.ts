import { AbstractModel, Attribute, BelongsTo, date, listOf, QOVValidators } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { BlockModel } from './Block.model';
import { BlockFooterModel } from './BlockFooter.model';
import { BlockHeaderModel } from './BlockHeader.model';
import { BlockLayoutModel } from './BlockLayout.model';

const general = inputs({ displayGroup: 'general', wrapper_class: 'col-12', required: true });
const block = inputs({ displayGroup: 'options', wrapper_class: 'col-12' });
const seo = inputs({ displayGroup: 'seo', wrapper_class: 'col-12', placeholder: '' });

/** A page that staff write in the CMS, with the blocks that surround it. */
export class PageModel extends AbstractModel {
  static override readonly type: string = 'Page';
  static override readonly endpoint: string = 'cms/page';
  static override readonly include: string | null = 'header,footer,layout';
  static override readonly smartTableOptions = listOf({ id: 'ID', title: 'Title', slug: 'Url Path' });

  /** The server sends all pages with the same type. `page_class` says which model they get. */
  static ownTypeOf({ page_class }: Record<string, unknown>): string | undefined {
    return typeof page_class === 'string'
      ? `Page${page_class[0]?.toUpperCase()}${page_class.slice(1)}`
      : undefined;
  }

  @Attribute() override id!: string;

  @general.text('Page Title', { placeholder: 'Enter the Page Title' }) @Attribute() title!: string;

  /** The path under which the app shows the page. */
  @general.text('Page URL', { placeholder: 'Enter the Page Url (slug)', validators: [QOVValidators.slug] })
  @Attribute()
  slug!: string;

  @general.code('Page Content', { element_class: 'medium' }) @Attribute() content?: string | null;

  @block.relationship('Header', BlockHeaderModel, { options: { block_class: 'header' } })
  @BelongsTo(() => BlockHeaderModel)
  header?: BlockModel | null;

  @block.relationship('Layout', BlockLayoutModel, { options: { block_class: 'layout' } })
  @BelongsTo(() => BlockLayoutModel)
  layout?: BlockModel | null;

  @block.relationship('Footer', BlockFooterModel, { options: { block_class: 'footer' } })
  @BelongsTo(() => BlockFooterModel)
  footer?: BlockModel | null;

  /** Whether search engines may list the page. */
  @seo.flag('Searchable', { value: true }) @Attribute() is_searchable?: boolean;
  @seo.text('Title') @Attribute() seo_title?: string | null;
  @seo.text('Description') @Attribute() seo_description?: string | null;

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  /**
   * Set by the app for its home page, which gets the site's title. It is no attribute, so the server's value is
   * dropped.
   */
  is_home = false;

  setHome(): void {
    this.is_home = true;
  }

  getContent(): string | null | undefined {
    return this.content;
  }

  override toString(): string {
    return this.textFrom(this.title, super.toString());
  }
}
