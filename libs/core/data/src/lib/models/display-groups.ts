import type { FieldOptions, JsonLogicRule } from '@qov/core/decorator';

/** A section of a form; its fields are those that name it as their `displayGroup`. */
export interface DisplayGroup {
  name: string;
  title: string | null;
  conditional?: JsonLogicRule | null;
  card_wrapper?: boolean;
  sidebar?: boolean;
  fields?: FieldOptions[];
}

export interface DisplayColumn {
  wrapper_class: string;
  groups: DisplayGroup[];
  conditional?: JsonLogicRule | null;
  sort?: number;
}

export function defaultDisplayGroups(): DisplayColumn[] {
  return [
    {
      wrapper_class: 'col-12',
      conditional: null,
      sort: 0,
      groups: [{ name: 'default', title: null, sidebar: false }],
    },
  ];
}

/** Sections one below the other, each with one group. A text stands for a group with that name and title. */
export const sectionsOf = (...groups: (string | DisplayGroup)[]): DisplayColumn[] =>
  groups.map((group) => ({
    wrapper_class: 'col-12',
    groups: [typeof group === 'string' ? { name: group, title: group } : { ...group }],
  }));
