import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';

/** A line of a menu. */
export interface MenuEntry {
  title: string;
  /** Where it leads; without one it does nothing. */
  link?: string;
  /** The drawing itself, as `ionicons/icons` has it. */
  icon?: string;
  /** Where the header's logo leads. */
  home?: boolean;
}

/** Knows the way home, and tells what people choose. */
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
