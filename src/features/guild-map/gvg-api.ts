import { GameRoute } from '#messages/game-route';
import type { ReplyOf, RequestOf, RouteName } from '#messages/routes';
import { gameApi, MsgCode } from '#startup/game-api';
import { store } from '#ui/common/belongings';
import { viewManage } from '#ui/views/view-manage';

declare module '#startup/game-api' {
  interface GameApi {
    gvgApi: GvgApi;
  }
}

type MapRoute = Extract<RouteName, `cross.crossGVGHandler.${string}`>;
type Body<R extends MapRoute> = Omit<RequestOf<R>, '_time' | '_sign'>;

interface Refusal {
  errorCode?: number;
  errorMsg?: string;
}

const NOT_AN_OFFICER = 650;

/** Null when the server refuses, which the player is told, or does not answer. */
async function ask<R extends MapRoute>(
  route: R,
  body: Body<R>,
  {
    isCovered = false,
    tell = ({ errorMsg }: Refusal) => errorMsg,
  }: {
    isCovered?: boolean;
    tell?: (refusal: Refusal) => string | undefined;
  } = {},
): Promise<ReplyOf<R> | null> {
  const result = await gameApi.request<RouteName>(route, body as never, undefined, isCovered);
  if (result.code === MsgCode.OK) return result.data as ReplyOf<R>;
  const reason = result.data && tell(result.data as Refusal);
  if (reason) viewManage.showTips(reason);
  return null;
}

/** What the guilds' map asks the server. Items that an answer gives or takes are stored at once. */
export class GvgApi {
  getGvgInfo(showTip = true) {
    const tell = showTip ? undefined : () => undefined;
    return ask(GameRoute.cross_crossGVGHandler_getInfo, {}, { tell });
  }

  openGvgView() {
    return ask(GameRoute.cross_crossGVGHandler_openView, {});
  }

  closeGvgView() {
    return ask(GameRoute.cross_crossGVGHandler_closeView, {});
  }

  getCityInfo(cityId: number) {
    return ask(GameRoute.cross_crossGVGHandler_getCityInfo, { cityId });
  }

  updateSelf() {
    return ask(GameRoute.cross_crossGVGHandler_updateSelf, {});
  }

  /** `pos` only for a place in a mine. */
  async toCity(route: number[], pos?: number): Promise<boolean> {
    const body = pos === undefined ? { route } : { route, pos };
    return (await ask(GameRoute.cross_crossGVGHandler_toCity, body)) !== null;
  }

  militaryGet(count: number) {
    return ask(GameRoute.cross_crossGVGHandler_militaryGet, { count });
  }

  async militaryGetFinish() {
    const reply = await ask(GameRoute.cross_crossGVGHandler_militaryGetFinish, {});
    if (reply) store(reply.consumeItems);
    return reply;
  }

  getToplist(type: number, startPos: number, endPos: number) {
    return ask(GameRoute.cross_crossGVGHandler_getToplist, { type, startPos, endPos });
  }

  getRecord(type: number, startPos: number, endPos: number) {
    const body = { type, startPos, endPos };
    return ask(GameRoute.cross_crossGVGHandler_getRecord, body, { isCovered: true });
  }

  /** `isCancel` 1 takes the mark away. */
  setGuildTarget(cityId: number, isCancel: number) {
    return ask(GameRoute.cross_crossGVGHandler_setGuildTarget, { cityId, isCancel }, { isCovered: true });
  }

  giveupCity(cityId: number) {
    return ask(GameRoute.cross_crossGVGHandler_giveupCity, { cityId });
  }

  getMineInfo(cityId: number) {
    return ask(GameRoute.cross_crossGVGHandler_getMineInfo, { cityId });
  }

  getCityHurtRank(cityId: number) {
    return ask(GameRoute.cross_crossGVGHandler_getCityHurtRank, { cityId });
  }

  getHurtRankAll(cityId: number, type: number) {
    return ask(GameRoute.cross_crossGVGHandler_getHurtRankAll, { cityId, type });
  }

  getServerList() {
    return ask(GameRoute.cross_crossGVGHandler_getServerList, {});
  }

  getGuildList() {
    return ask(GameRoute.cross_crossGVGHandler_getGuildList, {});
  }

  friendApply(id: number) {
    return ask(GameRoute.cross_crossGVGHandler_friendApply, { id });
  }

  friendCancel(id: number) {
    return ask(GameRoute.cross_crossGVGHandler_friendCancel, { id });
  }

  friendReject(id: number) {
    return ask(GameRoute.cross_crossGVGHandler_friendReject, { id });
  }

  technologyUp(id: number) {
    return ask(GameRoute.cross_crossGVGHandler_technologyUp, { id });
  }

  tacticsUse(id: number, cityId: number) {
    const tell = ({ errorCode, errorMsg }: Refusal) =>
      errorCode === NOT_AN_OFFICER ? '只有会长和副会长可以操作!' : errorMsg;
    return ask(GameRoute.cross_crossGVGHandler_tacticsUse, { id, cityId }, { tell });
  }

  tacticsRecords() {
    return ask(GameRoute.cross_crossGVGHandler_tacticsRecords, {});
  }

  async getGongxun() {
    const reply = await ask(GameRoute.cross_crossGVGHandler_getGongxun, {});
    if (reply) store(reply.rewards);
    return reply;
  }
}
