import { absoluteAddress, AbstractModel, Attribute, date } from '@qov/core/data';

/** A stored file; of an image, with the addresses of its smaller versions. */
export class MediaModel extends AbstractModel {
  static override readonly type: string = 'Media';
  static override readonly endpoint: string = 'media';

  @Attribute() override id!: string;
  /** The alternative text of an image, for screen readers. */
  @Attribute() alt?: string | null;
  /** The file as the server names it. */
  @Attribute() file?: string | null;
  @Attribute() file_url?: string | null;
  @Attribute() content_type?: string | null;
  @Attribute() extension?: string | null;
  @Attribute() bytes?: number | null;
  @Attribute() current_chunk?: number | null;
  @Attribute() total_chunks?: number | null;
  /** Whether the file is private: only users with the right to see it can load it. */
  @Attribute() is_secure?: boolean;
  @Attribute() image_link_lg?: string | null;
  @Attribute() image_link_md?: string | null;
  @Attribute() image_link_sm?: string | null;
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  get absoluteUrl(): string {
    return this.file_url ? absoluteAddress(this.file_url) : '';
  }

  get fileName(): string {
    return this.file_url?.split('/').pop() ?? '';
  }

  // This app doesn't use the members below.

  get smallestImageUrl(): string | undefined {
    const address = this.image_link_sm || this.image_link_md || this.image_link_lg || this.file_url;
    return address ? absoluteAddress(address) : undefined;
  }
}
