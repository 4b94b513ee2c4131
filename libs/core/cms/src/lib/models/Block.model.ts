import { AbstractModel, Attribute, date, QOVValidators } from '@qov/core/data';
import { ExtraOptions } from '@qov/core/decorator';

/** A piece of written content that pages share, such as their footer. */
export class BlockModel extends AbstractModel {
  static override readonly type: string = 'Block';
  static override readonly endpoint: string = 'cms/block';

  @Attribute() override id!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Block Title',
    placeholder: 'Enter the Block Title',
    wrapper_class: 'col-6',
    required: true,
  })
  @Attribute()
  title!: string;

  @ExtraOptions({
    type: 'text',
    label: 'Block Code',
    placeholder: 'Enter the Block Code',
    wrapper_class: 'col-6',
    required: true,
    validators: [QOVValidators.slug],
  })
  @Attribute()
  slug!: string;

  @ExtraOptions({
    type: 'codeEditor',
    label: 'Block Content',
    wrapper_class: 'col-12',
    required: true,
  })
  @Attribute()
  content?: string | null;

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
