import { genderOf, maritalStatusOf } from './account-facts';

it.each([
  { gender: 'F', marital_status: 'V', texts: ['Feminino', 'Viúva'] },
  { gender: 'M', marital_status: 'C', texts: ['Masculino', 'Casado'] },
  { gender: 'I', marital_status: 'S', texts: [undefined, 'Solteiro (a)'] },
  { gender: 'O', marital_status: 'X', texts: ['Outro', undefined] },
])('tells gender $gender and marital status $marital_status as $texts', ({ texts, ...user }) =>
  expect([genderOf(user), maritalStatusOf(user)]).toEqual(texts),
);
