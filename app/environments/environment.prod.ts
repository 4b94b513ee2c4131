import type { Environment } from '@qov/core/interfaces';
import { shop } from './shop';

export const environment: Environment = { ...shop, production: true };
