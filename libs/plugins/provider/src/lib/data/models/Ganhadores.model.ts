import { AbstractModel, Attribute, BelongsTo, listOf } from '@qov/core/data';
import type { CartRuleModel } from '@qov/plugins/store';
import { linkedText } from './linked-text';
import type { ParticipantModel } from './Participant.model';
import type { PrizeModel } from './Prize.model';
import type { PrizeWheelModel } from './PrizeWheel.model';

/** A prize that somebody has won on a prize wheel, with its coupon. */
export class AwardedPrizesModel extends AbstractModel {
  static override readonly type = 'AwardedPrizes';
  static override readonly endpoint = 'provider/awarded-prizes';
  static override readonly isReadOnly = true;
  static override readonly include = 'participant,wheel,prize,coupon';
  static override readonly smartTableOptions = listOf({
    id: 'Id',
    participant: { title: 'Participante', valuePrepareFunction: linkedText },
    wheel: { title: 'Roleta', valuePrepareFunction: linkedText },
    prize: { title: 'Premio', valuePrepareFunction: linkedText },
    coupon: {
      title: 'Cupom',
      valuePrepareFunction: (coupon) => (coupon as CartRuleModel | null | undefined)?.voucher ?? '',
    },
  });

  @Attribute() override id!: string;
  @BelongsTo() participant?: ParticipantModel | null;
  @BelongsTo() wheel?: PrizeWheelModel | null;
  @BelongsTo() prize?: PrizeModel | null;
  @BelongsTo() coupon?: CartRuleModel | null;
}
