import { type RouteName, routeNames } from './routes';

type Member<R extends string> = R extends `${infer S}.${infer H}.${infer M}` ? `${S}_${H}_${M}` : never;

/** Members whose route has no message: a request on one fails in the encoder, and nothing is sent. */
const withoutMessage = {
  connector_equipHandler_setBoxParam: 'connector.equipHandler.setBoxParam',
  connector_loginHandler_quickLogin: 'connector.loginHandler.quickLogin',
  connector_testHandler_setCoin: 'connector.testHandler.setCoin',
  connector_handbookHandler_onHandBookRecord: 'connector.handbookHandler.onHandBookRecord',
  area_areaHandler_getData: 'area.areaHandler.getData',
  area_areaHandler_setData: 'area.areaHandler.setData',
  area_areaHandler_shareSend: 'area.areaHandler.shareSend',
  area_occupationPvPHandler_interfaceTest: 'area.occupationPvPHandler.interfaceTest',
  area_teamHandler_clearApply: 'area.teamHandler.clearApply',
  gate_gateHandler_check: 'gate.gateHandler.check',
} as const;

/** Members that are not spelled like the route they stand for. */
const misspelt = {
  area_friendHandler_getCoi: 'area.friendHandler.getCoin',
  connector_companionHandler_onCompanionInfo: 'connector.companionNewHandler.onCompanionInfo',
  connector_companionHandler_onCompanionReset: 'connector.companionNewHandler.onCompanionReset',
  connector_companionHandler_onUnlockList: 'connector.companionNewHandler.onUnlockList',
  cross_crossteamHandler_teamChallengeRecruit: 'cross.crossTeamHandler.teamChallengeRecruit',
} as const;

export type UnsentRoute = (typeof withoutMessage)[keyof typeof withoutMessage];

type GameRoute = { readonly [R in RouteName as Member<R>]: R } & typeof withoutMessage & typeof misspelt;

/** Each route under its server, handler and method joined by underscores. */
export const GameRoute = {
  ...withoutMessage,
  ...misspelt,
  ...Object.fromEntries(routeNames().map(route => [route.replaceAll('.', '_'), route])),
} as unknown as GameRoute;
