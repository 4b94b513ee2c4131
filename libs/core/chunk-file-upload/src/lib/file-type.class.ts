import type { FileLikeObject } from './file-like-object.class';

export type FileClass =
  'image' | 'video' | 'audio' | 'pdf' | 'compress' | 'doc' | 'xls' | 'ppt' | 'application';

const OFFICE = 'application/vnd.openxmlformats-officedocument';

/** For media types without the word "image", "video" or "audio". The file's extension decides about all others. */
const CLASS_BY_TYPE = new Map<string, FileClass>(
  Object.entries({
    image: ['application/photoshop', 'application/psd', 'zz-application/zz-winassoc-psd'],
    pdf: ['application/pdf'],
    compress: [
      'application/x-gtar',
      'application/x-gcompress',
      'application/compress',
      'application/x-tar',
      'application/x-rar-compressed',
      'application/octet-stream',
      'application/x-zip-compressed',
      'application/zip-compressed',
      'application/x-7z-compressed',
      'application/gzip',
      'application/x-bzip2',
    ],
    doc: [
      'application/msword',
      `${OFFICE}.wordprocessingml.document`,
      `${OFFICE}.wordprocessingml.template`,
      'application/vnd.ms-word.document.macroEnabled.12',
      'application/vnd.ms-word.template.macroEnabled.12',
    ],
    xls: [
      'application/vnd.ms-excel',
      `${OFFICE}.spreadsheetml.sheet`,
      `${OFFICE}.spreadsheetml.template`,
      'application/vnd.ms-excel.sheet.macroEnabled.12',
      'application/vnd.ms-excel.template.macroEnabled.12',
      'application/vnd.ms-excel.addin.macroEnabled.12',
      'application/vnd.ms-excel.sheet.binary.macroEnabled.12',
    ],
    ppt: [
      'application/vnd.ms-powerpoint',
      `${OFFICE}.presentationml.presentation`,
      `${OFFICE}.presentationml.template`,
      `${OFFICE}.presentationml.slideshow`,
      'application/vnd.ms-powerpoint.addin.macroEnabled.12',
      'application/vnd.ms-powerpoint.presentation.macroEnabled.12',
      'application/vnd.ms-powerpoint.slideshow.macroEnabled.12',
    ],
  }).flatMap(([fileClass, types]) => types.map((type) => [type, fileClass as FileClass])),
);

const CLASS_BY_EXTENSION = new Map<string, FileClass>(
  Object.entries({
    image: 'jpg jpeg tif psd bmp png nef tiff cr2 dwg cdr ai indd pin cdp skp stp 3dm',
    audio: 'mp3 wav wma mod m4a',
    compress: 'compress zip rar 7z lz z01 bz2 gz',
    pdf: 'pdf',
    xls: 'xls xlsx ods',
    video: 'mp4 avi wmv mpg mts flv 3gp vob m4v mpeg m2ts mov',
    doc: 'doc docx eps txt odt rtf',
    ppt: 'ppt pptx pps ppsx odp',
  }).flatMap(([fileClass, extensions]) =>
    extensions.split(' ').map((extension) => [extension, fileClass as FileClass]),
  ),
);

/** Sorts files into the few classes that a field may accept. */
export class FileType {
  static getMimeClass({ type, name }: FileLikeObject): FileClass {
    const family = (['image', 'video', 'audio'] as const).find((word) => type.includes(word));
    return family ?? CLASS_BY_TYPE.get(type) ?? FileType.fileTypeDetection(name);
  }

  /** Whether a file input with this `accept` offers the file. Without one it offers all. */
  static isAccepted({ type, name }: FileLikeObject, accept = ''): boolean {
    const kinds = accept
      .trim()
      .toLowerCase()
      .split(/\s*,\s*/);
    return kinds.some((kind) =>
      kind.startsWith('.') ? name.toLowerCase().endsWith(kind) : type.startsWith(kind.split('*')[0]!),
    );
  }

  static fileTypeDetection(inputFilename: string): FileClass {
    if (!inputFilename.includes('.')) return 'application';
    return CLASS_BY_EXTENSION.get(inputFilename.split('.').at(-1)!.toLowerCase()) ?? 'application';
  }
}
