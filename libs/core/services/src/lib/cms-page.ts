import type { AbstractModel } from '@qov/core/data';

interface CmsBlock {
  getContent(): string | null | undefined;
}

/** A page that the store writes, as far as the services read it. */
export interface CmsPage extends AbstractModel {
  title: string;
  slug: string;
  content?: string | null;
  header?: CmsBlock | null;
  footer?: CmsBlock | null;
  is_home: boolean;
  is_searchable?: boolean;
  seo_title?: string | null;
  seo_description?: string | null;
  setHome(): void;
}
