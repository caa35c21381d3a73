/*
 * Keeps the player's holy equipment in step with the server and works out attributes, fight
 * scores, sorted lists and red points from it. Pieces arrive through fetchBag and updateHolyBag
 * and are kept in holyBag by position, while equipDetail holds just the keys of the worn ones;
 * wornAt joins the two. Strengthening levels belong to positions and refine levels to pieces, and
 * the worn piece's cap limits how much of a position's level counts. The updates for wearing,
 * strengthening and refining read the old figures, write the new ones, then emit events and pass
 * on the difference in fight, so that order matters.
 */
import type { Node } from '#engine/node';
import { worthOf } from '#features/equipment/equip-data';
import type { AttrPair } from '#features/equipment/rows';
import { GameRoute } from '#messages/game-route';
import { HolyEquipInfo } from '#messages/records/holy-equip';
import type { ItemChange } from '#messages/records/item-change';
import { uint64ToNumber } from '#messages/uint64';
import { CCLog } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { type AttrRecord, decoded, StatsDataToAttr, type StatsEntry, WHOLE } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { showQualityGlow, showRarityGlow } from './glows';
import type { MasterRow } from './rows';
import { Master, POSITIONS, TOP_QUALITY } from './sys-holy-equip';
import {
  capOf,
  type HolyEquipRecord,
  listAt,
  type PieceValues,
  recordOf,
  scoreOfPiece,
  totalLevelOf,
  totalScoreOf,
  totalsOfSet,
  valuesOf,
} from './values';

/**
 * This adds the type alone. The object is set up through the `player` entry in index.ts and
 * replaced after a reconnection, so read it from playerData each time instead of keeping it.
 */
declare module '#state/player-data' {
  interface PlayerData {
    holyEquipData: HolyEquipData;
  }
}

/**
 * The order in a tuple is the order of the arguments to emit: HolyEquipRefine takes the old level
 * before the new one.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    HolyEquipChange: [position: number, id: number];
    HolyEquipStrength: [position: number, level: number, exp: number];
    HolyEquipRefine: [position: number, oldLevel: number, newLevel: number];
    HolyEquipLock: [id: number, status: number];
    HolyEquipOneKeyStrength: [];
  }
}

/** A piece with what lists sort it by. */
export interface SortEntry {
  /**
   * The filed record itself, not a copy. The figures in `sort` are taken once by entryOf and go
   * stale when the piece is refined.
   */
  info: HolyEquipRecord;
  sort: { fight: number; refineLv: number; quality: number; rarity: number };
}

/** What a strengthening level gives. */
interface Strength {
  attr: AttrPair[];
  fight: number;
}

type Levels = Readonly<Record<number, number>>;

/**
 * Looked up on each call, so importing this module does not need the table to be there yet.
 */
const sys = () => sysData.sysHolyEquip;
const fightOf = ({ base, rare }: PieceValues) => worthOf([...base, ...rare]);
/**
 * Keeps the ids and drops the values: [[3, 50]] becomes [[3, 0]].
 */
const asZeros = (pairs: readonly AttrPair[]) => pairs.map(([id]): AttrPair => [id, 0]);

/** The best first. */
export const byWorth = ({ sort: a }: SortEntry, { sort: b }: SortEntry): number =>
  b.fight - a.fight || b.refineLv - a.refineLv || b.quality - a.quality || b.rarity - a.rarity;

