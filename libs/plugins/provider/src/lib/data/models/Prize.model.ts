import { Validators } from '@angular/forms';
import { AbstractModel, Attribute, BelongsTo, listOf, simOuNao } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { CartRuleModel } from '@qov/plugins/store';

const prize = inputs();

/** A field of a prize wheel: a discount on the winner's cart, or nothing. */
export class PrizeModel extends AbstractModel {
  static override readonly type = 'Prize';
  static override readonly endpoint = 'provider/prize';
  static override readonly include = 'base_rule';
  static override readonly smartTableOptions = listOf({
    name: 'Premio',
    win_chance: 'Chance de ganhar',
    text: 'Texto',
    is_blank: { title: 'Sem Premio', valuePrepareFunction: simOuNao },
  });

  @Attribute() override id!: string;
  @prize.text('Nome', { required: true }) @Attribute() name!: string;
  @prize.text('Texto da Roleta', { required: true }) @Attribute() text!: string;

  @prize.count('Probabilidade', { required: true, validators: [Validators.max(999)] })
  @Attribute()
  win_chance!: number;

  @prize.input('colorPicker', 'Cor do texto') @Attribute() text_color?: string | null;
  @prize.input('colorPicker', 'Cor do fundo') @Attribute() background_color?: string | null;
  @prize.flag('Sem premio') @Attribute() is_blank?: boolean;

  @prize.relationship('Regra Base', 'CartRule', {
    required: true,
    backendResourceName: 'CartRule',
    conditional: { '==': [{ var: 'is_blank' }, false] },
  })
  @BelongsTo()
  base_rule?: CartRuleModel | null;

  override toString(): string {
    return this.textFrom(this.name);
  }
}
