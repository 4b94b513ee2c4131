import type { Routes } from '@angular/router';

/** Pages that only browser tests reach; the build for tests brings its own list. */
export const TEST_ROUTES: Routes = [];