/** The player's holy equipment: pieces, what is worn, and the levels of the six positions. */
export class HolyEquipData {
  /** As the server told it at the login; changes since then are in it. */
  readonly holyEquipData: ReturnType<typeof HolyEquipInfo.complete>;
  readonly totalScore: number;
  /** Quality to 2 where pieces are decomposed as they come. */
  recoverSet: Record<number, number>;
  /** By position, the worn piece among them. */
  readonly holyBag: Map<number, HolyEquipRecord[]>;
  /** Positions whose pieces the server has told since the login, which brings none. */
  readonly #told = new Set<number>();
  /** What is chosen for strengthening or refining: stones by their items, pieces by their keys. Only what can be spent. */
  readonly strengthCost = new Map<number, number>();
  /**
   * An entry leaves when its piece is deleted, put on or locked, since it can't be spent any more.
   */
  readonly holyEquipIds = new Map<number, number>();
  /**
   * Both master levels start at 0 and are refreshed by the update methods below. For the present
   * figure call getCurStrMasterLv or getCurScoreMasterLv.
   */
  masterLv = 0;
  scoreLv = 0;
  /**
   * Indexed by rarity - 1, so rarity 2 is 'icon_liang'.
   */
  readonly holyEquipTypeName = ['icon_fan', 'icon_liang', 'icon_ji'];

  /** `known` are the pieces of before a broken connection, which show until the server has told them anew. */
  constructor(
    login?: Parameters<typeof HolyEquipInfo.complete>[0],
    known: ReadonlyMap<number, HolyEquipRecord[]> = new Map(),
  ) {
    this.holyEquipData = HolyEquipInfo.complete(login);
    // The map is copied, but its lists and records are shared with the earlier object. Methods
    // here replace a list instead of changing it in place, so the earlier map keeps its own.
    this.holyBag = new Map(known);
    const { recoverSet, totalScore } = this.holyEquipData;
    this.totalScore = totalScore;
    this.recoverSet = recoverSet;
    CCLog('=========holyEquipData======', this.holyEquipData);
  }

