import { Component, DestroyRef, inject, input, signal, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterLink } from '@angular/router';
import type { InfiniteScrollCustomEvent } from '@ionic/angular';
import { IonButton } from '@ionic/angular/ion-button';
import { IonChip } from '@ionic/angular/ion-chip';
import { IonInfiniteScroll } from '@ionic/angular/ion-infinite-scroll';
import { IonInfiniteScrollContent } from '@ionic/angular/ion-infinite-scroll-content';
import { IonLabel } from '@ionic/angular/ion-label';
import { IonRouterLink } from '@ionic/angular/ion-router-link';
import { PagePostModel } from '@qov/core/cms';
import { BrevaneDataStore, untilAnswered, type QueryResult } from '@qov/core/services';
import { defer, finalize, type Observable } from 'rxjs';

/** A part of each post shows unless its attribute is there without a text; even "false" is one. */
const isShown = (text: string | boolean) => Boolean(text);

const EXCERPT = 200;

/** The shop's blog posts, more of them with every scroll to the end. */
@Component({
  selector: 'qov-widget-post-loop',
  imports: [
    IonButton,
    IonChip,
    IonInfiniteScroll,
    IonInfiniteScrollContent,
    IonLabel,
    IonRouterLink,
    RouterLink,
  ],
  templateUrl: './widget-post-loop.component.html',
  styleUrl: './widget-post-loop.component.css',
  // On the tag it is a switch, not a hint that pops up.
  host: { '[attr.title]': 'null' },
})
export class WidgetPostLoopComponent implements OnInit {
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
  private readonly destroyRef = inject(DestroyRef);

  protected readonly PagePosts = signal<PagePostModel[]>([]);
  protected readonly allPagePostsLoaded = signal(false);
  protected readonly loadingPagePosts = signal(true);
  private readonly page = { size: 10, number: 1 };

  ngOnInit(): void {
    this.read()
      .pipe(untilAnswered(), takeUntilDestroyed(this.destroyRef))
      .subscribe((result) => this.add(result));
  }

  protected loadMore({ target }: InfiniteScrollCustomEvent): void {
    this.page.number++;
    this.read()
      .pipe(
        takeUntilDestroyed(this.destroyRef),
        finalize(() => void target.complete()),
      )
      .subscribe({
        next: (result) => this.add(result),
        // The next scroll to the end asks for the same page.
        error: () => this.page.number--,
      });
  }

  protected excerptOf({ summary, content }: PagePostModel): string | null | undefined {
    if (this.content() === 'summary') return summary;
    return this.content() === 'complete' ? content?.slice(0, EXCERPT) : null;
  }

  private read(): Observable<QueryResult<PagePostModel>> {
    const categories = this.categories();
    return defer(() =>
      this.store.findAll(PagePostModel, {
        include: 'page_thumbnail,categories',
        fields:
          'title,page_class,created,author,content,slug,summary,page_thumbnail,categories,categories.name,categories.id',
        page: this.page,
        filter: { page_class: 'post', ...(categories && { categories__id__in: categories }) },
      }),
    );
  }

  private add(result: QueryResult<PagePostModel>): void {
    const { page, pages } = result.getMeta().meta?.pagination ?? {};
    this.allPagePostsLoaded.set(pages === page);
    this.PagePosts.update((posts) => [...posts, ...result.getModels()]);
    this.loadingPagePosts.set(false);
  }
}
