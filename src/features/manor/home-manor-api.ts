/*
 * Gathers the manor's requests, each bound to its route, and keeps no state. Some are methods that
 * pass a typed body and an optional callback to `gameApi.request`; the others are fields built by
 * `requestOnce` or `requestTo` from a route and the names of its body fields. The two rewards for
 * videos go to the connector, all else to the area.
 */
import { GameRoute } from '#messages/game-route';
import { type Body, type Callback, gameApi, requestOnce, requestTo } from '#startup/game-api';

/**
 * Adds the property to the type only; no instance is created by this.
 */
declare module '#startup/game-api' {
  interface GameApi {
    homeManorApi: HomeManorApi;
  }
}

/** Requests of the manor. Whoever keeps what they bring is `ManorData`. */
export class HomeManorApi {
  /**
   * A caller that wants no loading sign has to pass false as the second argument.
   */
  onManorInfo(done?: Callback<'area.homeManorHandler.onManorInfo'>, showLoading = true) {
    return gameApi.request(GameRoute.area_homeManorHandler_onManorInfo, {}, done, showLoading);
  }

  onBuildUpgrade = requestOnce(GameRoute.area_homeManorHandler_onBuildUpgrade, 'id');

  /** `sid` is the item. */
  onSeed(body: Body<'area.homeManorHandler.onSeed'>, done?: Callback<'area.homeManorHandler.onSeed'>) {
    return gameApi.request(GameRoute.area_homeManorHandler_onSeed, body, done);
  }

  onReap = requestOnce(GameRoute.area_homeManorHandler_onReap, 'id');

  /**
   * The body and callback types come from the route's text, while the request uses the GameRoute
   * constant. Both must name the same route, or the types describe another message.
   */
  onExpedite(
    body: Body<'area.homeManorHandler.onExpedite'>,
    done?: Callback<'area.homeManorHandler.onExpedite'>,
  ) {
    return gameApi.request(GameRoute.area_homeManorHandler_onExpedite, body, done);
  }

  /**
   * The quick requests name no plot, unlike onReap with its `id`: sowing sends the seed,
   * expediting the manure, and reaping nothing.
   */
  onQuickSeed = requestTo(GameRoute.area_homeManorHandler_onQuickSeed, 'sid');
  onQuickReap = requestOnce(GameRoute.area_homeManorHandler_onQuickReap);
  onQuickExpedite = requestTo(GameRoute.area_homeManorHandler_onQuickExpedite, 'mid');
  /**
   * PlantView and ManureView hand the names of these two to takeGift() as text, so a new name has
   * to be carried over there.
   */
  onAdManor = requestOnce(GameRoute.connector_homeManorHandler_onAdManor);
  onAdSeedReward = requestOnce(GameRoute.connector_homeManorHandler_onAdSeedReward);
  onAddManure = requestOnce(GameRoute.area_homeManorHandler_onAddManure);
  /**
   * From here to flushOtherManorList the names differ from those of the routes, and no body fields
   * are named.
   */
  getManorRecord = requestTo(GameRoute.area_homeManorHandler_onManorRecord);
  getFriendManorList = requestTo(GameRoute.area_homeManorHandler_onFriendManorList);
  getFightRecord = requestTo(GameRoute.area_homeManorHandler_onFightRecord);
  getOtherManorList = requestTo(GameRoute.area_homeManorHandler_onOtherManorList);
  flushOtherManorList = requestTo(GameRoute.area_homeManorHandler_onFlushManorList);

  onOtherManorInfo(uid: number, done?: Callback<'area.homeManorHandler.onOtherManorInfo'>) {
    // Asks for the loading sign outright, as onManorInfo does by default; the other methods leave
    // that argument out.
    return gameApi.request(GameRoute.area_homeManorHandler_onOtherManorInfo, { uid }, done, true);
  }

  onPlunderResource(
    body: Body<'area.homeManorHandler.onPlunderResource'>,
    done?: Callback<'area.homeManorHandler.onPlunderResource'>,
  ) {
    return gameApi.request(GameRoute.area_homeManorHandler_onPlunderResource, body, done);
  }

  onFight(body: Body<'area.homeManorHandler.onFight'>, done?: Callback<'area.homeManorHandler.onFight'>) {
    return gameApi.request(GameRoute.area_homeManorHandler_onFight, body, done);
  }

  /**
   * Start and end of a fight name the same `uid` and `id`; the outcome travels with the end alone,
   * as `win`.
   */
  onFightStart = requestTo(GameRoute.area_homeManorHandler_onFightStart, 'uid', 'id');
  onFightEnd = requestTo(GameRoute.area_homeManorHandler_onFightEnd, 'uid', 'id', 'win');

  onDriveAway(
    body: Body<'area.homeManorHandler.onDriveAway'>,
    done?: Callback<'area.homeManorHandler.onDriveAway'>,
  ) {
    return gameApi.request(GameRoute.area_homeManorHandler_onDriveAway, body, done);
  }

  onSeizeBack(
    body: Body<'area.homeManorHandler.onSeizeBack'>,
    done?: Callback<'area.homeManorHandler.onSeizeBack'>,
  ) {
    return gameApi.request(GameRoute.area_homeManorHandler_onSeizeBack, body, done);
  }

  /**
   * Winning back follows the same pattern of start and end, but is identified by two uids instead
   * of a plot.
   */
  onSeizeBackStart = requestTo(GameRoute.area_homeManorHandler_onSeizeBackStart, 'taruid', 'uid');
  onSeizeBackEnd = requestTo(GameRoute.area_homeManorHandler_onSeizeBackEnd, 'taruid', 'uid', 'win');
  onReqPlunderAward = requestOnce(GameRoute.area_homeManorHandler_onReqPlunderAward);
}
