/*
 * Sends the requests of the guilds' map and turns each outcome into the reply's data or null, so
 * callers test for null instead of reading codes. All methods of the class go through `ask`;
 * `askAloud` builds the plain ones from a route and the names of its body fields. The others are
 * written out because they change what a refusal says, pass `isCovered`, or work on the reply
 * before handing it on.
 */
import { GameRoute } from '#messages/game-route';
import type { ReplyOf, RouteName } from '#messages/routes';
import { type Body, bodyOf, gameApi, MsgCode, type ValuesOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';

/**
 * Makes `gameApi.gvgApi` known to the type checker only; the instance has to be registered
 * separately under the same name.
 */
declare module '#startup/game-api' {
  interface GameApi {
    gvgApi: GvgApi;
  }
}

/**
 * Keeps routes of other handlers from being passed to `ask`.
 */
type MapRoute = Extract<RouteName, `cross.crossGVGHandler.${string}`>;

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
  // The request is typed for any route, so body and reply are cast here; that they belong together
  // is checked by the signature of `ask`.
  const result = await gameApi.request<RouteName>(route, body as never, undefined, isCovered);
  if (result.code === MsgCode.OK) return result.data as ReplyOf<R>;
  // Nothing is shown when the refusal carries no data or `tell` gives no text.
  const reason = result.data && tell(result.data as Refusal);
  if (reason) viewManage.showTips(reason);
  return null;
}

/** As `askFor`, but the player is told why the server refuses. */
const askAloud =
  <R extends MapRoute, Names extends (keyof Body<R>)[]>(route: R, ...names: Names) =>
  (...values: ValuesOf<R, Names>): Promise<ReplyOf<R> | null> =>
    ask(route, bodyOf<R>(names, values));

/** What the guilds' map asks the server. Items that an answer gives or takes are stored at once. */
export class GvgApi {
  getGvgInfo(showTip = true) {
    // Undefined leaves the default `tell` of `ask` in force; the function that returns undefined
    // silences the refusal. The result is null either way.
    const tell = showTip ? undefined : () => undefined;
    return ask(GameRoute.cross_crossGVGHandler_getInfo, {}, { tell });
  }

  openGvgView = askAloud(GameRoute.cross_crossGVGHandler_openView);
  closeGvgView = askAloud(GameRoute.cross_crossGVGHandler_closeView);
  getCityInfo = askAloud(GameRoute.cross_crossGVGHandler_getCityInfo, 'cityId');
  updateSelf = askAloud(GameRoute.cross_crossGVGHandler_updateSelf);

  /** `pos` only for a place in a mine. */
  async toCity(route: number[], pos?: number): Promise<boolean> {
    // `pos` is left out of the body when not given, while a `pos` of 0 is still sent.
    const body = pos === undefined ? { route } : { route, pos };
    return (await ask(GameRoute.cross_crossGVGHandler_toCity, body)) !== null;
  }

  militaryGet = askAloud(GameRoute.cross_crossGVGHandler_militaryGet, 'count');

  async militaryGetFinish() {
    const reply = await ask(GameRoute.cross_crossGVGHandler_militaryGetFinish, {});
    // Not awaited: the caller may get the reply before the bag has finished with the items.
    if (reply) void playerData.bag.resultData(reply.consumeItems);
    return reply;
  }

  /**
   * Values are matched to the names by position, so the order of the names here is the order of
   * the arguments.
   */
  getToplist = askAloud(GameRoute.cross_crossGVGHandler_getToplist, 'type', 'startPos', 'endPos');

  getRecord(type: number, startPos: number, endPos: number) {
    const body = { type, startPos, endPos };
    return ask(GameRoute.cross_crossGVGHandler_getRecord, body, { isCovered: true });
  }

  /** `isCancel` 1 takes the mark away. */
  setGuildTarget(cityId: number, isCancel: number) {
    return ask(GameRoute.cross_crossGVGHandler_setGuildTarget, { cityId, isCancel }, { isCovered: true });
  }

  giveupCity = askAloud(GameRoute.cross_crossGVGHandler_giveupCity, 'cityId');
  getMineInfo = askAloud(GameRoute.cross_crossGVGHandler_getMineInfo, 'cityId');
  getCityHurtRank = askAloud(GameRoute.cross_crossGVGHandler_getCityHurtRank, 'cityId');
  getHurtRankAll = askAloud(GameRoute.cross_crossGVGHandler_getHurtRankAll, 'cityId', 'type');
  getServerList = askAloud(GameRoute.cross_crossGVGHandler_getServerList);
  getGuildList = askAloud(GameRoute.cross_crossGVGHandler_getGuildList);
  friendApply = askAloud(GameRoute.cross_crossGVGHandler_friendApply, 'id');
  friendCancel = askAloud(GameRoute.cross_crossGVGHandler_friendCancel, 'id');
  friendReject = askAloud(GameRoute.cross_crossGVGHandler_friendReject, 'id');
  technologyUp = askAloud(GameRoute.cross_crossGVGHandler_technologyUp, 'id');

  tacticsUse(id: number, cityId: number) {
    // Only code 650 gets its own text; other refusals keep the server's message.
    const tell = ({ errorCode, errorMsg }: Refusal) =>
      errorCode === NOT_AN_OFFICER ? '只有会长和副会长可以操作!' : errorMsg;
    return ask(GameRoute.cross_crossGVGHandler_tacticsUse, { id, cityId }, { tell });
  }

  tacticsRecords = askAloud(GameRoute.cross_crossGVGHandler_tacticsRecords);

  async getGongxun() {
    const reply = await ask(GameRoute.cross_crossGVGHandler_getGongxun, {});
    if (reply) void playerData.bag.resultData(reply.rewards);
    return reply;
  }
}
