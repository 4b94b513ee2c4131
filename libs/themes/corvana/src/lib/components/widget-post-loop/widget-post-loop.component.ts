import { Component, inject, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonChip } from '@ionic/angular/ion-chip';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { PagePostModel } from '@qov/core/cms';
import { BrevaneDataStore } from '@qov/core/services';
import { LoadedComponent, MoreComponent, pagedList } from '../../kit';

/** An empty attribute hides that detail of all posts; any other text shows it, even "false". */
const isShown = (text: string | boolean) => Boolean(text);

const EXCERPT_LENGTH = 200;

/** The shop's blog posts, more of them with every scroll to the end. */
@Component({
  selector: 'qov-widget-post-loop',
  imports: [IonButton, IonChip, IonLabel, IonRouterLink, LoadedComponent, MoreComponent, RouterLink],
  templateUrl: './widget-post-loop.component.html',
  styleUrl: './widget-post-loop.component.css',
  // `title` is an input here; left on the element, the browser would show it as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class WidgetPostLoopComponent {
  /** Ids, joined by commas. */
  readonly categories = input('');
  readonly thumbnail = input(true, { transform: isShown });
  readonly title = input(true, { transform: isShown });
  readonly author = input(true, { transform: isShown });
  readonly date = input(true, { transform: isShown });
  readonly show_categories = input(true, { transform: isShown });
  readonly content = input('summary');
  readonly button_text = input('');

  private readonly store = inject(BrevaneDataStore);

  protected readonly posts = pagedList({
    params: () => this.categories(),
    read: (page, categories) =>
      this.store.findAll(PagePostModel, {
        include: 'page_thumbnail,categories',
        fields:
          'title,page_class,created,author,content,slug,summary,page_thumbnail,categories,categories.name,categories.id',
        page: { size: 10, number: page },
        filter: { page_class: 'post', ...(categories && { categories__id__in: categories }) },
      }),
  });

  protected excerptOf({ summary, content }: PagePostModel): string | null | undefined {
    if (this.content() === 'summary') return summary;
    return this.content() === 'complete' ? content?.slice(0, EXCERPT_LENGTH) : null;
  }
}
