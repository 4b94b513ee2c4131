export * from './Block.model';
export * from './Menu.model';
export * from './MenuItem.model';
export * from './Page.model';
