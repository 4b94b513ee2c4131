import { inject, type Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { QOVConfig, type ConfigGroups } from '@qov/core/services';
import { from } from 'rxjs';

/** What the store lets its staff do; undefined until it is known. */
export function staffSettings(): Signal<ConfigGroups['store_manager_config'] | undefined> {
  return toSignal(from(inject(QOVConfig).getCoreConfig('store_manager_config')));
}
