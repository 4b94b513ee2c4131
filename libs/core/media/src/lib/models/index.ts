export * from './Media.model';
