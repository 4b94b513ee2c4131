/** Walks through a file in steps of equal size; only the last chunk may be shorter. */
export class FileChunk {
  readonly byteStepSize: number;
  readonly totalSize: number;
  readonly totalChunks: number;
  currentChunk = 0;

  constructor(
    readonly rawFile: File,
    { byteStepSize = 3 * 1024 * 1024 } = {},
  ) {
    this.byteStepSize = byteStepSize;
    this.totalSize = rawFile.size;
    this.totalChunks = Math.ceil(this.totalSize / byteStepSize);
  }

  get startByte(): number {
    return this.currentChunk * this.byteStepSize;
  }

  get endByte(): number {
    return this.startByte + this.byteStepSize;
  }

  getCurrentRawFileChunk(): Blob {
    return this.rawFile.slice(this.startByte, this.endByte);
  }

  /** Answers no, and stays, on a last chunk that the file does not fill. */
  prepareNextChunk(): boolean {
    if (this.endByte > this.totalSize && this.currentChunk < this.totalChunks) return false;
    this.currentChunk++;
    return true;
  }

  /** Steps before the chunk that has to go out again, also before the first one. */
  retrocedeChunk(): void {
    this.currentChunk--;
  }
}
