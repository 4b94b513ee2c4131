/**
 * Components that CMS pages embed. They are kept apart from the models, so that only pages that show them load
 * their code.
 */
export * from './lib/components/gallery/gallery.component';
export * from './lib/components/link/link.component';
export * from './lib/components/maps/maps.component';
