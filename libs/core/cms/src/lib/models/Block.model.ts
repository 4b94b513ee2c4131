/*
 * Maps a content block to the `cms/block` endpoint and declares, on the same properties, the
 * inputs with which staff edit it. `block_class` has no input here: the header, layout and footer
 * subclasses redeclare it with a hidden one of a fixed value.
 */
import { AbstractModel, Attribute, date, QOVValidators } from '@qov/core/data';
import { inputs } from '@qov/core/decorator';

/**
 * Shared by the inputs below; `content` gives its own `wrapper_class` to take the full width.
 */
const block = inputs({ wrapper_class: 'col-6', required: true });

/** A piece of written content that pages share, such as their footer. */
export class BlockModel extends AbstractModel {
  static override readonly type: string = 'Block';
  static override readonly endpoint: string = 'cms/block';

  @Attribute() override id!: string;

  @block.text('Block Title', { placeholder: 'Enter the Block Title' }) @Attribute() title!: string;

  @block.text('Block Code', { placeholder: 'Enter the Block Code', validators: [QOVValidators.slug] })
  @Attribute()
  slug!: string;

  @block.code('Block Content', { wrapper_class: 'col-12' }) @Attribute() content?: string | null;

  /** Where the block stands on a page. */
  @Attribute() block_class?: 'header' | 'layout' | 'footer';
  @Attribute(date) created?: Date;
  @Attribute(date) updated?: Date;

  getContent(): string | null | undefined {
    return this.content;
  }

  override toString(): string {
    return this.textFrom(this.title, `(#${this.id})`);
  }
}
