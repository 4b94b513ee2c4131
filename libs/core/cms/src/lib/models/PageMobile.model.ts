/*
 * Makes the mobile kind of `PageModel`: the list is filtered to `page_class` 'mobile', and a
 * hidden input carries the same value, which `ownTypeOf` turns into 'PageMobile'.
 */
import { Attribute } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';
import { pageDG, pageList } from './page-kinds';
import { PageModel } from './Page.model';

/** A CMS page of the phone app. */
export class PageMobileModel extends PageModel {
  static override readonly include: string | null = 'header,layout,footer';
  static override readonly smartTableOptions = pageList('mobile');
  static override readonly formSections = pageDG;

  @ExtraOptions({ type: 'hidden', value: 'mobile', required: true }) @Attribute() page_class?: string;
}
