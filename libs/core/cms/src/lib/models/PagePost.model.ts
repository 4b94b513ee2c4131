/*
 * Extends a page with images, an author, a summary, categories and an external link. The inputs
 * get their display group from `info` or `link`, and `formSections` has a section for both names.
 * The hidden `page_class` 'post' matches the list filter and leads `ownTypeOf` to 'PagePost'.
 */
import { Attribute, BelongsTo, HasMany } from '@qov/core/data';
import { ExtraOptions, inputs, optionsOf } from '@qov/core/decorator';
import { MediaModel } from '@qov/core/media';
import { pageDG, pageList } from './page-kinds';
import { PageModel } from './Page.model';
import { PageCategoryModel } from './PageCategory.model';

const info = inputs({ displayGroup: 'postInfo' });
const link = inputs({ displayGroup: 'externalLinks', wrapper_class: 'col-12' });

/** A post of the store's blog. */
export class PagePostModel extends PageModel {
  /**
   * This value replaces the one of `PageModel`, so the three blocks are named again beside the
   * links that posts add.
   */
  static override readonly include: string | null =
    'header,layout,footer,page_image,page_thumbnail,categories';
  static override readonly smartTableOptions = pageList('post');
  /**
   * `externalLinks` joins 'Page Options' in the col-4 column of `pageDG`; the col-8 column for
   * `postInfo` follows it, and 4 + 8 fill a row of twelve.
   */
  static override readonly formSections = () => [
    ...pageDG({ name: 'externalLinks', title: 'External Links' }),
    { wrapper_class: 'col-8', groups: [{ name: 'postInfo', title: 'Post Info' }] },
  ];

  @ExtraOptions({ type: 'hidden', value: 'post', required: true }) @Attribute() page_class?: string;

  @info.image('Post Cover', MediaModel, { wrapper_class: 'col-6' })
  @BelongsTo(() => MediaModel)
  page_image?: MediaModel | null;

  @info.image('Post Thumbnail', MediaModel, { wrapper_class: 'col-6' })
  @BelongsTo(() => MediaModel)
  page_thumbnail?: MediaModel | null;

  /** The author's name as written, not a record. */
  @info.text('Page Author', { placeholder: 'Enter the Page Author', wrapper_class: 'col-12' })
  @Attribute()
  author?: string | null;

  @info.code('Post Summary', { element_class: 'medium', wrapper_class: 'col-12' })
  @Attribute()
  summary?: string | null;

  @info.ticks('Categories', PageCategoryModel)
  @HasMany(() => PageCategoryModel)
  categories?: PageCategoryModel[];

  /** Where `external_url` opens. */
  @link.input('ngSelect', 'Link Type', {
    options: optionsOf({ system: 'System (leave the app)', iab: 'In-App-Browser' }),
  })
  @Attribute()
  link_type?: 'system' | 'iab' | null;

  @link.text('Link URL', { placeholder: 'Link URL' }) @Attribute() external_url?: string | null;
}
