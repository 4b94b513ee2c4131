import { COUNT_MASK, MEASURE_MASK, MONEY_MASK, POSITION_MASK } from './amounts';
import { ExtraOptions, type FieldOptions } from './ExtraOptions.decorator';

type More = Partial<FieldOptions>;

/** Stored values with the texts that stand for them; in a list each value is its own text. */
type Choices = Readonly<Record<string, string>> | readonly string[];

/**
 * Decorators for fields that have something in common, mostly their section:
 *
 *     const access = inputs({ displayGroup: 'Acesso' });
 *
 *     @access.secret('Senha') @Attribute() password?: string;
 *
 * `UserModel` and `GroupModel` use `ExtraOptions` instead, so that the app's start need not load this file.
 */
export function inputs(shared: Partial<FieldOptions> = {}) {
  const input = (type: FieldOptions['type'], label: string, more?: More) =>
    // Each field needs its own options object, since forms write into it.
    ExtraOptions({ ...shared, type, label, ...more });
  const related = (type: FieldOptions['type'], formType: FieldOptions['formType']) => {
    return (label: string, model: FieldOptions['model'], more?: More) =>
      input(type, label, { formType, model, ...more });
  };

  return {
    /** Any other kind of input. */
    input,
    text: (label: string, more?: More) => input('text', label, more),
    /** A number that may be negative, such as a coordinate, or a code made of digits. */
    number: (label: string, more?: More) => input('text', label, { inputType: 'number', ...more }),
    money: (label: string, more?: More) => input('text', label, { mask: MONEY_MASK, ...more }),
    measure: (label: string, more?: More) => input('text', label, { mask: MEASURE_MASK, ...more }),
    count: (label: string, more?: More) => input('text', label, { mask: COUNT_MASK, ...more }),
    /** A place in an order or a priority, which may be negative. */
    position: (label: string, more?: More) =>
      input('text', label, { inputType: 'number', mask: POSITION_MASK, ...more }),
    /** The user name that goes with a `secret`. Browsers would fill in that of the user who edits the record. */
    login: (label: string, more?: More) => input('text', label, { autocomplete: 'off', ...more }),
    secret: (label: string, more?: More) => input('text', label, { inputType: 'password', ...more }),
    lines: (label: string, more?: More) => input('textArea', label, more),
    code: (label: string, more?: More) => input('codeEditor', label, more),
    date: (label: string, more?: More) => input('datepicker', label, more),
    rule: (label: string, more?: More) => input('jsonLogic', label, more),
    flag: (label: string, more?: More) => input('switch', label, more),
    choice: (label: string, choices: Choices, more?: More) =>
      input('select', label, { options: optionsOf(choices), ...more }),
    /** Picks a record and keeps its id. */
    lookup: related('ngSelect', 'control'),
    /** Picks the record that a link leads to. */
    relationship: related('ngSelect', 'group'),
    /** Picks or uploads a file. */
    image: related('selectImage', 'group'),
    /** A checkbox for each record that the list may contain. */
    ticks: related('relationship_checkbox', 'array'),
    /** Records that are made and changed here, in a table. */
    rows: related('formArray', 'array'),
  };
}

/** Choices as the field option `options` takes them. */
export const optionsOf = (choices: Choices) =>
  Array.isArray(choices)
    ? choices.map((text: string) => ({ id: text, name: text }))
    : Object.entries(choices).map(([id, name]) => ({ id, name }));
