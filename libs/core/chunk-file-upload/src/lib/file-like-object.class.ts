/** The data of a file that the filters of a queue can check. */
export class FileLikeObject {
  readonly name: string;
  readonly size?: number;
  readonly type: string;

  /** Of a file input only the path (`value`) is read: the name is its last part, and the size stays unknown. */
  constructor(source: File | HTMLInputElement) {
    if (source instanceof File) {
      this.name = source.name;
      this.size = source.size;
      this.type = source.type;
    } else {
      this.name = source.value.split(/[/\\]/).at(-1)!;
      this.type = `like/${source.value.split('.').at(-1)!.toLowerCase()}`;
    }
  }
}
