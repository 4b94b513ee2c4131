import type { OrderLineModel } from '@qov/plugins/store';
import type { LineFilter } from './services/collector-helper.service';

interface LineView {
  /** Whether the line is in the list when the list is loaded. */
  shows(line: OrderLineModel): boolean;
  /** Whether the line needs no more work in this list. */
  isSettled(line: OrderLineModel): boolean;
}

const VIEWS: Record<LineFilter, LineView> = {
  collect: {
    shows: ({ collected, not_found, cancelled }) => !collected && !not_found && !cancelled,
    isSettled: ({ collected, not_found, cancelled }) => Boolean(collected || not_found || cancelled),
  },
  missing: {
    shows: ({ not_found, cancelled }) => Boolean(not_found || cancelled),
    isSettled: ({ not_found, replaced, cancelled }) => Boolean(!not_found || replaced || cancelled),
  },
  ok: {
    shows: ({ collected, not_found, cancelled }) => Boolean(collected && !not_found && !cancelled),
    isSettled: () => false,
  },
};

const EVERYTHING: LineView = { shows: () => true, isSettled: () => false };

/** Which lines one of the collector's lists shows. A URL with an unknown name shows every line. */
export const lineView = (name: string): LineView =>
  Object.hasOwn(VIEWS, name) ? VIEWS[name as LineFilter] : EVERYTHING;
