import type { AbstractModel } from '@qov/core/data';

interface CmsBlock {
  getContent(): string | null | undefined;
}

/** The members of a CMS page that the services use. */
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
