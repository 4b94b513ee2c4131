import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BuilderInput } from '../builder-input';

/** Keeps a place in the form for fields that somebody adds to it. */
@Component({
  selector: 'qov-form-formbuilder',
  imports: [ReactiveFormsModule],
  template: `<div [formGroup]="group()"></div>`,
})
export class BuilderFormBuilderComponent extends BuilderInput {}
