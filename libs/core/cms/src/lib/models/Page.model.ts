import {
  AbstractModel,
  Attribute,
  BelongsTo,
  date,
  QOVValidators,
  type SmartTableOptions,
} from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import type { BlockModel } from './Block.model';
import { BlockFooterModel } from './BlockFooter.model';
import { BlockHeaderModel } from './BlockHeader.model';
import { BlockLayoutModel } from './BlockLayout.model';

/** A page that staff write in the CMS, with the blocks that surround it. */
export class PageModel extends AbstractModel {
  static override readonly type: string = 'Page';
  static override readonly endpoint: string = 'cms/page';
  static override readonly include: string | null = 'header,footer,layout';
  static override readonly smartTableOptions: SmartTableOptions | null = {
    columns: {
      id: { title: 'ID', type: 'text' },
      title: { title: 'Title', type: 'text' },
      slug: { title: 'Url Path', type: 'text' },
    },
  };

  /** The server sends all pages with the same type. `page_class` says which model they get. */
  static ownTypeOf({ page_class }: Record<string, unknown>): string | undefined {
    return typeof page_class === 'string'
      ? `Page${page_class[0]?.toUpperCase()}${page_class.slice(1)}`
      : undefined;
  }

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Page Title',
    placeholder: 'Enter the Page Title',
    wrapper_class: 'col-12',
    displayGroup: 'general',
    required: true,
  })
  @Attribute()
  title!: string;

  /** The path under which the app shows the page. */
  @ExtraOptions({
    type: 'text',
    label: 'Page URL',
    placeholder: 'Enter the Page Url (slug)',
    wrapper_class: 'col-12',
    displayGroup: 'general',
    required: true,
    validators: [QOVValidators.slug],
  })
  @Attribute()
  slug!: string;

  @ExtraOptions({
    type: 'codeEditor',
    element_class: 'medium',
    label: 'Page Content',
    wrapper_class: 'col-12',
    displayGroup: 'general',
    required: true,
  })
  @Attribute()
  content?: string | null;

  @ExtraOptions({
    type: 'ngSelect',
    formType: 'group',
    model: BlockHeaderModel,
    options: { block_class: 'header' },
    label: 'Header',
    wrapper_class: 'col-12',
    displayGroup: 'options',
  })
  @BelongsTo(() => BlockHeaderModel)
  header?: BlockModel | null;

  @ExtraOptions({
    type: 'ngSelect',
    formType: 'group',
    model: BlockLayoutModel,
    options: { block_class: 'layout' },
    label: 'Layout',
    wrapper_class: 'col-12',
    displayGroup: 'options',
  })
  @BelongsTo(() => BlockLayoutModel)
  layout?: BlockModel | null;

  @ExtraOptions({
    type: 'ngSelect',
    formType: 'group',
    model: BlockFooterModel,
    options: { block_class: 'footer' },
    label: 'Footer',
    wrapper_class: 'col-12',
    displayGroup: 'options',
  })
  @BelongsTo(() => BlockFooterModel)
  footer?: BlockModel | null;

  /** Whether search engines may list the page. */
  @ExtraOptions({
    type: 'switch',
    label: 'Searchable',
    placeholder: '',
    wrapper_class: 'col-12',
    displayGroup: 'seo',
    value: true,
  })
  @Attribute()
  is_searchable?: boolean;

  @ExtraOptions({
    type: 'text',
    label: 'Title',
    placeholder: '',
    wrapper_class: 'col-12',
    displayGroup: 'seo',
  })
  @Attribute()
  seo_title?: string | null;

  @ExtraOptions({
    type: 'text',
    label: 'Description',
    placeholder: '',
    wrapper_class: 'col-12',
    displayGroup: 'seo',
  })
  @Attribute()
  seo_description?: string | null;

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
