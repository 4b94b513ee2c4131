import {
  Attribute,
  BelongsTo,
  HasMany,
  type RecordData,
  type SmartTableOptions,
  type DataStore,
} from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { MediaModel } from '@qov/core/media';
import { pageDG, pageList } from './page-kinds';
import { PageModel } from './Page.model';
import { PageCategoryModel } from './PageCategory.model';

/** A post of the store's blog. */
export class PagePostModel extends PageModel {
  static override readonly include: string | null =
    'header,layout,footer,page_image,page_thumbnail,categories';
  static override readonly smartTableOptions: SmartTableOptions | null = pageList('post');

  @ExtraOptions({ type: 'hidden', value: 'post', required: true })
  @Attribute()
  page_class?: string;

  @ExtraOptions({
    type: 'selectImage',
    formType: 'group',
    model: MediaModel,
    label: 'Post Cover',
    wrapper_class: 'col-6',
    displayGroup: 'postInfo',
  })
  @BelongsTo(() => MediaModel)
  page_image?: MediaModel | null;

  @ExtraOptions({
    type: 'selectImage',
    formType: 'group',
    model: MediaModel,
    label: 'Post Thumbnail',
    wrapper_class: 'col-6',
    displayGroup: 'postInfo',
  })
  @BelongsTo(() => MediaModel)
  page_thumbnail?: MediaModel | null;

  /** The author's name as written, not a record. */
  @ExtraOptions({
    type: 'text',
    label: 'Page Author',
    placeholder: 'Enter the Page Author',
    wrapper_class: 'col-12',
    displayGroup: 'postInfo',
  })
  @Attribute()
  author?: string | null;

  @ExtraOptions({
    type: 'codeEditor',
    element_class: 'medium',
    label: 'Post Summary',
    wrapper_class: 'col-12',
    displayGroup: 'postInfo',
  })
  @Attribute()
  summary?: string | null;

  @ExtraOptions({
    type: 'relationship_checkbox',
    formType: 'array',
    model: PageCategoryModel,
    label: 'Categories',
    displayGroup: 'postInfo',
  })
  @HasMany(() => PageCategoryModel)
  categories?: PageCategoryModel[];

  /** Where `external_url` opens. */
  @ExtraOptions({
    type: 'ngSelect',
    label: 'Link Type',
    wrapper_class: 'col-12',
    displayGroup: 'externalLinks',
    options: [
      { id: 'system', name: 'System (leave the app)' },
      { id: 'iab', name: 'In-App-Browser' },
    ],
  })
  @Attribute()
  link_type?: 'system' | 'iab' | null;

  @ExtraOptions({
    type: 'text',
    label: 'Link URL',
    placeholder: 'Link URL',
    wrapper_class: 'col-12',
    displayGroup: 'externalLinks',
  })
  @Attribute()
  external_url?: string | null;

  constructor(service: DataStore, data?: RecordData) {
    super(service, data);
    this.displayGroups = [
      ...pageDG({ name: 'externalLinks', title: 'External Links' }),
      { wrapper_class: 'col-8', groups: [{ name: 'postInfo', title: 'Post Info' }] },
    ];
  }
}
