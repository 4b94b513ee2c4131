import type { ModelClass } from '@qov/core/data';
import { ERP_MODELS } from './data/erp-models';
import { ChannelModel } from './data/models/Channel.model';
import { ChannelGroupModel } from './data/models/ChannelGroup.model';
import { ChannelTypeModel } from './data/models/ChannelType.model';
import { CityModel } from './data/models/City.model';
import { CondoModel } from './data/models/Condo.model';
import { CoverageModel } from './data/models/coverages/Coverage.model';
import { InMapsModel } from './data/models/coverages/InMaps.model';
import { KmzModel } from './data/models/coverages/Kmz.model';
import { OzmapModel } from './data/models/coverages/Ozmap.model';
import { DueDateModel } from './data/models/DueDate.model';
import { EntidadeModel } from './data/models/Entidade.model';
import { AwardedPrizesModel } from './data/models/Ganhadores.model';
import { LeadModel } from './data/models/Lead.model';
import { ParticipantModel } from './data/models/Participant.model';
import { PostalCodeRangeModel } from './data/models/PostalCodeRange.model';
import { PrizeModel } from './data/models/Prize.model';
import { PrizeWheelModel } from './data/models/PrizeWheel.model';
import { PurchaseModel } from './data/models/Purchase.model';
import { ResellerModel } from './data/models/Reseller.model';
import { StreetModel } from './data/models/Street.model';

/** An internet provider's places, offers and customers, for the back office. */
export const PROVIDER_MODELS: Record<string, ModelClass> = {
  ...ERP_MODELS,
  Reseller: ResellerModel,
  City: CityModel,
  Street: StreetModel,
  Condo: CondoModel,
  DueDate: DueDateModel,
  PostalCodeRange: PostalCodeRangeModel,
  Coverage: CoverageModel,
  Kmz: KmzModel,
  InMaps: InMapsModel,
  Ozmap: OzmapModel,
  Entidade: EntidadeModel,
  Lead: LeadModel,
  Channel: ChannelModel,
  ChannelType: ChannelTypeModel,
  ChannelGroup: ChannelGroupModel,
  Wheel: PrizeWheelModel,
  Prize: PrizeModel,
  Participant: ParticipantModel,
  AwardedPrizes: AwardedPrizesModel,
  Purchase: PurchaseModel,
};
