/*
 * Loads `CoreMediaModule` lazily through a real router, to check that the module brings its own
 * route.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { CoreMediaModule } from './core-media.module';
import { ViewMediaComponent } from './view-media.component';

it('an admin application shows the media library at the address where it loads the module', async () => {
  // The module's route has an empty path, so the page appears at `/files` itself. The parent alone
  // decides the address.
  const routes = [{ path: 'files', loadChildren: () => CoreMediaModule }];
  TestBed.configureTestingModule({
    providers: [provideHttpClient(), provideHttpClientTesting(), provideRouter(routes)],
  });
  const app = await RouterTestingHarness.create();
  expect(await app.navigateByUrl('/files')).toBeInstanceOf(ViewMediaComponent);
});
