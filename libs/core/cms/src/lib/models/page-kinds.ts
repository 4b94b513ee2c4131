import { excerpt, listOf, type DisplayColumn, type DisplayGroup } from '@qov/core/data';

/** The form sections that all kinds of pages share. */
export function pageDG(...moreOptions: DisplayGroup[]): DisplayColumn[] {
  return [
    { wrapper_class: 'col-12', groups: [{ name: 'general', title: 'Geral' }] },
    { wrapper_class: 'col-12', groups: [{ name: 'seo', title: 'SEO' }] },
    { wrapper_class: 'col-4', groups: [{ name: 'options', title: 'Page Options' }, ...moreOptions] },
  ];
}

/** How the back office lists the pages of one `page_class`. */
export const pageList = (page_class: string) =>
  listOf(
    {
      id: 'ID',
      title: 'Title',
      slug: 'Url Path',
      content: { title: 'Content', filter: 'content__icontains', valuePrepareFunction: excerpt },
    },
    { filters: { page_class } },
  );
