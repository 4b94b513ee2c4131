import type { FieldOptions, JsonLogicRule } from '@qov/core/decorator';
import { Attribute, BelongsTo } from '../fields/declarations';
import { AbstractModel } from './abstract.model';
import type { CoreConfigModel } from './CoreConfig.model';

/** A setting's definition as the form builder reads it. */
export interface SettingFieldConfig {
  disabled?: boolean;
  label?: string;
  name: string;
  options?: unknown;
  model?: unknown;
  placeholder?: string;
  type: FieldOptions['type'];
  validation?: unknown;
  value?: unknown;
  wrapper_class?: string;
  inputType?: string;
  display: boolean;
  conditional?: JsonLogicRule | null;
  multiple: boolean;
  addTags?: boolean;
  sub_group?: string;
}

/** The definition of one setting: its key, its value and the input that edits it. */
export class CoreConfigInputModel extends AbstractModel {
  static override readonly type: string = 'core_config_input';
  static override readonly endpoint: string = 'core_config_input';

  @Attribute() override id!: string;
  @Attribute() field_type!: FieldOptions['type'];
  @Attribute() input_type?: string;
  @Attribute() order?: number;
  @Attribute() disabled?: boolean;
  @Attribute() label?: string;
  @Attribute() options?: unknown;
  @Attribute() select_model?: unknown;
  @Attribute() placeholder?: string;
  @Attribute() validation?: unknown;
  @Attribute() wrapper_class?: string;
  @Attribute() group?: string;
  @Attribute() sub_group?: string;
  @Attribute() value?: unknown;
  @Attribute() add_tags?: boolean;
  @Attribute() conditional?: JsonLogicRule | null;
  @BelongsTo() core_config?: CoreConfigModel | null;

  // This app doesn't use the members below.

  get fieldConfig(): SettingFieldConfig {
    return {
      disabled: this.disabled,
      label: this.label,
      name: this.id,
      options: this.options,
      model: this.select_model,
      placeholder: this.placeholder,
      type: this.field_type,
      validation: this.validation,
      value: this.value,
      wrapper_class: this.wrapper_class,
      inputType: this.input_type,
      display: true,
      conditional: this.conditional,
      multiple: this.input_type === 'multiple',
      addTags: this.add_tags,
      sub_group: this.sub_group,
    };
  }
}
