import type { Shelf } from '../shelf.ts';
import { BABY } from './baby.ts';
import { BAKERY } from './bakery.ts';
import { BARBECUE } from './barbecue.ts';
import { BREAKFAST } from './breakfast.ts';
import { BUTCHER } from './butcher.ts';
import { CARE } from './care.ts';
import { CELLAR } from './cellar.ts';
import { CLEANING } from './cleaning.ts';
import { DAIRY } from './dairy.ts';
import { DRINKS } from './drinks.ts';
import { FROZEN } from './frozen.ts';
import { PANTRY } from './pantry.ts';
import { PETS } from './pets.ts';
import { PRODUCE } from './produce.ts';
import { SWEETS } from './sweets.ts';

/** Every department's shelves, in the order of the departments. */
export const SHELVES: Shelf[][] = [
  PRODUCE,
  BUTCHER,
  BAKERY,
  DAIRY,
  PANTRY,
  DRINKS,
  BREAKFAST,
  CLEANING,
  CARE,
  FROZEN,
  SWEETS,
  CELLAR,
  PETS,
  BABY,
  BARBECUE,
];
