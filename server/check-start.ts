/**
 * Ends the start with one line if the shop can't open. `npm start` runs this before it builds the app, and the server
 * once more.
 */
import { once } from 'node:events';
import { createServer } from 'node:net';
import { PORT, shopAddress } from './shop-address.ts';

function stop(reason: string): never {
  console.error(reason);
  process.exit(1);
}

if (!Number.isInteger(PORT) || PORT < 1 || PORT > 65_535)
  stop(`PORT="${process.env.PORT}" não é uma porta. Use um número de 1 a 65535, como PORT=4200.`);
if (!/^https?:\/\//i.test(shopAddress()) || !URL.canParse(shopAddress()))
  stop(`PUBLIC_URL="${shopAddress()}" não é um endereço completo. Escreva-o assim: https://loja.example`);

const server = createServer().listen(PORT);
try {
  await once(server, 'listening');
} catch (error) {
  const { code } = error as NodeJS.ErrnoException;
  const reason =
    code === 'EADDRINUSE'
      ? `já está em uso. Feche o outro programa ou escolha outra porta, como PORT=${PORT + 1}.`
      : `não pode ser usada (${code}). Escolha outra porta, como PORT=4200.`;
  stop(`A porta ${PORT} ${reason}`);
}
server.close();
await once(server, 'close');
