import { guarded } from '#engine/errors';
import type { HostError } from '#host/answer';
import { host } from '#host/current';
import { genSignParams } from '../c-util';
import { localTime } from '../clock';
import type { pe_sdkStatus } from '../platform/definitions';
import { HttpCode } from './enums';
import { webServerUrl } from './servers';

export const __Route = {
  login: 'login',
  check: 'check',
  serverList: 'list',
  loginNotice: 'loginNotice',
} as const;
export type __Route = (typeof __Route)[keyof typeof __Route];

/** A reply of the web server, or in the same form why there is none. */
export interface WebReply<Data = unknown> {
  /** A member of `HttpCode`. */
  code: number;
  msg: string;
  data?: Data;
}

export type WebCallback<Data = unknown> = (reply: WebReply<Data>) => void;

/** On whose behalf the client speaks. */
export interface WebUser {
  readonly sdk: { readonly status: pe_sdkStatus };
  readonly userData?: { readonly id: number; readonly token: string };
  hasToken(): boolean;
}

/** Milliseconds. */
const TIMEOUT = 5000;

/** Speaks to the game's web server, each request ending in exactly one reply. */
export class HttpUtil {
  readonly url: string;

  constructor(readonly api: WebUser) {
    this.url = webServerUrl(api.sdk.status);
  }

  /** Of the protocol, not of the game. */
  getGameVersion(): number {
    return 1621;
  }

  request<Data = unknown>(route: __Route, body: object, callback: WebCallback<Data>): void {
    const address = this.url + route;
    const stamped = { ...body, time: Math.floor(localTime()) };
    if (route === __Route.login) {
      this.postMsg(address, stamped, callback);
      return;
    }
    const { userData } = this.api;
    if (!userData || !this.api.hasToken()) {
      callback({ code: HttpCode.Not_Authority, msg: '还未登陆' });
      return;
    }
    const fields = {
      ...stamped,
      ...(route === __Route.serverList && { version: this.getGameVersion() }),
      id: userData.id,
    };
    this.postMsg(address, { ...fields, sign: genSignParams(userData.token, fields) }, callback);
  }

  async postMsg<Data>(address: string, body: object, callback: WebCallback<Data>): Promise<void> {
    const answer = await host.network.request({
      method: 'POST',
      url: address,
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify(body),
      timeout: TIMEOUT,
    });
    const reply = answer.ok ? parseReply(answer.value.body) : lost(answer.error);
    guarded(`reply of ${address}`, callback, reply as WebReply<Data>);
  }
}

/** The record's own code tells how it went, whatever the status of HTTP. */
function parseReply(text: string): WebReply {
  if (text === '') return lost();
  try {
    const record = JSON.parse(text);
    if (typeof record?.code === 'number') return record;
  } catch {
    // As good as any other text that is no reply.
  }
  return { code: HttpCode.ERROR, msg: '服务器返回错误' };
}

function lost(error?: HostError): WebReply {
  return { code: HttpCode.Not_Found, msg: error?.timedOut ? '链接超时' : '链接错误' };
}
