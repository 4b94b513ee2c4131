import { Injectable, signal } from '@angular/core';
import { isNarrowerThan } from './window-width';

/** Wholly open, only as wide as its icons, or gone. */
export type SidebarState = 'expanded' | 'compacted' | 'collapsed';

/** How far each sidebar is open, by its tag. */
@Injectable()
export class SidebarService {
  private readonly states = signal<Readonly<Record<string, SidebarState>>>({});
  /** Whether the window is too small to show a sidebar beside the page: it then covers the page or is hidden. */
  private readonly isCramped = isNarrowerThan('48rem');

  state(tag: string): SidebarState {
    const state = this.states()[tag] ?? 'expanded';
    return state === 'compacted' && this.isCramped() ? 'collapsed' : state;
  }

  /** Whether the sidebar lies over the page. */
  covers(tag: string): boolean {
    return this.isCramped() && this.state(tag) === 'expanded';
  }

  set(tag: string, state: SidebarState): void {
    this.states.update((states) => ({ ...states, [tag]: state }));
  }

  /** Opens the sidebar. An open one shrinks to its icons (`compact`) or is hidden. */
  toggle(compact: boolean, tag: string): void {
    const smaller = compact ? 'compacted' : 'collapsed';
    this.set(tag, this.state(tag) === 'expanded' ? smaller : 'expanded');
  }
}
