/*
 * Serves the style sheet and pages looked up by slug. The home actions and the path action all end
 * in `page`, which refuses a slug that no page has.
 */
import type { Call, Extension } from '../extension.ts';
import { notFound } from '../refusal.ts';
import { STYLE } from '../seed/style.ts';

/**
 * Both home actions and `is_home` use this slug, so they agree on which page is home.
 */
const HOME = 'home';

export const PAGES: Extension = {
  actions: {
    'GET cms/page/get_home': (call) => page(call, HOME),
    'GET cms/page/get_mobile_home': (call) => page(call, HOME),
    // The segments of a longer path come joined by "|".
    'GET cms/page/:path/get_page': (call) => page(call, call.params.path!.replaceAll('|', '/')),
    'GET cms/vars.css': () =>
      new Response(STYLE, {
        headers: { 'Content-Type': 'text/css; charset=utf-8', 'Cache-Control': 'no-cache' },
      }),
  },
  types: {
    Page: { computed: { is_home: (row) => row.slug === HOME } },
  },
};

function page(call: Call, slug: string): Response {
  const [found] = call.world.with('Page', 'slug', slug);
  if (!found) throw notFound('Página não encontrada.');
  return call.one('Page', found);
}
