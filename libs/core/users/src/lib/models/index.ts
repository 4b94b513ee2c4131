export * from './Group.model';
export * from './Permission.model';
export * from './User.model';
