/** What the shop's pages embed. Apart from the models, so that only pages which show it load it. */
export * from './lib/components/gallery/gallery.component';
export * from './lib/components/link/link.component';
export * from './lib/components/maps/maps.component';
