import { Component } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { BuilderInput } from '../builder-input';

/** An empty element that is bound to the form, for fields of the type `formBuilder`. */
@Component({
  selector: 'qov-form-formbuilder',
  imports: [ReactiveFormsModule],
  template: `<div [formGroup]="group()"></div>`,
})
export class BuilderFormBuilderComponent extends BuilderInput {}
