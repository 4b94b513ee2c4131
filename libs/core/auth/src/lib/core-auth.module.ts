import { NgModule } from '@angular/core';
import { AuthBlockComponent } from './auth-block/auth-block.component';
import { AuthComponent } from './auth.component';
import { LoginComponent } from './login/login.component';
import { LogoutComponent } from './logout/logout.component';
import { RequestPasswordComponent } from './request-password/request-password.component';
import { ResetPasswordComponent } from './reset-password/reset-password.component';

const SCREENS = [
  AuthBlockComponent,
  AuthComponent,
  LoginComponent,
  LogoutComponent,
  RequestPasswordComponent,
  ResetPasswordComponent,
];

/** The screens with which staff sign in to the back office and out of it. */
@NgModule({ imports: SCREENS, exports: SCREENS })
export class CoreAuthModule {}
