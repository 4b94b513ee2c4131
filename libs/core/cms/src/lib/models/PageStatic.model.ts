/*
 * Gives the static kind of `PageModel` a list filtered to `page_class` 'static' and the shared
 * form sections without additions.
 */
import { pageDG, pageList } from './page-kinds';
import { PageModel } from './Page.model';

/** A CMS page of the website. */
export class PageStaticModel extends PageModel {
  static override readonly include: string | null = 'header,layout,footer';
  static override readonly smartTableOptions = pageList('static');
  static override readonly formSections = pageDG;
}
