import { NgModule } from '@angular/core';
import { BuilderFormComponent } from './builder-form.component';
import { INPUTS } from './input-source';
import { INPUT_TABLE } from './input-table';
import { ModelPaginatorComponent } from './model-paginator/model-paginator.component';
import { ScaffoldFieldDirective } from './scaffold-field.directive';

/** What screens with forms place in their templates. Inputs come by the types of the fields. */
@NgModule({
  imports: [BuilderFormComponent, ModelPaginatorComponent, ScaffoldFieldDirective],
  providers: [{ provide: INPUTS, useValue: INPUT_TABLE }],
  exports: [BuilderFormComponent, ModelPaginatorComponent, ScaffoldFieldDirective],
})
export class BuilderFormModule {}
