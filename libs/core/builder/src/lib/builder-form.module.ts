import { NgModule } from '@angular/core';
import { BuilderFormComponent } from './builder-form.component';
import { CellComponent } from './cell.component';
import { INPUTS } from './input-source';
import { INPUT_TABLE } from './input-table';
import { ModelPaginatorComponent } from './model-paginator/model-paginator.component';
import { ScaffoldFieldDirective } from './scaffold-field.directive';

/**
 * The components for screens with forms. `ScaffoldFieldDirective` creates the input of each field by the field's
 * type.
 */
@NgModule({
  imports: [BuilderFormComponent, CellComponent, ModelPaginatorComponent, ScaffoldFieldDirective],
  providers: [{ provide: INPUTS, useValue: INPUT_TABLE }],
  exports: [BuilderFormComponent, CellComponent, ModelPaginatorComponent, ScaffoldFieldDirective],
})
export class BuilderFormModule {}
