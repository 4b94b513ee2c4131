import { NgModule } from '@angular/core';
import { BuilderFormComponent } from './builder-form.component';
import { CellComponent } from './cell.component';
import { HoldableDirective } from './holdable.directive';
import { INPUTS } from './input-source';
import { INPUT_TABLE } from './input-table';
import { ModelPaginatorComponent } from './model-paginator/model-paginator.component';
import { ScaffoldFieldDirective } from './scaffold-field.directive';

const PARTS = [
  BuilderFormComponent,
  CellComponent,
  HoldableDirective,
  ModelPaginatorComponent,
  ScaffoldFieldDirective,
];

/**
 * The components for screens with forms. `ScaffoldFieldDirective` creates the input of each field by the field's
 * type. Screens import the file cards and the image picker by themselves: not every form needs their code.
 */
@NgModule({
  imports: PARTS,
  providers: [{ provide: INPUTS, useValue: INPUT_TABLE }],
  exports: PARTS,
})
export class BuilderFormModule {}
