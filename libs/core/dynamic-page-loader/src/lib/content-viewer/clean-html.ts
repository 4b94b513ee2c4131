import DOMPurify from 'dompurify';

/** Tags that run by themselves or act on the whole app: a `meta` can redirect it. */
const REFUSED = ['script', 'meta', 'base'];

const isHandler = (attribute: string) => /^on/i.test(attribute);

/**
 * A CMS page's HTML without anything that runs by itself: no scripts, no event handlers, no script addresses. All
 * else stays, because staff wrote it. The attributes of the given `tags` are inputs of their components: they may
 * hold any text, even one that begins with "javascript:".
 */
export function cleanHtml(html: string, tags: readonly string[]): DocumentFragment {
  return DOMPurify.sanitize(html, {
    RETURN_DOM_FRAGMENT: true,
    // Keeps a `<style>` at the beginning, which the parser would otherwise move out of the body.
    FORCE_BODY: true,
    ADD_TAGS: (tag) => !REFUSED.includes(tag),
    // A document within an attribute may bring scripts of its own.
    ADD_ATTR: (name, tag) => !tags.includes(tag) && !isHandler(name) && name !== 'srcdoc',
    CUSTOM_ELEMENT_HANDLING: { tagNameCheck: /-/, attributeNameCheck: (name) => !isHandler(name) },
    // Other schemes stay allowed, because links may open the phone's maps or messages.
    ALLOWED_URI_REGEXP: /^(?!(?:java|vb)script:)/i,
    // Keeps ids that are also names of DOM properties.
    SANITIZE_DOM: false,
    // Keeps markup such as "-->" in texts and attributes. That is safe as long as the result is never written as
    // HTML again.
    SAFE_FOR_XML: false,
  })!;
}
