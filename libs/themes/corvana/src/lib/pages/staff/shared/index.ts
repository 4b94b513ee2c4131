export * from './box-counts.component';
export * from './box-kind.component';
export * from './order-queue';
export * from './order-steps.service';
export * from './own-orders.component';
export * from './slot-line.component';
export * from './staff-header.component';
export * from './staff-settings';
