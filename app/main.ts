import { enableProdMode } from '@angular/core';
import { bootstrapApplication } from '@angular/platform-browser';
import { AppComponent } from './app.component';
import { appConfig } from './app.config';
import { environment } from './environments/environment';
import { showStartFailure } from './start-failure';

if (environment.production) enableProdMode();

bootstrapApplication(AppComponent, appConfig).catch((failure) => {
  console.error(failure);
  showStartFailure();
});
