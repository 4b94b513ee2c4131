/** Whether an element shows without scrolling, so that its pictures must not wait for those of others. */
export const isAboveFold = (element: Element) => element.getBoundingClientRect().top < innerHeight;
