export * from './lib/br-phone.pipe';
export * from './lib/br-pipes.module';
export * from './lib/br-postal-code.pipe';
export * from './lib/br-taxvat.pipe';
