export * from './lib/models';
export * from './lib/models/models';
export * from './lib/core-media.service';
export * from './lib/qov-uploader/qov-uploader.component';
export * from './lib/qov-uploader/qov-uploader.module';
export * from './lib/qov-webpimg/qov-webpimg.component';