  /** Also for who opens the screen: the first answers may have failed. */
  async fetchBag(): Promise<void> {
    if (!this.#isOpen()) return;
    // A position whose request failed is still missing here and is asked for again on the next
    // call.
    const missing = POSITIONS.filter(position => !this.#told.has(position));
    await Promise.all(missing.map(position => this.#fetch(position)));
    // Once for all positions, after the last answer, and not at all when nothing had to be asked.
    if (missing.length > 0) overallEventTarget.emit('ChangeFuncIcon');
  }

  async #fetch(pos: number): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_holyEquipHandler_onGetHolyEquipBag, { pos });
    // Without an answer the position stays untold, and pieces known from before go on showing.
    if (!reply) return;
    this.#told.add(pos);
    // Clears the old list first, so pieces that the answer no longer names disappear. Nothing is
    // awaited between this and the refill. An empty answer leaves the position out of the map,
    // which readers take as no pieces.
    this.holyBag.delete(pos);
    this.updateHolyBag(reply.list ?? []);
  }

  // What the player has

  getHolyEquipByPos(position: number): number {
    // The server's 64-bit key as a plain number; 0 means that nothing is worn.
    return uint64ToNumber(this.holyEquipData.equipDetail[position] ?? 0);
  }

  isEquiped(position: number): boolean {
    return this.getHolyEquipByPos(position) > 0;
  }

  getHolyEquipByPosUniqueId(id: number, position: number): HolyEquipRecord | undefined {
    return this.holyBag.get(position)?.find(piece => piece.id === id);
  }

  getHolyEquipByUniqueId(id: number): HolyEquipRecord | undefined {
    return this.getAllHolyBagList().find(piece => piece.id === id);
  }

  /**
   * Undefined when nothing is worn, but also while the pieces of the position have not arrived,
   * even though isEquiped is already true then.
   */
  wornAt(position: number): HolyEquipRecord | undefined {
    return this.getHolyEquipByPosUniqueId(this.getHolyEquipByPos(position), position);
  }

  getAllHolyBagList(): HolyEquipRecord[] {
    return [...this.holyBag.values()].flat();
  }

  /**
   * Goes by POSITIONS, so the order does not depend on which position was answered first.
   */
  getAllHolyBagListExceptEquiped(): HolyEquipRecord[] {
    return POSITIONS.flatMap(position => this.getHolyBagListExceptEquiped(position));
  }

  getHolyBagListExceptEquiped(position: number): HolyEquipRecord[] {
    const worn = this.getHolyEquipByPos(position);
    return (this.holyBag.get(position) ?? []).filter(({ id }) => id !== worn);
  }

  getHolyEquipMaxScore(): HolyEquipRecord | undefined {
    const scoreOf = (piece: HolyEquipRecord) => scoreOfPiece(piece, sys());
    // Sorting in place is harmless because #worn builds a new array. On equal scores the lower
    // index in POSITIONS stays first, and with nothing worn the result is undefined.
    return this.#worn().sort((a, b) => scoreOf(b) - scoreOf(a))[0];
  }

  #worn(): HolyEquipRecord[] {
    return POSITIONS.flatMap(position => this.wornAt(position) ?? []);
  }

  /**
   * The position comes from the table by equip_id. The list is built anew, so one handed out
   * earlier does not grow.
   */
  #file(piece: HolyEquipRecord): void {
    const position = sys().getPosTypeById(piece.equip_id);
    this.holyBag.set(position, [...(this.holyBag.get(position) ?? []), piece]);
  }

  // Levels and scores

  getHolyStrengthLvByPos(position: number): number {
    return this.holyEquipData.lvDetail[position] ?? 0;
  }

  getHolyStrengthExpByPos(position: number): number {
    return this.holyEquipData.expDetail[position] ?? 0;
  }

  getHolyRefineLvByPos(position: number): number {
    return this.wornAt(position)?.refine_lv ?? 0;
  }

  /**
   * The highest strengthening level that counts for this piece; 0 when it is not filed under the
   * position.
   */
  getHolyStrengthLimit(id: number, position: number): number {
    const piece = this.getHolyEquipByPosUniqueId(id, position);
    return piece ? capOf(piece, sys()) : 0;
  }

  isEquipedHighestQuality(position: number): boolean {
    return qualityOf(this.wornAt(position)) === TOP_QUALITY;
  }

  getHolyBaseScoreByUniqueId(id: number): number {
    const piece = this.getHolyEquipByUniqueId(id);
    return piece ? scoreOfPiece(piece, sys()) : 0;
  }

  /**
   * Worked out from the pieces worn now, whereas the totalScore field keeps the figure of the
   * login.
   */
  getHolyEquipTotalScore(): number {
    return totalScoreOf(this.#worn(), sys());
  }

  getHolyTotalStrLv(): number {
    return totalLevelOf(this.holyEquipData.lvDetail);
  }

  getAllStrengthLv(): number {
    return this.getHolyTotalStrLv();
  }

  /**
   * Depends on the sum of the levels over the positions, so one level more at any of them can
   * raise it.
   */
  getCurStrMasterLv(): number {
    return sys().getMasterLvByStrLv(this.getAllStrengthLv());
  }

  getCurScoreMasterLv(): number {
    return sys().getMasterLvByScore(this.getHolyEquipTotalScore());
  }

  // Attributes

  getAllHolyEquipedAttr(): StatsEntry[] {
    return this.getOtherAllHolyEquipedAttr(this.#worn(), this.holyEquipData.lvDetail);
  }

  getOtherAllHolyEquipedAttr(worn: readonly HolyEquipRecord[], levels: Levels): StatsEntry[] {
    return totalsOfSet(worn, levels, sys());
  }

  getAttr(): AttrRecord {
    return StatsDataToAttr(this.getAllHolyEquipedAttr());
  }

  getOtherAttr(worn: readonly HolyEquipRecord[], levels: Levels): AttrRecord {
    return StatsDataToAttr(this.getOtherAllHolyEquipedAttr(worn, levels));
  }

  getHolyBaseAttrAndRareAtt(position: number, id: number): PieceValues {
    return this.getOtherHolyBaseAttrAndRareAttr(this.getHolyEquipByPosUniqueId(id, position));
  }

  getOtherHolyBaseAttrAndRareAttr(piece: HolyEquipRecord | undefined): PieceValues {
    return piece ? valuesOf(piece, sys()) : { base: [], rare: [] };
  }

  /** What the next step of refining adds to the worn piece. */
  getRefineNextAttrsByPos(position: number): PieceValues {
    const piece = this.wornAt(position);
    const next = piece && sys().getHolyRefineCfg(piece.refine_lv);
    // No row for the present level means that there is no further step.
    if (!next) return { base: [], rare: [] };
    const { rare } = this.getRefineInfoByPosAndLv(position, piece.refine_lv);
    // Both lists come from the same worn piece and so have the same ids in the same order, which
    // is what lets the values be subtracted by index.
    const after = this.getRefineInfoByPosAndLv(position, piece.refine_lv + 1).rare;
    return {
      base: listAt(next, position),
      rare: after.map(([id, value], i) => [id, value - rare[i]![1]]),
    };
  }

  /** All that refining gives the worn piece at a level. */
  getRefineInfoByPosAndLv(position: number, level: number): PieceValues & { limit: number } {
    const rare = Object.entries(this.wornAt(position)?.attr ?? {});
    // The row of a level lies one below it: level 3 reads row 2, and level 0 finds none.
    const row = sys().getHolyRefineCfg(level - 1);
    // The percentage counts the piece's own value too, so WHOLE is taken off. At 1.2 times WHOLE
    // the share is 0.2, and a rare value of 50 gains 10.
    const share = row ? (row.addRareAttrPercentage - WHOLE) / WHOLE : 0;
    // Needed when there is no row yet: its ids are listed with zeros, so level 0 names the same
    // attributes as level 1.
    const first = sys().getHolyRefineCfg(level);
    return {
      base: row ? listAt(row, position) : asZeros(first ? listAt(first, position) : []),
      rare: rare.map(([id, value]) => [Number(id), value * share]),
      limit: row?.addStrLevelCap ?? 0,
    };
  }

  getHolyStrengthAttrsAndFightByPos(position: number): Strength {
    return this.getOtherHolyStrengthAttrsAndFight(
      this.wornAt(position),
      this.getHolyStrengthLvByPos(position),
    );
  }

  getOtherHolyStrengthAttrsAndFight(piece: HolyEquipRecord | undefined, level: number): Strength {
    // A position keeps its level when the piece changes, but a piece counts it only up to its cap:
    // level 40 reads row 30 under a cap of 30.
    const row = piece && sys().getHolyEquipStrengthenCfg(Math.min(level, capOf(piece, sys())));
    return row ? { attr: listAt(row, piece.pos), fight: row.ComatRef } : { attr: [], fight: 0 };
  }

  // Fight scores

  getHolyEquipBaseFight(id: number): number {
    return this.getOtherHolyBaseFight(this.getHolyEquipByUniqueId(id));
  }

  getOtherHolyBaseFight(piece: HolyEquipRecord | undefined): number {
    return fightOf(this.getOtherHolyBaseAttrAndRareAttr(piece));
  }

  /** Without a key, that of any piece of the kind. */
  getHolyBaseFightByEquipId(equipId: number, id?: number): number {
    // An id of 0 counts as no key. The figure then rests on the attributes in the table row alone.
    return id ? this.getHolyEquipBaseFight(id) : worthOf(sys().getHolyEquipCfg(equipId)?.attr ?? []);
  }

  getHolyStrengthFightByPos(position: number, id: number): number {
    // A piece that is not filed under the position has limit 0, so the row of level 0 is read.
    const limit = this.getHolyStrengthLimit(id, position);
    return this.getHolyStrengthFightByLv(Math.min(this.getHolyStrengthLvByPos(position), limit));
  }

  getHolyStrengthFightByLv(level: number): number {
    return sys().getHolyEquipStrengthenCfg(level)?.ComatRef ?? 0;
  }

  getHolyMasterFight(level: number): number {
    return masterFight(sys().getHolyStrengthMasterCfg(level));
  }

  getHolyScoreMasterFight(level: number): number {
    return masterFight(sys().getHolyScoceMasterCfg(level));
  }

  // Lists

  entryOf(info: HolyEquipRecord): SortEntry {
    // A kind without a table row sorts with quality and rarity 0.
    const { quality = 0, rarity = 0 } = sys().getHolyEquipCfg(info.equip_id) ?? {};
    const fight = this.getOtherHolyBaseFight(info);
    return { info, sort: { fight, refineLv: info.refine_lv, quality, rarity } };
  }

  getAllSortHolyBagsExceptEquiped(): SortEntry[] {
    return this.getAllHolyBagListExceptEquiped()
      .map(piece => this.entryOf(piece))
      .sort(byWorth);
  }

  /** Material for strengthening. */
  getStrengthBagsByQuality(quality: number): SortEntry[] {
    // Strictly below the given quality: with 5, pieces of quality 4 are in and those of 5 are out.
    const pieces = this.getAllHolyBagListExceptEquiped().filter(piece => qualityOf(piece) < quality);
    return pieces.map(piece => this.entryOf(piece));
  }

  /** Material for refining. */
  getRefineBagsByRefineLv(level: number): SortEntry[] {
    const pieces = this.getAllHolyBagListExceptEquiped();
    // Here the bound is included: with level 2, pieces refined 0 to 2 times are in.
    return pieces
      .filter(piece => qualityOf(piece) === TOP_QUALITY && piece.refine_lv <= level)
      .map(piece => this.entryOf(piece));
  }

  /** Empties what was chosen for strengthening or refining. */
  clearChoice(): void {
    this.strengthCost.clear();
    this.holyEquipIds.clear();
  }

  // Red points

  getHolyStrengthRedPoint(position: number): boolean {
    // Shows when at least one of the two stones is in the bag and the level is below the cap.
    // While the worn piece has not arrived its cap reads as 0, so there is no dot.
    if (!this.#isOpen() || !this.isEquiped(position)) return false;
    const { holyEquipStrPop1, holyEquipStrPop2 } = sys().holyParameter;
    const hasStone = [holyEquipStrPop1, holyEquipStrPop2].some(id => playerData.bag.getAmount(id) > 0);
    const limit = this.getHolyStrengthLimit(this.getHolyEquipByPos(position), position);
    return hasStone && this.getHolyStrengthLvByPos(position) < limit;
  }

  getHolyEquipRedPoint(position: number): boolean {
    if (!this.#isOpen()) return false;
    const worn = this.wornAt(position);
    // With nothing worn, -1 lets even a piece of score 0 count as better. A piece that only equals
    // the worn one gives no dot.
    const least = worn ? scoreOfPiece(worn, sys()) : -1;
    return this.getHolyBagListExceptEquiped(position).some(piece => scoreOfPiece(piece, sys()) > least);
  }

  getAllHolyEquipRedPoint(): boolean {
    return POSITIONS.some(position => this.getHolyEquipRedPoint(position));
  }

  getAllHolyStrengthRedPoint(): boolean {
    return POSITIONS.some(position => this.getHolyStrengthRedPoint(position));
  }

  #isOpen(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(Functions.HOLY_EQUIPMENT);
  }

  // Changes by the server

  updateHolyBag(changes: readonly ItemChange[]): void {
    // Status 1 files the piece described in `context`; any other status removes the one named by
    // primaryKey. An empty list returns before any event.
    if (changes.length === 0) return;
    for (const { itemId = 0, status, context, primaryKey = 0 } of changes) {
      const position = sys().getPosTypeById(itemId);
      let uniqueId = uint64ToNumber(primaryKey);
      if (status === 1) {
        const piece = recordOf(decoded(context, {}));
        // The same piece can come twice, by a late answer and by a new login.
        this.deleteHolyBag(piece.id, position);
        // Filed after the delete, so a known piece is replaced and not doubled. The delete also
        // took it out of the choice for refining or strengthening.
        this.#file(piece);
        // For a filed piece the event carries the key from the decoded record, not primaryKey.
        uniqueId = piece.id;
      } else if (this.holyBag.has(position)) this.deleteHolyBag(uniqueId, position);
      else continue;
      // One event for each change that was carried out. The one after the loop comes once for the
      // whole batch.
      overallEventTarget.emit('HolyEquipBagUpdate', EquipButton.HolyEquip, { uniqueId, itemId });
    }
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.HolyEquip);
  }

  /**
   * The choice is cleaned even when the position has no list. Filtering makes a new list, so one
   * being looped over elsewhere is not disturbed.
   */
  deleteHolyBag(id: number, position: number): void {
    this.holyEquipIds.delete(id);
    const pieces = this.holyBag.get(position);
    if (pieces)
      this.holyBag.set(
        position,
        pieces.filter(piece => piece.id !== id),
      );
  }

  /** `id` is 0 when the position is empty now. */
  updateHolyEquipChange(position: number, id: number): void {
    // The old key and the fight of the masters have to be read before equipDetail is overwritten,
    // or the difference below would be lost.
    const old = this.getHolyEquipByPos(position);
    const masters = this.#masterFight();
    this.holyEquipData.equipDetail[position] = id;
    // What is worn can't be spent, so it leaves the choice.
    this.holyEquipIds.delete(id);
    overallEventTarget.emit('HolyEquipChange', position, id);
    overallEventTarget.emit('ChangeFuncIcon');
    this.#countMasters();
    // An empty position counts 0. Each piece takes the position's level under its own cap, so a
    // swap can change the strengthening part too.
    const fightWith = (piece: number) =>
      piece ? this.getHolyEquipBaseFight(piece) + this.getHolyStrengthFightByPos(position, piece) : 0;
    // With 500 + 80 for the new piece, 400 + 60 for the old one and masters going from 30 to 50,
    // the change is 580 - 460 + 20 = 140. It is negative when a piece is taken off for nothing.
    const change = fightWith(id) - fightWith(old) + this.#masterFight() - masters;
    CCLog('====updateHolyEquipChange===', change);
    // Two pieces can be worth the same and still give different attributes.
    refreshStats(change);
  }

  updateHolyStrengthData(position: number, level: number, exp: number, showMaster = true): void {
    // Read before the level is written, like the master level on the next line; both are what the
    // gain is measured from.
    const fightBefore = this.getHolyStrengthFightByLv(this.getHolyStrengthLvByPos(position));
    const master = this.getCurStrMasterLv();
    this.holyEquipData.expDetail[position] = exp;
    this.holyEquipData.lvDetail[position] = level;
    overallEventTarget.emit('HolyEquipStrength', position, level, exp);
    this.masterLv = this.getCurStrMasterLv();
    // With showMaster false the window stays away, but masterLv and the fight are still brought up
    // to date.
    if (this.masterLv > master && showMaster) {
      this.showUpgradeStrengthMaster(master, this.masterLv, Master.strength);
    }
    const masterGain = this.getHolyMasterFight(this.masterLv) - this.getHolyMasterFight(master);
    const change = this.getHolyStrengthFightByLv(level) - fightBefore + masterGain;
    CCLog('====updateHolyStrengthData===', change);
    // When only the experience grew the change is 0, and the stats are left alone. For example, a
    // row going from 120 to 135 with a master gain of 20 passes on 35.
    if (change > 0) refreshStats(change);
  }

  updateHolyRefineData(position: number, id: number, oldLevel: number, newLevel: number): void {
    // Taken before refine_lv changes, since the new level alters both the score behind the master
    // and the cap behind the strengthening fight.
    const master = this.getCurScoreMasterLv();
    const strengthBefore = this.getHolyStrengthFightByPos(position, id);
    const piece = this.getHolyEquipByPosUniqueId(id, position);
    // Changes the filed record in place, so lists that already hold it see the new level.
    if (piece) piece.refine_lv = newLevel;
    this.scoreLv = this.getCurScoreMasterLv();
    if (this.scoreLv > master) this.showUpgradeStrengthMaster(master, this.scoreLv, Master.score);
    if (newLevel > oldLevel) {
      // These lists are totals for a level, not single steps, so the gain is the new one less the
      // old one.
      const gained = (level: number) => worthOf(this.getRefineInfoByPosAndLv(position, level).base);
      const change =
        gained(newLevel) -
        gained(oldLevel) +
        this.getHolyStrengthFightByPos(position, id) -
        strengthBefore +
        this.getHolyScoreMasterFight(this.scoreLv) -
        this.getHolyScoreMasterFight(master);
      CCLog('==updateHolyRefineData=totalFight===', change);
      refreshStats(change);
    }
    overallEventTarget.emit('HolyEquipRefine', position, oldLevel, newLevel);
    overallEventTarget.emit('ChangeFuncIcon');
  }

  updateHolyEquipLockStatus(id: number, position: number, status: number): void {
    const piece = this.getHolyEquipByPosUniqueId(id, position);
    if (piece) piece.lock_status = status;
    // Locking takes the piece out of the choice; unlocking does not put it back.
    if (status === 1) this.holyEquipIds.delete(id);
  }

  updateHolyEquipRecoverSet(settings: Record<number, number>): void {
    this.recoverSet = settings;
  }

  /** `kind` is one of `Master`. */
  showUpgradeStrengthMaster(oldLevel: number, newLevel: number, kind: number): void {
    const rowOf = (level: number) =>
      kind === Master.strength ? sys().getHolyStrengthMasterCfg(level) : sys().getHolyScoceMasterCfg(level);
    // When the old level has no row, the attributes of row 1 are shown as zeros, so that the
    // window has something to compare the new values with.
    const before = rowOf(oldLevel)?.characteristic ?? asZeros(rowOf(1)?.characteristic ?? []);
    viewManage.shortLoad(DRD.viewObject.holyUpgradeSuccess, view => {
      view.show();
      // In its kinds, strengthening itself comes first.
      view.initView(kind + 1, before, rowOf(newLevel)?.characteristic ?? []);
    });
  }

  /**
   * Worked out from the present state and not from masterLv and scoreLv, so it can be called
   * before and after a change to get the difference.
   */
  #masterFight(): number {
    const strength = this.getHolyMasterFight(this.getCurStrMasterLv());
    return strength + this.getHolyScoreMasterFight(this.getCurScoreMasterLv());
  }

  #countMasters(): void {
    this.masterLv = this.getCurStrMasterLv();
    this.scoreLv = this.getCurScoreMasterLv();
  }

  // Glows around pictures of pieces

  loadHolyQualitySpine(node: Node, quality: number, refineLevel = 0): void {
    // Not awaited: callers go on without knowing when the glow is there.
    void showQualityGlow(node, quality, refineLevel);
  }

  loadHolyRaritySpine(node: Node, rarity: number): void {
    void showRarityGlow(node, rarity);
  }
}

/**
 * Without a piece this looks up kind 0 and falls back to quality 0 if the table has no such row.
 */
const qualityOf = (piece: HolyEquipRecord | undefined): number =>
  sys().getHolyEquipCfg(piece?.equip_id ?? 0)?.quality ?? 0;

const masterFight = (row: MasterRow | undefined): number => worthOf(row?.characteristic ?? []);

/**
 * Takes a difference, which may be negative, and not a total. Calling it twice for one change
 * would count that change twice.
 */
function refreshStats(change: number): void {
  playerData.attr.addOrreduce(change);
  overallEventTarget.emit('AttrChange');
}
