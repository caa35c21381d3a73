import { HttpCode } from '#startup/web-server/enums';
import type { WebReply } from '#startup/web-server/http-util';
import { CONNECT_PORT, RECOMMENDED } from '../areas';
import { contextOf } from '../context';
import type { GameServer } from '../server';
import { isSigned } from './signature';

/** Oldest first, as the client expects them. */
const notices = [
  {
    notice_id: 1,
    title: '欢迎来到冒险世界',
    content: '亲爱的冒险者：<br/>打开宝箱，收集装备，和伙伴们一起踏上旅途吧！',
  },
];

/** Login, login check, server list and login notices. */
export function answerWeb(server: GameServer, route: string, body: Record<string, unknown>): WebReply {
  if (route === 'login') {
    const { list } = server.accounts;
    const before = list.length;
    const reply = login(server, String(body.param1 ?? ''), String(body.param2 ?? ''));
    if (list.length > before) thankInviter(server, body.options);
    return reply;
  }
  const account = server.accounts.find(Number(body.id));
  if (!account?.token || !isSigned(body, 'sign', account.token)) {
    return { code: HttpCode.Not_Authority, msg: '还未登陆' };
  }
  if (route === 'check') return { code: HttpCode.OK, msg: '', data: identity(account) };
  if (route === 'list') return { code: HttpCode.OK, msg: '', data: serverList(server, account.id) };
  if (route === 'loginNotice') return { code: HttpCode.OK, msg: '', data: notices };
  return { code: HttpCode.Not_Found, msg: route };
}

/** Mini-game hosts vouch for their players: the host's login code stands for the name, and there is no password. */
function login(server: GameServer, name: string, password: string): WebReply {
  const account = name ? server.accounts.signIn(name, password) : undefined;
  if (!account) return { code: HttpCode.ACCOUNT, msg: '账号或密码错误' };
  server.saveSoon();
  return { code: HttpCode.OK, msg: '', data: identity(account) };
}

/** Mini-game hosts tell with which card of whom a player has come. */
function thankInviter(server: GameServer, options: unknown): void {
  let inviter = 0;
  try {
    inviter = Number(JSON.parse(String(options)).query.inviter_code);
  } catch {
    // He has come by himself.
  }
  const player = server.players.find(inviter);
  if (player) for (const { invited } of server.features) invited?.(player, contextOf(player));
}

function identity({ id, token }: { id: number; token: string }) {
  return { id, token, verData: '', prefix: '', access_token: token, expires: 0, user_id: String(id) };
}

function serverList(server: GameServer, userId: number) {
  const roles = server.players.ofUser(userId).map(({ serverId, info, loginTime }) => ({
    serverId,
    lv: info.level,
    time: loginTime,
  }));
  // Who has played before goes on there.
  const last = roles.toSorted((a, b) => b.time - a.time)[0];
  const recommend = last?.serverId ?? RECOMMENDED;
  return { areas: server.areas, roles, recommend, connPort: CONNECT_PORT, verData: '' };
}
