import DOMPurify from 'dompurify';

/**
 * A page's HTML without anything that runs by itself: no scripts, no event handlers, no script addresses.
 * The given tags keep all their attributes, which are their components' inputs.
 */
export function cleanHtml(html: string, tags: readonly string[]): DocumentFragment {
  return DOMPurify.sanitize(html, {
    RETURN_DOM_FRAGMENT: true,
    // A style sheet at the beginning stays part of the page.
    FORCE_BODY: true,
    // Films come in frames of their hosts, and other websites open outside the app.
    ADD_TAGS: ['iframe'],
    ADD_ATTR: ['allow', 'allowfullscreen', 'target'],
    CUSTOM_ELEMENT_HANDLING: {
      tagNameCheck: /-/,
      attributeNameCheck: (name, tag) => tags.includes(tag ?? '') && !name.startsWith('on'),
    },
  })!;
}
