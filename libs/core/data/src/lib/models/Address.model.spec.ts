import type { BrevaneDataStore } from '@qov/core/services';
import { AddressModel } from './Address.model';

const address = (attributes: Partial<AddressModel> = {}) =>
  new AddressModel({} as BrevaneDataStore, {
    id: '3',
    attributes: {
      street_address_1: 'Rua <b>',
      number: '10',
      street_address_3: 'Centro',
      city: 'Recife',
      state: 'PE',
      postal_code: '50030230',
      ...attributes,
    },
  });

describe('AddressModel', () => {
  it('prints plain lines, and HTML in which nothing typed is markup', () => {
    const { pretty_address, full_label, ...whole } = {
      ...linesOf(address({ street_address_2: 'Sala 1 & 2' })),
    };
    expect(whole).toEqual({
      label_line_one: 'Rua <b>, 10 - Centro',
      label_line_two: 'Sala 1 & 2',
      label_line_three: 'Recife, PE 50030-230',
    });
    expect(pretty_address).toBe(
      'Rua &lt;b&gt;, 10<br />Centro<br />Sala 1 &amp; 2<br />Recife, PE 50030-230',
    );
    expect(full_label).toBe('Rua &lt;b&gt;, 10 - Centro<br>Sala 1 &amp; 2<br>Recife, PE 50030-230');
  });

  it('leaves out the lines that it has no text for', () => {
    const bare = address({ street_address_2: '', street_address_3: null });
    expect(bare.label_line_one).toBe('Rua <b>, 10 - ');
    expect(bare.label_line_two).toBeNull();
    expect(bare.pretty_address).toBe('Rua &lt;b&gt;, 10<br />Recife, PE 50030-230');
  });

  it.each([
    ['50030-230', 'Recife, PE 50030-230'],
    ['500302309', 'Recife, PE 50030-230'],
    ['5003023', 'Recife, PE 5003023'],
    [undefined, 'Recife, PE '],
  ])('writes the postal code %s as in "%s"', (postal_code, line) => {
    expect(address({ postal_code }).label_line_three).toBe(line);
  });
});

function linesOf({
  label_line_one,
  label_line_two,
  label_line_three,
  pretty_address,
  full_label,
}: AddressModel) {
  return { label_line_one, label_line_two, label_line_three, pretty_address, full_label };
}
