/*
 * Takes what the server pushes and carries it into the open map. Troop, city and guild news first
 * go into `gvgData`, and the figures, markers and player info are then redrawn from it, so the
 * data must change first. Movements go straight to the map.
 */
import type { PushOf } from '#messages/pushes';
import type { GvgMainView } from './gvg-main-view';

/** Kinds of `pushType`. */
const results: Partial<Record<number, number>> = { 1: 1, 2: 0 };

/** What the server tells while the map is open. */
export class MapNews {
  constructor(readonly view: GvgMainView) {}

  onGvgEventHandler(event: PushOf<'onGVGEventPush'>): void {
    this.view.gvgMap?.mapPlayerMoving(event);
  }

  onGvgSelfUpdateHandler(change: PushOf<'onGVGSelfUpdate'>): void {
    const { gvgMap, gvgData } = this.view;
    if (!gvgMap) return;
    // Whoever has lost is at home again by now, and his figure may have arrived before the news.
    const fought = gvgMap.main.target || gvgData.gvgViewData?.cityId || 0;
    // `fought` has to be read before this call, which may change the troop's city.
    gvgData.troopChanged(change);
    const { cityId = 0, pushType = 0, gongxun = 0 } = change;
    if (!gvgMap.main.hasTargetCityId(cityId)) this.view.placeTroop();
    const result = results[pushType];
    // The test is against undefined because 0 is a real result: `pushType` 2 gives 0, while 3
    // gives nothing to show.
    if (result !== undefined) gvgMap.gvgObjects.get(fought)?.gvgStateItem?.showBattleResult(result);
    this.view.flushGvgViewPlayerInfo();
    if (gongxun > 0) void this.view.claimMerit(true);
  }

  onGvgCityUpdateHandler(change: PushOf<'onGVGCityUpdate'>): void {
    if (!this.view.gvgMap) return;
    this.view.gvgData.cityChanged(change);
    this.view.showState(change.id ?? 0);
    this.view.flushGvgViewPlayerInfo();
  }

  onGvgGuildUpdateHandler(change: PushOf<'onGVGGuildUpdate'>): void {
    const { gvgMap, gvgData } = this.view;
    if (!gvgMap) return;
    gvgData.guildChanged(change);
    // Guild news names no single wall here, so the marker of each known wall is renewed.
    for (const [id, state] of gvgData.gvgCityWallData) {
      const marker = gvgMap.gvgObjects.get(id)?.gvgStateItem;
      marker?.updateOccState(state);
      marker?.updateAccState(state);
    }
    this.view.flushGvgViewPlayerInfo();
    this.view.updateRedPoint();
  }
}
