export * from './download-speed';
export * from './number-tools.service';
export * from './in-reais';
export * from './string-tools.service';
export * from './validator-tools.service';
