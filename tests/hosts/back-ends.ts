/*
 * Answers a device's HTTP calls and socket connections within the same process. A call goes by its
 * URL to the resource files, to the web server or, failing both, to the maker. The default maker
 * reports deliveries to the very `server` that `connect` opens sessions on; a maker passed in
 * brings its own `deliver`.
 */
import { strFromU8 } from 'fflate';
import { answerWeb } from '#server/connection/web-routes';
import { orderPaid } from '#server/features/payments/index';
import { answerMaker, createMaker } from '#server/maker/maker';
import { GameServer } from '#server/server';
import { settings } from '#settings';
import type { ClientSocket, HttpCall, ServerSocket } from './mini-game';

/**
 * Anchored at the end: `/3001/login` gives `login`, but with a query string behind it nothing
 * matches.
 */
const WEB_ROUTE = /\/(?:web_server|3001)\/(\w+)$/;

/** All that a device reaches over the network: the maker's back end, the game's web server and its game servers. */
export function startBackEnds({
  server = new GameServer({ hasPlatform: true }),
  maker = createMaker({ deliver: ({ cp_trade_sn }) => orderPaid(server, Number(cp_trade_sn)) }),
  /** Of the resource server, by path. */
  resources = {} as Readonly<Record<string, Uint8Array>>,
} = {}) {
  /** To the web server. */
  const posts: { url: string; body: Record<string, unknown> }[] = [];
  return {
    maker,
    server,
    posts,
    request({ url, body = '{}' }: Pick<HttpCall, 'url' | 'body'>): string | Uint8Array {
      if (url.startsWith(settings.resourceUrl)) {
        const file = resources[url.slice(settings.resourceUrl.length)];
        if (!file) throw new Error(`no file ${url}`);
        return url.endsWith('.json') ? strFromU8(file) : file;
      }
      // `posts` gets its own parsed copy of the body, so nothing done to the server's copy alters
      // the record.
      const route = WEB_ROUTE.exec(url)?.[1];
      if (!route) return answerMaker(maker, { url, body });
      posts.push({ url, body: JSON.parse(body) });
      return JSON.stringify(answerWeb(server, route, JSON.parse(body)));
    },
    // `opened` waits for a microtask, so that the caller holds the returned socket before the
    // client hears of it.
    connect(_url: string, client: ClientSocket): ServerSocket {
      const session = server.connect({ send: client.send, close: client.closed });
      queueMicrotask(client.opened);
      return { receive: data => session.receive(data), close: () => session.closed() };
    },
  };
}
