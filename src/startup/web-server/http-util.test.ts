/*
 * Drives HttpUtil against a faked network and checks the reply that reaches the callback, the body
 * that goes out and the addresses built from a domain. startClient puts a host in place whose
 * request resolves to a chosen answer, then builds a client that posts through it. The address
 * cases send nothing: they change the shared SERVER_DOMAIN for a moment and then put the usual
 * value back.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { Answer } from '#host/answer';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import type { HttpReply, HttpRequest } from '#host/host';
import { genSignParams } from '../c-util';
import { pe_sdkStatus } from '../platform/definitions';
import { __Route, HttpUtil } from './http-util';
import { gameSocketUrl, SERVER_DOMAIN } from './servers';

beforeEach(() => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
});

afterEach(() => vi.restoreAllMocks());

/**
 * An empty token stands for a player without a login: userData is there either way, so the refusal
 * comes from hasToken alone.
 */
function startClient(answer: Answer<HttpReply<string>>, token = 'secret') {
  const host = browserHost();
  const request = vi.fn(async (_: HttpRequest) => answer);
  useHost({ ...host, network: { ...host.network, request } });
  const sdk = { status: pe_sdkStatus.test };
  const client = new HttpUtil({ sdk, userData: { id: 12, token }, hasToken: () => token !== '' });
  const post = async (route: __Route) => {
    const callback = vi.fn();
    client.request(route, { a: 'b' }, callback);
    // The client's request returns nothing and the reply follows an awaited answer, so the
    // callback is polled for. Without a login it has already run by now.
    await vi.waitFor(() => expect(callback).toHaveBeenCalled());
    // Keeps the replies of all calls so far, so comparing with a list of one also notices a second
    // call.
    return callback.mock.calls.map(([reply]) => reply);
  };
  return { request, post, sent: () => JSON.parse(request.mock.calls[0]![0].body!) };
}

const replied = (body: string, status = 200) => ({ ok: true, value: { status, body } }) as const;

// The status of HTTP plays no part where the body is a reply: 500 around code 501 gives 501. An
// empty body counts as a lost connection, 404, while HTML or null gives 500.
test.each([
  { answer: replied('{"code":200,"msg":"","data":1}'), reply: { code: 200, msg: '', data: 1 } },
  { answer: replied('{"code":501,"msg":"no"}', 500), reply: { code: 501, msg: 'no' } },
  { answer: { ok: false, error: { timedOut: true } } as const, reply: { code: 404, msg: '链接超时' } },
  { answer: { ok: false, error: {} } as const, reply: { code: 404, msg: '链接错误' } },
  { answer: replied('', 502), reply: { code: 404, msg: '链接错误' } },
  { answer: replied('<html>'), reply: { code: 500, msg: '服务器返回错误' } },
  { answer: replied('null'), reply: { code: 500, msg: '服务器返回错误' } },
])('$answer is one reply: $reply', async ({ answer, reply }) => {
  expect(await startClient(answer).post(__Route.login)).toEqual([reply]);
});

describe('what is sent', () => {
  const ok = replied('{"code":200,"msg":""}');

  test('a login has only the time added', async () => {
    const { post, sent, request } = startClient(ok);
    await post(__Route.login);
    expect(sent()).toEqual({ a: 'b', time: expect.any(Number) });
    expect(request.mock.calls[0]![0]).toMatchObject({ url: 'https://test.example.com/web_server/login' });
  });

  test('all else is signed, with every field', async () => {
    const { post, sent } = startClient(ok);
    await post(__Route.serverList);
    // The sign covers the other fields but not itself, so it is split off before the rest is
    // signed again.
    const { sign, ...body } = sent();
    expect(body).toEqual({ a: 'b', time: expect.any(Number), version: 1621, id: 12 });
    expect(sign).toBe(genSignParams('secret', body));
  });

  test('nothing without a login', async () => {
    const { post, request } = startClient(ok, '');
    expect(await post(__Route.check)).toEqual([{ code: 401, msg: '还未登陆' }]);
    expect(request).not.toHaveBeenCalled();
  });
});

test.each([
  { status: 'corvane', domain: 'a.com', web: 'https://a.com/web_server/', game: 'wss://a.com' },
  { status: 'pro', domain: 'a.com', web: 'http://a.com/web_server/', game: 'ws://a.com' },
  { status: 'dev', domain: '10.0.0.1:', web: 'http://10.0.0.1:3001/', game: 'ws://10.0.0.1:' },
  {
    status: 'dev',
    domain: 'localhost:5173/',
    web: 'http://localhost:5173/3001/',
    game: 'ws://localhost:5173/game_server/',
  },
] as const)('servers of $status at $domain', ({ status, domain, web, game }) => {
  const usual = SERVER_DOMAIN[status];
  // The constructor fixes url, so the domain must be in place before the client is built.
  SERVER_DOMAIN[status] = domain;
  expect(new HttpUtil({ sdk: { status }, hasToken: () => false }).url).toBe(web);
  expect(gameSocketUrl(status)).toBe(game);
  SERVER_DOMAIN[status] = usual;
});
