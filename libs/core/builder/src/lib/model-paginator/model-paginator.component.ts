import { Component, computed, DestroyRef, inject, input, output, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { Query } from '@qov/core/data';
import type { Observable } from 'rxjs';
import { ModelPaginatorControls, type PaginatorOptions } from './model-paginator.controls';

interface PageLink {
  sign: string;
  name: string;
  page: number;
  isCurrent?: boolean;
  isOff?: boolean;
}

/** Links to the pages of a list. The records themselves are shown by the parent component. */
@Component({
  selector: 'qov-model-paginator',
  templateUrl: './model-paginator.component.html',
  styleUrl: './model-paginator.component.css',
})
export class ModelPaginatorComponent implements OnInit {
  /** Read once, at the start. */
  readonly options = input<PaginatorOptions>({});
  readonly alignNumbersTo = input('justify-content-center');
  /** The search texts. With them, the query options (`options.options`) are a filter that applies to every search. */
  readonly search = input<Observable<string | null>>();
  /** Names the list for screen readers, to tell several lists of a screen apart. */
  readonly label = input<string>();
  readonly controls = output<ModelPaginatorControls>();

  protected readonly paginatorControls = new ModelPaginatorControls();
  protected readonly links = computed<PageLink[]>(() => {
    const pages = this.paginatorControls;
    const current = pages.getCurrentPage();
    const isFirst = !pages.hasPrevPage();
    const isLast = !pages.hasNextPage();
    const numbers = pages.getPagesArray();
    return [
      { sign: '«', name: 'Primeira página', page: 1, isOff: isFirst },
      { sign: '<', name: 'Página anterior', page: current - 1, isOff: isFirst },
      ...numbers.map((page) => ({
        sign: String(page),
        name: `Página ${page}`,
        page,
        isCurrent: pages.isCurrentPage(page),
      })),
      { sign: '>', name: 'Próxima página', page: current + 1, isOff: isLast },
      { sign: '»', name: 'Última página', page: pages.getTotalPages(), isOff: isLast },
    ];
  });
  private readonly destroyRef = inject(DestroyRef);

  ngOnInit(): void {
    const { paginatorControls: controls } = this;
    const { options: filter, ...config } = this.options();
    const search = this.search();
    const queryFor = (text: string | null) => ({ filter, search: text }) as Query;
    // A stream such as `BehaviorSubject` emits during `subscribe`: that text belongs to the first query and
    // must not start a second one.
    let start: string | null = null;
    let hasStarted = false;
    search?.pipe(takeUntilDestroyed(this.destroyRef)).subscribe((text) => {
      if (hasStarted) controls.startOver(queryFor(text));
      else start = text;
    });
    controls.initControls({ ...config, options: search ? queryFor(start) : filter });
    hasStarted = true;
    this.controls.emit(controls);
  }
}
