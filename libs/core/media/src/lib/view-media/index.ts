/**
 * The staff's media library. It has an entry point of its own, because it uses the form builder, which uses the
 * rest of `media`.
 */
export * from './core-media.module';
export * from './view-media.component';
