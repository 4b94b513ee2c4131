import { ExtraOptions, type JsonLogicRule } from '@qov/core/decorator';
import { Attribute, HasMany } from '../fields/declarations';
import { AbstractModel } from './abstract.model';
import { CoreConfigInputModel, type SettingFieldConfig } from './CoreConfigInput.model';

export interface RuleEvaluator {
  apply(rule: JsonLogicRule, data: Record<string, unknown>): unknown;
}

/** A group of settings with the definitions of its inputs. */
export class CoreConfigGroupModel extends AbstractModel {
  static override readonly type: string = 'core_config_group';
  static override readonly endpoint: string = 'core_config_group';
  /** Set by the form builder, which phones that only read settings never load. */
  static ruleEvaluator?: RuleEvaluator;

  @Attribute() override id!: string;
  @Attribute() secure?: boolean;
  @Attribute() order?: number;
  @Attribute() title?: string;
  @Attribute() value?: Record<string, unknown> | null;

  @ExtraOptions({
    type: 'ngSelect',
    label: 'Core Config Input',
    wrapper_class: 'col-6',
    model: CoreConfigInputModel,
    backendResourceName: 'core_config_input',
  })
  @HasMany(() => CoreConfigInputModel)
  core_config_input?: CoreConfigInputModel[];

  // This app doesn't use the members below.

  /** Takes the inputs' values into the group. If the inputs were never read, its values stay. */
  updateValues(): Record<string, unknown> | null | undefined {
    if (this.core_config_input) {
      this.value = Object.fromEntries(this.core_config_input.map(({ id, value }) => [id, value]));
    }
    return this.value;
  }

  /** The kind of form member for each setting. */
  get formFields(): Record<string, { formType: 'control'; validators: unknown }> {
    const inputs = this.core_config_input ?? [];
    return Object.fromEntries(
      inputs.map(({ id, validation }) => [id, { formType: 'control', validators: validation }]),
    );
  }

  get formFieldsConfigs(): SettingFieldConfig[] {
    const inputs = this.core_config_input ?? [];
    return inputs.map((input) => ({ ...input.fieldConfig, display: this.shows(input) }));
  }

  private shows({ conditional }: CoreConfigInputModel): boolean {
    if (!conditional) return true;
    const { ruleEvaluator } = CoreConfigGroupModel;
    if (!ruleEvaluator) throw new Error('Settings with rules need the form builder to be loaded');
    return Boolean(ruleEvaluator.apply(conditional, this.value ?? {}));
  }
}
