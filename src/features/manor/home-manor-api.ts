import { GameRoute } from '#messages/game-route';
import { type Body, type Callback, gameApi } from '#startup/game-api';

declare module '#startup/game-api' {
  interface GameApi {
    homeManorApi: HomeManorApi;
  }
}

const {
  area_homeManorHandler_onManorInfo: INFO,
  area_homeManorHandler_onBuildUpgrade: BUILD,
  area_homeManorHandler_onSeed: SEED,
  area_homeManorHandler_onReap: REAP,
  area_homeManorHandler_onExpedite: MANURE,
  area_homeManorHandler_onQuickSeed: SEED_ALL,
  area_homeManorHandler_onQuickReap: REAP_ALL,
  area_homeManorHandler_onQuickExpedite: MANURE_ALL,
  connector_homeManorHandler_onAdManor: MANURE_VIDEO,
  connector_homeManorHandler_onAdSeedReward: SEED_VIDEO,
  area_homeManorHandler_onAddManure: FREE_MANURE,
  area_homeManorHandler_onManorRecord: LOG,
  area_homeManorHandler_onFriendManorList: FRIENDS,
  area_homeManorHandler_onOtherManorInfo: VISIT,
  area_homeManorHandler_onPlunderResource: STEAL,
  area_homeManorHandler_onSeizeBack: CHASE,
  area_homeManorHandler_onReqPlunderAward: END_THEFT,
} = GameRoute;

/** Requests of the manor. Whoever keeps what they bring is `ManorData`. */
export class HomeManorApi {
  onManorInfo(done?: Callback<typeof INFO>, showLoading = true) {
    return gameApi.request(INFO, {}, done, showLoading);
  }

  onBuildUpgrade(id: number, done?: Callback<typeof BUILD>) {
    return gameApi.request(BUILD, { id }, done);
  }

  /** `sid` is the item. */
  onSeed(body: Body<typeof SEED>, done?: Callback<typeof SEED>) {
    return gameApi.request(SEED, body, done);
  }

  onReap(id: number, done?: Callback<typeof REAP>) {
    return gameApi.request(REAP, { id }, done);
  }

  onExpedite(body: Body<typeof MANURE>, done?: Callback<typeof MANURE>) {
    return gameApi.request(MANURE, body, done);
  }

  onQuickSeed(sid: number, done?: Callback<typeof SEED_ALL>) {
    return gameApi.request(SEED_ALL, { sid }, done);
  }

  onQuickReap(done?: Callback<typeof REAP_ALL>) {
    return gameApi.request(REAP_ALL, {}, done);
  }

  onQuickExpedite(mid: number, done?: Callback<typeof MANURE_ALL>) {
    return gameApi.request(MANURE_ALL, { mid }, done);
  }

  onAdManor(done?: Callback<typeof MANURE_VIDEO>) {
    return gameApi.request(MANURE_VIDEO, {}, done);
  }

  onAdSeedReward(done?: Callback<typeof SEED_VIDEO>) {
    return gameApi.request(SEED_VIDEO, {}, done);
  }

  onAddManure(done?: Callback<typeof FREE_MANURE>) {
    return gameApi.request(FREE_MANURE, {}, done);
  }

  getManorRecord(done?: Callback<typeof LOG>) {
    return gameApi.request(LOG, {}, done);
  }

  getFriendManorList(done?: Callback<typeof FRIENDS>) {
    return gameApi.request(FRIENDS, {}, done);
  }

  onOtherManorInfo(uid: number, done?: Callback<typeof VISIT>) {
    return gameApi.request(VISIT, { uid }, done, true);
  }

  onPlunderResource(body: Body<typeof STEAL>, done?: Callback<typeof STEAL>) {
    return gameApi.request(STEAL, body, done);
  }

  onSeizeBack(body: Body<typeof CHASE>, done?: Callback<typeof CHASE>) {
    return gameApi.request(CHASE, body, done);
  }

  onReqPlunderAward(done?: Callback<typeof END_THEFT>) {
    return gameApi.request(END_THEFT, {}, done);
  }
}
