/*
 * Sends requests to the form endpoints and checks who may read or send what. A plain Visitor acts
 * without an account, and as() gives one that is signed in. Answers are posted as FormSubmitted
 * documents linked to form 1, so they pass both the action and the saving rule in forms.ts.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { document, Visitor } from '../client.testing.ts';

const answer = (data: unknown) => document('FormSubmitted', { data }, { form: ['Form', '1'] });

test('a visitor reads a form in the order of its fields, without what is for staff', async () => {
  const visitor = new Visitor();
  // A negative position puts field 5 first only if the fields are really sorted by position.
  await visitor.patch('/test/records/FormField/5', { position: -1 });
  const path = 'cms/form/1/?include=fields,actions';
  const { data, included } = (await visitor.get(path)).body;
  const first = data.relationships.fields.data[0];
  assert.equal(first.id, '5');
  assert.equal(included[0].relationships.form.data.id, '1');
  assert.ok(!JSON.stringify(included).includes('atendimento@'));
  const staff = await visitor.as('carlos');
  assert.match(JSON.stringify((await staff.get(path)).body.included), /atendimento@/);
  assert.equal((await visitor.get('cms/form/')).status, 401);
});

test('anybody may send an answer, and only staff reads it', async () => {
  const visitor = new Visitor();
  const sent = await visitor.post('cms/form-submit/', answer({ name: 'Lia' }));
  assert.equal(sent.status, 201);
  const address = `cms/form-submit/${sent.body.data.id}/`;
  assert.equal((await visitor.get(address)).status, 401);
  assert.equal((await (await visitor.as('ana')).get(address)).status, 403);
  const read = await (await visitor.as('carlos')).get(address);
  assert.deepEqual(read.body.data.attributes.data, { name: 'Lia' });

  // A bare string is not an object, so the saving rule refuses it, as it does the answer without a
  // form.
  assert.equal((await visitor.post('cms/form-submit/', answer('Lia'))).status, 400);
  const homeless = document('FormSubmitted', { data: {} });
  assert.equal((await visitor.post('cms/form-submit/', homeless)).status, 400);
  // The action looks the form up before it saves, so a late answer gets the message for visitors.
  await visitor.delete('/test/records/Form/1');
  const late = await visitor.post('cms/form-submit/', answer({ name: 'Lia' }));
  assert.match(late.body.errors[0].detail, /formulário foi encerrado/);
});
