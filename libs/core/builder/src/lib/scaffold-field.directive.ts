import {
  Directive,
  inject,
  input,
  inputBinding,
  output,
  outputBinding,
  ViewContainerRef,
  type OnInit,
  type Type,
} from '@angular/core';
import type { FormGroup } from '@angular/forms';
import type { BuilderFormFieldConfig } from './field-config';
import { inputOfType, INPUTS, inputTypeOf } from './input-source';
import type { BuilderInput } from './inputs/builder-input';
import { InputOnItsWayComponent } from './inputs/input-on-its-way.component';

/** Creates the input of a field, in the place of the element that has this directive. */
@Directive({ selector: '[qovBuilderFormFields]' })
export class ScaffoldFieldDirective implements OnInit {
  readonly config = input.required<BuilderFormFieldConfig>();
  readonly group = input.required<FormGroup>();
  readonly relationshipUpdated = output<unknown>();

  private readonly inputs = inject(INPUTS);
  private readonly place = inject(ViewContainerRef);

  ngOnInit(): void {
    const type = inputTypeOf(this.config());
    if (type === 'hidden') return;
    const source = inputOfType(this.inputs, type)();
    if (source instanceof Promise) this.await(source);
    else this.create(source);
  }

  private create(component: Type<BuilderInput>): void {
    this.place.createComponent(component, {
      bindings: [
        inputBinding('config', this.config),
        inputBinding('group', this.group),
        outputBinding('relationshipUpdated', (news) => this.relationshipUpdated.emit(news)),
      ],
    });
  }

  private await(source: Promise<Type<BuilderInput>>): void {
    const waiting = this.place.createComponent(InputOnItsWayComponent, {
      bindings: [
        inputBinding('label', () => this.config().label),
        outputBinding('again', () => this.startAnew()),
      ],
    });
    source.then(
      (component) => {
        // If the field was hidden while the code loaded, there is no place left for its input.
        if (waiting.hostView.destroyed) return;
        this.place.clear();
        this.create(component);
      },
      () => waiting.instance.hasFailed.set(true),
    );
  }

  private startAnew(): void {
    this.place.clear();
    this.ngOnInit();
  }
}
