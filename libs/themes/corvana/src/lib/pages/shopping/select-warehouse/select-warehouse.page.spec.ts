/*
 * Checks that the store page stops waiting and offers a reload when the origin postal code never
 * arrives and the stores fail to load.
 */
import { TestBed } from '@angular/core/testing';
import { provideIonicAngular } from '@ionic/angular/provide';
import { QOVConfig } from '@qov/core/services';
import { ShoppingCartService, WarehouseService } from '@qov/plugins/store';
import { NEVER, throwError } from 'rxjs';
import { SelectWarehousePage } from './select-warehouse.page';

it('does not wait for ever for a cart that cannot be loaded, but offers a retry', async () => {
  // Must come before the page is created, so that the timers it starts are fake ones.
  vi.useFakeTimers();
  const loadWarehouse = () => throwError(() => new Error('offline'));
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      { provide: QOVConfig, useValue: {} },
      { provide: ShoppingCartService, useValue: { getWarehouse: () => undefined } },
      { provide: WarehouseService, useValue: { getOriginZip: () => NEVER, loadWarehouse } },
    ],
  });
  const fixture = TestBed.createComponent(SelectWarehousePage);
  fixture.detectChanges();
  // Five seconds pass at once; the async variant also lets pending promise callbacks run between
  // timers.
  await vi.advanceTimersByTimeAsync(5000);
  fixture.detectChanges();
  vi.useRealTimers();
  expect(fixture.nativeElement.textContent).toContain('Recarregar');
});
