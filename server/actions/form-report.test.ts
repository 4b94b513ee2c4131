/*
 * Sends two answers to one form, then reads the report back over HTTP as raw XML cells, so the
 * expected texts are the escaped ones. The period checks at the end count rows of those same
 * answers, header included.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { Visitor } from '../client.testing.ts';

const DAY = 24 * 60 * 60 * 1000;

test('the report of a form holds its answers as plain text, the last day whole, and is for staff', async () => {
  const visitor = new Visitor();
  // As they were sent when the form had other fields.
  const send = (data: object) =>
    visitor.post('/test/records/FormSubmitted', { form: '1', data, created: new Date().toISOString() });
  await send({ name: '=1+1', mensagem: '<b>&\u0001\n"Oi"', antigo: true });
  await send({
    name: 'Ana',
    mensagem: 'a'.repeat(40_000),
    fotos: '<a href="http://x/1.png">1.png</a><br><a href="http://x/2.png">2</a><br>',
  });

  const path = 'cms/form/1/report/';
  assert.equal((await visitor.get(path)).status, 401);
  assert.equal((await (await visitor.as('ana')).get(path)).status, 403);
  const rita = await visitor.as('rita');
  const read = async (query = '') => {
    const answer = await rita.fetch('GET', `/api/${path}${query}`);
    assert.equal(answer.headers.get('Content-Type'), 'application/vnd.ms-excel');
    // The piece before the first row is workbook markup. Cell texts hold no raw "<", since it is
    // escaped, so the pattern below can stop there.
    const rows = (await answer.text()).split('<Row>').slice(1);
    return rows.map((row) =>
      [...row.matchAll(/<Cell><Data ss:Type="String">([^<]*)</g)].map(([, text]) => text),
    );
  };

  const [head, first, second] = await read();
  assert.deepEqual(head, [
    'Enviado em',
    'Nome',
    'E-mail',
    'Assunto',
    'Número do pedido',
    'Mensagem',
    'Adicionar fotos (até 3)',
    'antigo',
  ]);
  // The sending time varies, so it is skipped. The control character is dropped, while the line
  // break survives as a reference.
  assert.deepEqual(first!.slice(1), ['=1+1', '', '', '', '&#60;b&#62;&#38;&#10;&#34;Oi&#34;', '', 'Sim']);
  // The cut comes before escaping, which could lengthen a text; "a" needs none.
  assert.equal(second![5]!.length, 32_767);
  assert.equal(second![6], 'http://x/1.png&#10;http://x/2.png');

  const period = (start: number, end: number) =>
    `?start_date=${new Date(start).toISOString()}&end_date=${new Date(end).toISOString()}`;
  const now = Date.now();
  // The end gains a whole day: half a day ago becomes half a day ahead, which includes both
  // answers.
  assert.equal((await read(period(now - 2 * DAY, now - DAY / 2))).length, 3);
  // Here the end becomes one day ago, leaving only the header.
  assert.equal((await read(period(now - 3 * DAY, now - 2 * DAY))).length, 1);
  assert.equal((await rita.get(`${path}?start_date=ontem`)).status, 400);
});
