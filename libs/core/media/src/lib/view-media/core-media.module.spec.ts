import { provideHttpClient } from '@angular/common/http';
import { HttpTestingController, provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { CoreMediaModule } from './core-media.module';
import { ViewMediaComponent } from './view-media.component';

it('an admin application gets the media library where it loads the module, with public files alone', async () => {
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideHttpClientTesting(),
      provideRouter([{ path: 'files', loadChildren: () => CoreMediaModule }]),
    ],
  });
  const app = await RouterTestingHarness.create();
  await app.navigateByUrl('/files', ViewMediaComponent);
  const [{ request }] = TestBed.inject(HttpTestingController).match(() => true);
  expect(request.urlWithParams).toBe('/api/media?page%5Bsize%5D=10&page%5Bnumber%5D=1&is_secure=false');
});
