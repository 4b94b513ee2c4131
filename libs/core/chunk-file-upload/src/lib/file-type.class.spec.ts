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

it.each([
  ['.jpg, .PNG', 'image/png', 'Foto.png', true],
  ['.jpg,.png', 'image/heic', 'foto.heic', false],
  ['image/*, .kmz', 'image/heic', 'foto.heic', true],
  ['image/*, .kmz', '', 'rede.kmz', true],
  ['application/pdf', 'image/png', 'foto.pdf', false],
  ['*/*', '', 'leia-me', true],
  ['', 'video/mp4', 'filme.mp4', true],
])('with "%s" for a choice, type "%s" with the name %s is accepted: %s', (accept, type, name, expected) =>
  expect(FileType.isAccepted(new FileLikeObject(new File([], name, { type })), accept)).toBe(expected),
);
