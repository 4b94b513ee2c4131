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

  /** Returns false, and stays at the chunk, if that is the last one and shorter than the others. */
  prepareNextChunk(): boolean {
    if (this.endByte > this.totalSize && this.currentChunk < this.totalChunks) return false;
    this.currentChunk++;
    return true;
  }

  // This app doesn't use the members below.

  /** Steps back by one chunk, so that `prepareNextChunk` returns to the current one. Works at the first chunk too. */
  retrocedeChunk(): void {
    this.currentChunk--;
  }
}
