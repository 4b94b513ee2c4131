import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { provideIonicAngular } from '@ionic/angular/provide';
import { AuthUserService } from '@qov/core/services';
import { ShoppingCartService } from '@qov/plugins/store';
import { NEVER, Subject } from 'rxjs';
import { StaffEntrance } from '../guards/staff-entrance.service';
import { ThemeCorvanaComponent } from './theme-corvana.component';

it.each([
  { from: '/home', isLed: true },
  { from: '/staff/collector/order-items/7/all', isLed: false },
])('takes staff who turn up at $from to their dashboard: $isLed', ({ from, isLed }) => {
  const userChanges = new Subject();
  const lead = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      provideIonicAngular(),
      { provide: AuthUserService, useValue: { userChanges, sessionEnded: NEVER } },
      { provide: ShoppingCartService, useValue: { needToAskForWarehouse: NEVER } },
      { provide: StaffEntrance, useValue: { lead } },
    ],
  });
  vi.spyOn(TestBed.inject(Router), 'url', 'get').mockReturnValue(from);
  TestBed.runInInjectionContext(() => new ThemeCorvanaComponent());
  userChanges.next({});
  expect(lead).toHaveBeenCalledTimes(isLed ? 1 : 0);
});
