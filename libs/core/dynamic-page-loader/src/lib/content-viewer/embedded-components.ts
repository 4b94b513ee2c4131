import { Injectable, type Type } from '@angular/core';

/** A tag that staff may write in CMS pages, with the component that it becomes. */
export interface EmbeddedComponent {
  tag: string;
  /** Fetches the component's code when a page shows the tag. */
  load: () => Promise<Type<unknown>>;
}

/** The tags that CMS pages may hold in every theme. A theme can add tags of its own. */
export const embeddedComponents: readonly EmbeddedComponent[] = [
  { tag: 'cms-maps', load: () => cms().then((components) => components.CoreCmsMapsComponent) },
  { tag: 'image-gallery', load: () => cms().then((components) => components.CoreCmsGalleryComponent) },
  { tag: 'cms-link', load: () => cms().then((components) => components.CoreCmsLinkComponent) },
  { tag: 'qov-form', load: () => import('@qov/core/cms/form').then((file) => file.CoreCmsFormComponent) },
];

const cms = () => import('@qov/core/cms/components');

/** The tags of which a content viewer creates components. */
@Injectable({ providedIn: 'root' })
export class EmbeddedComponents {
  readonly components: readonly EmbeddedComponent[] = embeddedComponents;
}
