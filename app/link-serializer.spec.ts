import { LinkSerializer } from './link-serializer';

it.each([
  { link: '/ajuda/', read: '/ajuda' },
  { link: '/shopping/catalog/?q=p%C3%A3o', read: '/shopping/catalog?q=p%C3%A3o' },
  { link: '/shopping/catalog?q=100%', read: '/shopping/catalog?q=100%25' },
  { link: '/shopping/catalog?q=milk&q=tea', read: '/shopping/catalog?q=tea' },
  { link: '/', read: '/' },
])('reads the link $link as $read', ({ link, read }) => {
  const links = new LinkSerializer();
  expect(links.serialize(links.parse(link))).toBe(read);
});
