import { FileLikeObject } from './file-like-object.class';
import { FileType } from './file-type.class';

it.each([
  ['application/octet-stream', 'photo.png', 'compress'],
  ['application/photoshop', 'x', 'image'],
  ['application/vnd.ms-excel', 'x.txt', 'xls'],
  ['', 'plan.dwg', 'image'],
  ['', 'two.pdf.TXT', 'doc'],
  ['', 'pdf', 'application'],
  ['', 'x.constructor', 'application'],
])('sorts type "%s" with the name %s under %s', (type, name, expected) =>
  expect(FileType.getMimeClass(new FileLikeObject(new File([], name, { type })))).toBe(expected),
);
