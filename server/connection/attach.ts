import type { IncomingMessage, ServerResponse } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { GameServer } from '../server';
import { file } from '../storage';
import { pageAt } from './pages';
import { answerWeb } from './web-routes';

const GAME_PATH = /^\/game_server\//;
const LARGEST = 2 ** 20;
/** Bytes that may wait for a client. One that never reads would else fill the memory. */
const BACKLOG = 4 * LARGEST;

/** What an HTTP server hands over. */
export interface Attachment {
  upgrade(request: IncomingMessage, socket: Duplex, head: Buffer): void;
  /** The address is what follows the web server's own path. */
  answer(request: IncomingMessage, response: ServerResponse): void;
  close(): void;
}

/** The game's servers as a part of an HTTP server on this machine. `at` sets their clock, see `ServerOptions`. */
export function startAttached(path: string, at?: string): Attachment {
  const game = new GameServer({ seed: Date.now(), storage: file(path), at });
  const sockets = new WebSocketServer({ noServer: true, maxPayload: LARGEST });
  sockets.on('connection', client => {
    const send = (data: Uint8Array) =>
      client.bufferedAmount > BACKLOG ? client.terminate() : client.send(data);
    const session = game.connect({ send, close: () => client.close() });
    client.on('message', data => session.receive(new Uint8Array(data as Buffer)));
    client.on('close', () => session.closed());
    client.on('error', () => client.terminate());
  });

  return {
    upgrade(request, socket, head) {
      if (!GAME_PATH.test(request.url ?? '')) return;
      if (isLocal(request))
        sockets.handleUpgrade(request, socket, head, client => sockets.emit('connection', client));
      else socket.destroy();
    },
    answer(request, response) {
      const page = pageAt(request.url ?? '');
      if (page) response.setHeader('Content-Type', 'text/html; charset=utf-8').end(page);
      else if (isLocal(request)) void answerPost(game, request, response);
      else response.writeHead(403).end();
    },
    close: () => game.close(),
  };
}

/** From this machine, and not sent by a page from elsewhere that is open on it. */
function isLocal({ socket, headers }: IncomingMessage): boolean {
  if (!/^(?:::ffff:)?127\.|^::1$/.test(socket.remoteAddress ?? '')) return false;
  const { origin } = headers;
  return !origin || /^https?:\/\/(?:localhost|127\.[\d.]+|\[::1\])(?::\d+)?$/.test(origin);
}

async function answerPost(
  game: GameServer,
  request: IncomingMessage,
  response: ServerResponse,
): Promise<void> {
  try {
    const reply = answerWeb(game, (request.url ?? '').slice(1), await readRecord(request));
    response.setHeader('Content-Type', 'application/json');
    response.end(JSON.stringify(reply));
  } catch (error) {
    console.warn(`${request.url} refused:`, error);
    response.writeHead(400).end();
  }
}

async function readRecord(request: IncomingMessage): Promise<Record<string, unknown>> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length;
    if (size > LARGEST) throw new Error('too large');
    chunks.push(chunk);
  }
  const body = JSON.parse(Buffer.concat(chunks).toString('utf8'));
  if (typeof body !== 'object' || body === null) throw new Error('no record');
  return body;
}
