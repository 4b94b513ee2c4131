import { Component } from '@angular/core';

/** Holds what a screen for signing in or out shows. */
@Component({ selector: 'qov-auth-block', template: '<ng-content />', styles: ':host { display: block; }' })
export class AuthBlockComponent {}
