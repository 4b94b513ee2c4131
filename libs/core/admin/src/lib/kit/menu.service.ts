import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';

/** A line of a menu. */
export interface MenuEntry {
  title: string;
  /** The path that the entry opens. Without one the entry is disabled. */
  link?: string;
  /** The icon's SVG data from `ionicons/icons`, not its name. */
  icon?: string;
  /** Whether the header's logo opens this entry. */
  home?: boolean;
}

/** Holds the menus' home entry, and emits each entry that a user opens. */
@Injectable()
export class MenuService {
  private readonly router = inject(Router);
  private readonly choices = new Subject<MenuEntry>();

  home?: MenuEntry;
  readonly chosen = this.choices.asObservable();

  choose(entry: MenuEntry): void {
    this.choices.next(entry);
  }

  navigateHome(): void {
    if (this.home?.link) void this.router.navigateByUrl(this.home.link);
  }
}
