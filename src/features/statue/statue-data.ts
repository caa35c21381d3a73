/*
 * Holds the player's statue record and sends the requests that change it. Each request waits for
 * the reply, writes the result into `statueMsg`, passes any cost to the bag and returns the reply,
 * or null when there was none. Raising the statue and settling lines also emit `statueRedChange`;
 * praying, locking and strengthening don't, so their callers redraw themselves. The remaining
 * methods derive attributes, red points and the offerings still needed from the same record and
 * the tables.
 */
import { GameRoute } from '#messages/game-route';
import type { StatueInfo } from '#messages/records/home';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type AttrRecord, getServerOpenDay, StatsDataToAttr } from '#state/utils';
import {
  addPrayer,
  lineOf,
  linesOf,
  type StatueRecord,
  settlePrayer,
  statueAttributes,
  statueOf,
} from './lines';
import { type PrayerKind, Settling } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    statueData: StatueData;
  }
}

/** Makes the totals be asked for; the true change comes from the server. */
const REPLACED = 1000;
const STRENGTHENED = 100;

/** The prayer statue of the player. Requests give the reply, or null when there is none. */
export class StatueData {
  /**
   * Changed in place by most requests, but swapped for a new object by `requestStatueInfo`. Read
   * it from here each time instead of keeping a reference across requests.
   */
  statueMsg: StatueRecord;

  constructor(info?: StatueInfo) {
    this.statueMsg = statueOf(info);
  }

  /**
   * Without a reply or its info the present record stays. No event is emitted, so the caller has
   * to redraw.
   */
  async requestStatueInfo(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_homePrayNewHandler_onSchemeInfo, {});
    if (reply?.info) this.statueMsg = statueOf(reply.info);
  }

  /** Gives `num` offerings at once. */
  async requestUpgrade(num: number) {
    const reply = await gameApi.askOnce(GameRoute.connector_homePrayNewHandler_onPrayLevelUp, { num });
    if (!reply) return null;
    const { statueMsg } = this;
    // A reply without `lv` means the level has stayed, but one without `exp` means 0 experience.
    const { lv = statueMsg.lv, exp = 0, cost } = reply;
    // Has to be compared before the assignment below, which overwrites the old level.
    const hasRisen = lv !== statueMsg.lv;
    Object.assign(statueMsg, { lv, exp });
    if (cost) void playerData.bag.resultData(cost);
    if (hasRisen) {
      overallEventTarget.emit('statueLevelUp');
      playerData.attr.addOrreduce(sysData.sysStatue.getUpgradeConf(lv)?.ComatRef ?? 0);
    }
    overallEventTarget.emit('statueRedChange');
    return reply;
  }

  /** With a `code` of 1 also while new lines wait to be settled. */
  async requestToPray(id: number, type: PrayerKind, code?: number) {
    // `code` goes into the body only when it is 1; otherwise the key is left out altogether.
    const body = { id, type, ...(code === 1 && { code }) };
    const reply = await gameApi.askOnce(GameRoute.connector_homePrayNewHandler_onPray, body);
    if (!reply) return null;
    // The library and the kind fall back to what was asked when the reply leaves them out, and
    // missing details count as no lines.
    addPrayer(this.statueMsg, reply.id ?? id, reply.type ?? type, (reply.detail ?? []).map(lineOf));
    if (reply.cost) void playerData.bag.resultData(reply.cost);
    return reply;
  }

  async requestKeepOrRepleace(id: number, code: Settling) {
    const reply = await gameApi.ask(GameRoute.connector_homePrayNewHandler_onPrayConfirm, { id, code });
    if (!reply) return null;
    const takes = reply.code !== Settling.keep;
    settlePrayer(this.statueMsg, reply.id ?? id, takes);
    // Keeping the old lines leaves the attributes as they were, so the totals are only touched
    // when the new ones are taken.
    if (takes) playerData.attr.addOrreduce(REPLACED);
    overallEventTarget.emit('statueRedChange');
    return reply;
  }

  async requestChangeItemState(id: number, index: number, iStatus: number) {
    const body = { id, index, iStatus };
    const reply = await gameApi.ask(GameRoute.connector_homePrayNewHandler_onChangeItemStatus, body);
    if (!reply) return null;
    const line = linesOf(this.statueMsg.schemeInfo, reply.id ?? id).find(each => each.index === reply.index);
    // A reply without a status counts as unlocked, since 0 stands for no lock.
    if (line) line.lock = reply.iStatus ?? 0;
    return reply;
  }

  async requestStreng(id: number, index: number) {
    const reply = await gameApi.askOnce(GameRoute.connector_homePrayNewHandler_onPrayRefine, { id, index });
    if (!reply) return null;
    // The attribute has to match as well as the index. If another line has taken that place
    // meanwhile, the value isn't written onto it.
    const line = linesOf(this.statueMsg.schemeInfo, reply.id ?? id).find(
      each => each.index === reply.index && each.attrId === reply.attrId,
    );
    if (line) line.attrVal = reply.value ?? line.attrVal;
    if (reply.cost) void playerData.bag.resultData(reply.cost);
    playerData.attr.addOrreduce(STRENGTHENED);
    return reply;
  }

  getAttr(): AttrRecord {
    return StatsDataToAttr(statueAttributes(this.statueMsg, sysData.sysStatue));
  }

  /** Libraries open one after the other, by the days of the server. */
  isLibraryOpen(libId: number): boolean {
    return getServerOpenDay() >= sysData.sysStatue.openDayOf(libId);
  }

  /** A library can hold more lines than it has. */
  getPrayRed(): boolean {
    // With no lines at all, any level but 0 is enough. Otherwise only the library named by the row
    // of the present level is looked at: if that row allows 3 lines and the library holds 2, the
    // result is true, provided the library is open.
    const { lv, schemeInfo } = this.statueMsg;
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.STATUE)) return false;
    if (schemeInfo.length === 0) return lv !== 0;
    const row = sysData.sysStatue.getUpgradeConf(lv);
    if (!row) return false;
    const { libId, unlockEntries } = row;
    return this.isLibraryOpen(libId) && linesOf(schemeInfo, libId).length < unlockEntries;
  }

  /** The bag holds enough for the next level. */
  getUpgradeRed(): boolean {
    const offerings = this.offeringsToRise();
    const row = sysData.sysStatue.getUpgradeConf(this.statueMsg.lv + 1);
    // At the highest level there is no next row, so the answer is false before the 0 offerings
    // could make the comparison below true.
    if (!row?.consume || !sysData.sysFuncOpen.IsOpenFunction(Functions.HOME_PARK)) return false;
    // Compares with the cost of the whole way to the next level: 7 offerings at 10 items each need
    // 70 in the bag.
    return playerData.bag.getAmount(row.consume[0]) >= offerings * row.consume[1];
  }

  /** Offerings that lead to the next level; 0 at the highest. */
  offeringsToRise(): number {
    const { lv, exp } = this.statueMsg;
    const row = sysData.sysStatue.getUpgradeConf(lv + 1);
    // `exp` counts within the present level, so it is subtracted from what the next one needs.
    // With 35 of 100 and 10 per offering, 6.5 is rounded up to 7, as an offering can't be split.
    return row ? Math.ceil((row.exp - exp) / row.offerExp) : 0;
  }
}
