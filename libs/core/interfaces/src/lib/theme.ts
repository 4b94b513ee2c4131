/** The shop's active theme, as the server's start-up document names it. */
export interface Theme {
  name?: string;
  slug?: string;
  /** The name of the theme's module class. */
  module?: string;
  version?: string;
  parent_theme?: unknown;
  /** All that the server says of the theme. */
  data: unknown;
}
