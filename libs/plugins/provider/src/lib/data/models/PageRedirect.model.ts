import type { PageModel } from '@qov/core/cms';
import { AbstractModel, Attribute, BelongsTo, date, escapeHtml, HasMany, listOf } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';
import type { CityModel } from './City.model';

const redirect = inputs({ required: true });

/** Sends the visitors of some cities from one page to another. */
export class PageRedirectModel extends AbstractModel {
  static override readonly type = 'PageRedirect';
  static override readonly endpoint = 'provider/page-redirect';
  static override readonly include = 'default_page,redirect_page,cities';
  static override readonly smartTableOptions = listOf({
    default_page: { title: 'Redirect From', valuePrepareFunction: PageRedirectModel.preparePageRow },
    redirect_page: { title: 'Redirect To', valuePrepareFunction: PageRedirectModel.preparePageRow },
    cities: { title: 'Cities', type: 'html', valuePrepareFunction: PageRedirectModel.prepareCityRow },
  });

  static preparePageRow(page: unknown): string {
    return String(page ?? '');
  }

  static prepareCityRow(cities: unknown): string {
    return ((cities ?? []) as CityModel[]).map((city) => `${escapeHtml(city)}<br>`).join('');
  }

  @Attribute() override id!: string;

  @redirect.relationship('Redirect from Page:', 'Page') @BelongsTo() default_page?: PageModel | null;
  @redirect.relationship('Redirect to Page:', 'Page') @BelongsTo() redirect_page?: PageModel | null;
  @redirect.ticks('Cities', 'City') @HasMany() cities?: CityModel[];

  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;
}
