export * from './lib/builder-form.component';
export * from './lib/builder-form.module';
export * from './lib/builder-jsonlogic';
export * from './lib/field-config';
export { uploadsOf } from './lib/form-uploads';
export * from './lib/inputs/files-card/files-card.component';
export * from './lib/model-paginator/model-paginator.component';
export * from './lib/model-paginator/model-paginator.controls';
export * from './lib/scaffold-field.directive';
