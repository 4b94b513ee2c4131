/** The staff's media library. A library of its own: it is built with forms, which are built with media. */
export * from './core-media.module';
export * from './view-media.component';
