export * from './auth-admin.guard';
export * from './layout-direction.service';
export * from './layout.service';
export * from './permission.guard';
export * from './role-provider.service';
export * from './server-response.service';
export * from './state.service';
