/*
 * Keeps the player's wings on the client and answers what views and fights ask of them: worth,
 * attributes, sets, looks and red points. The login fills the state through `initWingData`, and
 * `fetchPieces` then brings the pieces and what is worn. Pieces lie in lists by position, while
 * the schemes hold only keys, so a worn piece is found by looking its key up in the list of its
 * position. Changes to worn pieces, levels or fuses measure the score before and after, and pass
 * the difference to `playerData.attr`. Events follow the change they tell of, since listeners read
 * the state from here.
 */
import { BuffData } from '#battle/buffs/buff-data';
import type { Node } from '#engine/node';
import { worthOf } from '#features/equipment/equip-data';
import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import { WingInfo, type WingSchemeRecord } from '#messages/records/wing';
import type { ReplyOf } from '#messages/routes';
import { uint64ToNumber } from '#messages/uint64';
import { CCLog } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, type FunctionOpenId, Functions } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { decoded, getLocalStorage, groupBy, mergeStatsData, pairsOf, type StatsEntry } from '#state/utils';
import { showGlow } from '#ui/widgets/glow';
import { LookType, type WingPieceRow } from './rows';
import {
  attributesOf,
  buffsOfSets,
  recordOf,
  totalsOfFuses,
  totalsOfSchemes,
  type WingRecord,
  type WornScheme,
} from './values';
import { FUSE_QUALITY, POSITIONS, SCHEMES } from './wing-lookup';

declare module '#state/player-data' {
  interface PlayerData {
    wingData: WingEquipData;
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** `id` is 0 when the position is empty now. */
    WingEquipChange: [scheme: number, position: number, id: number];
    ClickWingSkinRed: [];
    GetWingCollectionReward: [];
    WingEquipUpgrade: [];
  }
}

/** By position: the key of the worn piece, 0 for none. */
type WornKeys = Record<number, number>;

/** Of a piece in the book: it came once, and then its reward was taken. */
export const Collected = { no: 0, yes: 1, rewarded: 2 } as const;

export const schemeFunction = (scheme: number): FunctionOpenId =>
  scheme === 1 ? Functions.WINGS : scheme === 2 ? Functions.SECOND_WINGS : Functions.THIRD_WINGS;

/**
 * `isOpen(1)` also serves as the check for wings as a whole: without it no pieces are fetched and
 * no buffs are given.
 */
const isOpen = (scheme: number) => sysData.sysFuncOpen.IsOpenFunction(schemeFunction(scheme));

/** Stored once the player has seen that the look is his. */
export const seenLook = (lookId: number): string => `_wing_skin_red_${lookId}`;

const gems: Record<number, string> = { 8: 'fense', 9: 'xuancai', 10: 'liujin' };

/**
 * Read at each call, so importing this module does not touch the tables.
 */
const sys = () => sysData.sysWing;
/**
 * A missing piece asks for row 0. Callers count on getting undefined for it, as that is how they
 * tell an empty position.
 */
const rowOf = (piece: WingRecord | undefined): WingPieceRow | undefined =>
  sys().getWingEquipCfg(piece?.equip_id ?? 0);

/** Whether the player has what the next level asks for; there is none after the last. */
function canPay(next: { consumeItem?: ItemPair } | undefined): boolean {
  const price = next?.consumeItem;
  return isOpen(1) && price !== undefined && playerData.bag.getAmount(price[0]) >= price[1];
}

/** The player's wings: pieces, the three schemes that he wears at the same time, and looks. */
export class WingEquipData {
  wingData: ReturnType<typeof WingInfo.complete> = WingInfo.complete({});
  /** The look on the hero, 0 for none. */
  useNormalId = 0;
  /** The advanced look whose skill is used. */
  wingSkillId = 0;
  /** By quality. */
  fuseCount: Record<number, number> = {};
  /** By item, one of `Collected`. */
  collection: Record<number, number> = {};
  /** Active sets by scheme. */
  suitIdList: Record<number, number[]> = {};
  /** The scheme that the views show. */
  curScheme = 1;
  /**
   * By position. A change puts a new list in place of the old one, so a list handed out earlier
   * stays as it was; the records in it are shared, and their levels change in place.
   */
  readonly #wingBag = new Map<number, WingRecord[]>();
  /**
   * Every scheme has its entry from the start and none is removed, which the `!` after
   * `getSchemeInfoById(scheme)` relies on.
   */
  readonly #schemes = new Map<number, WornKeys>(SCHEMES.map(scheme => [scheme, {}]));
  /** The server has told since the login which pieces there are, and which are worn. */
  #isTold = false;

  /** Brings no pieces: those of before a broken connection show until `fetchPieces` has them anew. */
  initWingData(record?: Parameters<typeof WingInfo.complete>[0]): void {
    const info = WingInfo.complete(record ?? {});
    CCLog('====initWingData===', info);
    this.wingData = info;
    this.useNormalId = info.skin;
    this.wingSkillId = info.wingSkillId;
    this.fuseCount = { ...info.fuseCount };
    this.collection = { ...info.collection };
    // Emptied first, because the loop below writes only schemes that come with a list.
    this.suitIdList = {};
    this.#isTold = false;
    for (const { id = 0, suitIdList } of info.schemeList) if (suitIdList) this.suitIdList[id] = suitIdList;
  }

  /** Also for who opens the screen: the first answer may have failed. */
  async fetchPieces(): Promise<void> {
    // A failed request leaves `#isTold` false, so the next call asks again. Calls that overlap may
    // both ask, and the later answer simply wins, since `setPieces` replaces everything.
    if (this.#isTold || !isOpen(1)) return;
    const reply = await gameApi.ask(GameRoute.connector_wingHandler_onWingData, {});
    if (reply) this.setPieces(reply);
  }

  /** In place of all there were. */
  setPieces({ list = [], schemes = [] }: ReplyOf<'connector.wingHandler.onWingData'>): void {
    this.#isTold = true;
    this.#wingBag.clear();
    for (const scheme of SCHEMES) {
      const { worn = {} } = schemes.find(({ id }) => id === scheme) ?? {};
      const keys = this.getSchemeInfoById(scheme)!;
      // Writes each position, so one that the answer leaves out, or a whole scheme, becomes 0. The
      // keys come before the pieces, so listeners of `WingEquipBagUpdate` already find what is
      // worn.
      for (const position of POSITIONS) keys[position] = uint64ToNumber(worn[position] ?? 0);
    }
    // None of them is new, and what is in the book the login has told.
    const { collection } = this;
    // `updateWingBag` turns `no` into `yes` for what it files. It does that in this copy, which is
    // dropped afterwards, so an old piece does not count as newly collected. Nothing may wait
    // between the swap and the return of the original.
    this.collection = { ...collection };
    this.updateWingBag(list);
    this.collection = collection;
    overallEventTarget.emit('ChangeFuncIcon');
  }

  // What the player has

  /** Callers may change it. */
  getSchemeInfoById(scheme: number): WornKeys | undefined {
    return this.#schemes.get(scheme);
  }

  getAllWingBagList(): WingRecord[] {
    return [...this.#wingBag.values()].flat();
  }

  getWingBagListByPos(position: number): WingRecord[] {
    return this.#wingBag.get(position) ?? [];
  }

  getAllWingBagListExceptEquiped(): WingRecord[] {
    return POSITIONS.flatMap(position => this.getWingBagListExceptEquiped(position));
  }

  getWingBagListExceptEquiped(position: number): WingRecord[] {
    // A piece worn in any scheme is left out, not just one in the shown scheme.
    return this.getWingBagListByPos(position).filter(({ id }) => !this.isEquiped(position, id));
  }

  getWingBagListExceptEquipedByPos(position: number): WingRecord[] {
    return this.getWingBagListExceptEquiped(position);
  }

  getWingEquipByIdAndPos(id: number, position: number): WingRecord | undefined {
    return this.getWingBagListByPos(position).find(piece => piece.id === id);
  }

  getWingEquipByPosUniqueId(id: number, position: number): WingRecord | undefined {
    return this.getWingEquipByIdAndPos(id, position);
  }

  getWingEquipByUniqueId(id: number): WingRecord | undefined {
    return this.getAllWingBagList().find(piece => piece.id === id);
  }

  /**
   * An unknown key removes nothing, but the position gets its list all the same.
   */
  deleteWingBag(id: number, position: number): void {
    const pieces = this.getWingBagListByPos(position);
    this.#wingBag.set(
      position,
      pieces.filter(piece => piece.id !== id),
    );
  }

  /**
   * Does not look for duplicates: the caller removes a piece with the same key first.
   */
  #file(piece: WingRecord): void {
    const position = sys().getPosTypeById(piece.equip_id);
    this.#wingBag.set(position, [...this.getWingBagListByPos(position), piece]);
  }

  // What he wears

  getWingEquipByPos(position: number, scheme: number): number {
    return this.getSchemeInfoById(scheme)?.[position] ?? 0;
  }

  wornAt(position: number, scheme: number): WingRecord | undefined {
    return this.getWingEquipByIdAndPos(this.getWingEquipByPos(position, scheme), position);
  }

  wornIn(scheme: number): WingRecord[] {
    // Empty positions, and keys whose piece is not in the bag, drop out here, so the result can be
    // shorter than `POSITIONS`.
    return POSITIONS.flatMap(position => this.wornAt(position, scheme) ?? []);
  }

  /** 0 for a piece that is not worn. */
  getEquipedScheme(id: number): number {
    // Empty positions hold 0.
    if (id === 0) return 0;
    return SCHEMES.find(scheme => Object.values(this.getSchemeInfoById(scheme)!).includes(id)) ?? 0;
  }

  /**
   * Needs a real key: 0 would match an empty position.
   */
  isEquiped(position: number, id: number): boolean {
    return SCHEMES.some(scheme => this.getWingEquipByPos(position, scheme) === id);
  }

  isEquipedByEquipId(scheme: number, equipId: number): boolean {
    return this.wornIn(scheme).some(piece => piece.equip_id === equipId);
  }

  // Worth and attributes

  getFightScore(id: number, position: number): number {
    const piece = this.getWingEquipByIdAndPos(id, position);
    const values = piece ? attributesOf(piece, sys()) : [];
    // Each value counts by the weight of its attribute: 100 at weight 2 and 30 at weight 5 give
    // 350. A key without a piece gives 0, so callers need no case for an empty position.
    return values.reduce((sum, [attr, value]) => sum + value * sys().findByAttrId(attr), 0);
  }

  getAllNormalWingAttr(): StatsEntry[] {
    const schemes = SCHEMES.map(
      (scheme): WornScheme => ({ worn: this.wornIn(scheme), suitIdList: this.suitIdList[scheme] ?? [] }),
    );
    return totalsOfSchemes(schemes, sys());
  }

  getOtherAllNormalAttr(schemes: readonly WingSchemeRecord[] | undefined): StatsEntry[] {
    // These pieces come raw, so `recordOf` completes them first; their sets are taken as sent
    // instead of being counted anew.
    const worn = (schemes ?? []).map(
      ({ detail = [], suitIdList = [] }): WornScheme => ({ worn: detail.map(recordOf), suitIdList }),
    );
    return totalsOfSchemes(worn, sys());
  }

  getFuseAttr(): StatsEntry[] {
    return totalsOfFuses(this.fuseCount, sys());
  }

  /** For the hero's fights. */
  getBuff(): BuffData[] {
    if (!isOpen(1)) return [];
    const { sysSkill } = sysData;
    const skill = this.getIllusionSkillLv() > 0 ? sys().getSpskillCfg(this.getIllusionSkillLv()) : undefined;
    // Each buff once over all schemes, unlike set attributes, which count again in a second
    // scheme.
    const suits = buffsOfSets(this.#setsInOrder(), sys());
    const used = sys().getAdvanceCfgByLv(this.wingSkillId, this.getAdvanceLvById(this.wingSkillId));
    return [
      ...(skill ? [new BuffData(sysSkill.findBuffById(skill.buffid), skill.addAttr)] : []),
      ...suits.map(id => new BuffData(sysSkill.findBuffById(id))),
      ...(used ? [new BuffData(sysSkill.findBuffById(used.characteristicSkills))] : []),
    ];
  }

  // Sets

  /** The first scheme first, and in each the strongest sets. */
  #setsInOrder(): number[] {
    // A higher id counts as the stronger set. With 101 and 205 in scheme 1 and 310 in scheme 2 the
    // order is 205, 101, 310. `toSorted` leaves the stored lists untouched.
    return SCHEMES.flatMap(scheme => (this.suitIdList[scheme] ?? []).toSorted((a, b) => b - a));
  }

  /** Those with a buff come first, each buff once. */
  getAllAcitiveSuitIds(): number[] {
    const buffs = new Map<number, number>();
    const others: number[] = [];
    for (const id of this.#setsInOrder()) {
      const { buff, attribute } = sys().getSuitInfoBySetId(id) ?? {};
      if (buff?.[0]) {
        // The first set with a buff keeps its place, which is the strongest one of the earliest
        // scheme. A later set with the same buff is not listed, even if it has attributes.
        if (!buffs.has(buff[0])) buffs.set(buff[0], id);
      } else if (attribute?.length) others.push(id);
    }
    return [...buffs.values(), ...others];
  }

  /** Worn pieces by the active sets that they belong to and by quality, and those that belong to none. */
  getCurSchemeActiveSuitIds(scheme: number) {
    const suit_equip_list: Record<number, Record<number, number[]>> = {};
    const none_suit_list: { equip_id: number; quality: number; suitId: number }[] = [];
    for (const { equip_id } of this.wornIn(scheme)) {
      const row = sys().getWingEquipCfg(equip_id);
      if (!row) continue;
      const { quality, suitId } = row;
      // Several active sets can share a `suitId`, and a piece is then listed under each of them.
      // With sets 21 and 22 of one suit, piece 501 of quality 8 gives `{21: {8: [501]}, 22: {8:
      // [501]}}`.
      const isOfSuit = (set: number) => sys().getSuitInfoBySetId(set)?.suitId === suitId;
      const sets = (this.suitIdList[scheme] ?? []).filter(isOfSuit);
      for (const set of sets) {
        suit_equip_list[set] ??= {};
        suit_equip_list[set][quality] = [...(suit_equip_list[set][quality] ?? []), equip_id];
      }
      if (sets.length === 0) none_suit_list.push({ equip_id, quality, suitId });
    }
    // Best first; equal qualities keep the order of positions, as the sort is stable.
    none_suit_list.sort((a, b) => b.quality - a.quality);
    return { suit_equip_list, none_suit_list };
  }

  /**
   * Counts worn pieces by suit, whether or not a set is active. Qualities 8, 8 and 9 in suit 2
   * give `{2: {quality: {8: 2, 9: 1}, count: 3}}`.
   */
  getActiveSuitCunt(scheme: number): Record<number, { quality: Record<number, number>; count: number }> {
    const rows = this.wornIn(scheme).flatMap(piece => rowOf(piece) ?? []);
    const counts = [...groupBy(rows, ({ suitId }) => suitId)].map(([suitId, pieces]) => {
      const qualities = [...groupBy(pieces, ({ quality }) => quality)].map(([id, each]) => [id, each.length]);
      return [suitId, { quality: Object.fromEntries(qualities), count: pieces.length }];
    });
    const suits = Object.fromEntries(counts);
    CCLog('suit_map', suits);
    return suits;
  }

  // Looks

  getActiveSkinIdsBySuitIds(pieces: readonly Pick<WingRecord, 'equip_id'>[] | undefined): number[] {
    return sys().looksOf((pieces ?? []).map(({ equip_id }) => equip_id));
  }

  getActiveSkinIdsBySchemeId(scheme: number): number[] {
    return this.getActiveSkinIdsBySuitIds(this.wornIn(scheme));
  }

  isActivedBySchemeId(scheme: number, lookId: number): boolean {
    // The look asks for `count` pieces of quality `least` or better within one scheme: `[8, 3]` is
    // met by qualities 8, 9 and 10, but not by two pieces here and one in another scheme.
    const [least, count] = sys().getWingSkinById(lookId)?.unlock ?? [];
    if (least === undefined || count === undefined) return false;
    return this.wornIn(scheme).filter(piece => (rowOf(piece)?.quality ?? 0) >= least).length >= count;
  }

  getActiveWingSkinIdS(): number[] {
    return [...new Set(SCHEMES.flatMap(scheme => this.getActiveSkinIdsBySchemeId(scheme)))];
  }

  isWingSkinActived(lookId: number): boolean {
    return this.getActiveWingSkinIdS().includes(lookId);
  }

  /** The picture of the look on the hero, or of another. */
  getEquipedWing(lookId = this.useNormalId): { res: string; quality: number } {
    const row = sys().getWingSkinById(lookId);
    return { res: row ? DRD.icon.itemPath + row.icon : '', quality: row?.quality ?? 0 };
  }

  updateNormalWingSkin(lookId: number): void {
    this.useNormalId = lookId;
    overallEventTarget.emit('ChangeFuncIcon');
    overallEventTarget.emit('SkinSetChange', true);
  }

  getAdvanceLvById(lookId: number): number {
    // 0 until the look is unlocked, so going to level 1 is the unlocking itself.
    return this.wingData.wingAdvDetail[lookId] ?? 0;
  }

  getIllusionSkillLv(): number {
    return this.wingData.skill_lv;
  }

  /**
   * Writes into the stored login record and emits nothing; telling the views is up to the caller.
   */
  updateAdvWingInfo(lookId: number, level: number): void {
    this.wingData.wingAdvDetail[lookId] = level;
  }

  updateAdvSkillWing(lookId: number): void {
    this.wingSkillId = lookId;
  }

  // Fusing

  getMainWingAllList(): WingRecord[] {
    return this.getAllWingBagList().filter(piece => (rowOf(piece)?.quality ?? 0) >= FUSE_QUALITY);
  }

  /** What can be fused into a piece. */
  getSubWingListByPos(position: number, quality: number, except: number): WingRecord[] {
    if (quality < FUSE_QUALITY) return [];
    // Only pieces that no scheme wears, at level 0, and other than `except` can be used up.
    return this.getWingBagListExceptEquiped(position).filter(
      piece => rowOf(piece)?.quality === quality && piece.level === 0 && piece.id !== except,
    );
  }

  // Book

  getCollectionState(itemId: number): number {
    return this.collection[itemId] ?? Collected.no;
  }

  updateCollectionState(itemId: number, state: number): void {
    this.collection[itemId] = state;
  }

  getCollectPageRed(page: number): boolean {
    const suits = Object.values(sys().getWingBookList(page)).flat();
    return suits.some(({ items }) => items.some(id => this.getCollectionState(id) === Collected.yes));
  }

  // Red points

  getEquipedRedBySchemePos(scheme: number, position: number): boolean {
    // Any unworn piece will do for an empty position. A filled one is left to the checks for
    // higher quality.
    if (!isOpen(scheme) || this.getWingEquipByPos(position, scheme) > 0) return false;
    return this.getWingBagListExceptEquipedByPos(position).length > 0;
  }

  /** Whether a piece outranks the worn one. */
  getWingHighQualityRedByScheme(scheme: number, position: number, equipId: number, id: number): boolean {
    if (!isOpen(scheme) || this.isEquiped(position, id)) return false;
    const worn = rowOf(this.wornAt(position, scheme));
    // Strictly higher: against a worn 8 a 9 counts and another 8 does not. An empty position gives
    // false.
    return worn !== undefined && (sys().getWingEquipCfg(equipId)?.quality ?? 0) > worn.quality;
  }

  getEquipedHighQualityRedByScheme(scheme: number, position = 0): boolean {
    const worn = rowOf(this.wornAt(position, scheme));
    if (!isOpen(scheme) || !worn) return false;
    const pieces = this.getWingBagListExceptEquipedByPos(position);
    return pieces.some(piece => (rowOf(piece)?.quality ?? 0) > worn.quality);
  }

  getEquipedUpgradeRedBySchemePos(scheme: number, position: number): boolean {
    const worn = this.wornAt(position, scheme);
    const row = rowOf(worn);
    if (!isOpen(scheme) || !worn || !row || worn.level >= row.levelLimit) return false;
    const { wingStrPop, wingStrPopExp } = sys().wingParameter;
    // Rounded up, as material is spent whole: 250 experience at 100 apiece takes 3.
    const need = Math.ceil(sys().getWingUpLvNeedExp(worn.level, row.quality) / wingStrPopExp);
    // Without `need > 0`, a level that takes nothing would show a red point to a player who holds
    // no material.
    return need > 0 && playerData.bag.getAmount(wingStrPop) >= need;
  }

  getSchemeWingEquipRed(scheme: number): boolean {
    return POSITIONS.some(position => this.getEquipedRedBySchemePos(scheme, position));
  }

  getSchemeWingUpgradeRed(scheme: number): boolean {
    return POSITIONS.some(position => this.getEquipedUpgradeRedBySchemePos(scheme, position));
  }

  getSchemeWingHighRed(scheme: number): boolean {
    return POSITIONS.some(position => this.getEquipedHighQualityRedByScheme(scheme, position));
  }

  getAllSchemeEquipedRed(): boolean {
    return SCHEMES.some(scheme => this.getSchemeWingEquipRed(scheme));
  }

  getAllSchemeEquipedUpgradeRed(): boolean {
    return SCHEMES.some(scheme => this.getSchemeWingUpgradeRed(scheme));
  }

  getAllSchemeHighQualityRed(): boolean {
    return SCHEMES.some(scheme => this.getSchemeWingHighRed(scheme));
  }

  /** The look can be unlocked or raised. */
  getAdvancedRedPoint(lookId: number): boolean {
    return canPay(sys().getAdvanceCfgByLv(lookId, this.getAdvanceLvById(lookId) + 1));
  }

  /** The skill that all advanced looks share can be raised. */
  getWingSpSkillRedPoint(): boolean {
    return canPay(sys().getSpskillCfg(this.getIllusionSkillLv() + 1));
  }

  getAllAdvRedPoint(): boolean {
    const looks = sys().getWingSkinByType(LookType.advanced);
    return looks.some(({ id }) => this.getAdvancedRedPoint(id)) || this.getWingSpSkillRedPoint();
  }

  /** A usual look is his, and he has not seen it yet. */
  getFirstActiveSkinRedPoint(): boolean {
    // Seen looks are remembered in local storage, one entry for each look, so a look won later
    // shows its own red point.
    return this.getActiveWingSkinIdS().some(id => !getLocalStorage(seenLook(id)));
  }

  // Changes by the server

  updateWingBag(changes: readonly ItemChange[]): void {
    CCLog('====updateWingBag===', changes);
    for (const { itemId = 0, status, context, primaryKey = 0 } of changes) {
      const position = sys().getPosTypeById(itemId);
      let uniqueId = uint64ToNumber(primaryKey);
      if (status === 1) {
        // Only from `no`, so that a further copy does not bring back a reward already taken.
        if (this.getCollectionState(itemId) === Collected.no)
          this.updateCollectionState(itemId, Collected.yes);
        const piece = recordOf(decoded(context, {}));
        // The same piece can come twice, by a late answer and by a new login.
        this.deleteWingBag(piece.id, position);
        this.#file(piece);
        // An added piece is told by the key in its own record; `primaryKey` is used for removals.
        uniqueId = piece.id;
      } else if (this.#wingBag.has(position)) this.deleteWingBag(uniqueId, position);
      else continue;
      overallEventTarget.emit('WingEquipBagUpdate', EquipButton.Wing, { uniqueId, itemId });
    }
    // Once for the whole batch, while `WingEquipBagUpdate` goes out for each change applied.
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Wing);
  }

  /** The new piece has taken over the levels of the old one. */
  updateWingEquipExchange(
    reply: ReplyOf<'connector.wingHandler.onWingWearAndUpgrade'> | undefined,
    position: number,
  ): void {
    const { scheme = 0, primaryKey = 0, oldPrimaryKey = 0, newLv = 0, newVal = 0, rewardList } = reply ?? {};
    const worn = this.getSchemeInfoById(scheme);
    if (!worn) return;
    playerData.bag.showCommonReward(rewardList);
    const [id, oldId] = [uint64ToNumber(primaryKey), uint64ToNumber(oldPrimaryKey)];
    // Has to come before the levels move. If the old piece was worth 500 and the new one is worth
    // 650 with the levels, the change is 150; measured after the reset of the old piece, it would
    // come out too high.
    const before = this.getFightScore(oldId, position);
    const old = this.getWingEquipByIdAndPos(oldId, position);
    if (old) this.updateWingStrengthData(oldId, position, 0, sys().mainValueAt(old.main_id, 0));
    this.updateWingStrengthData(id, position, newLv, newVal);
    const change = this.getFightScore(id, position) - before;
    worn[position] = id;
    CCLog('==updateWingEquipExchange=totalFight===', change);
    this.#wearChanged(scheme, position, id, change);
  }

  /** `id` is 0 when the position is empty now. */
  updateWingEquipChange(scheme: number, position: number, id: number): void {
    const worn = this.getSchemeInfoById(scheme);
    if (!worn) return;
    // Taken before the key is overwritten, or both scores would be of the same piece. Taking off a
    // piece worth 500 gives -500, as key 0 has no score.
    const change = this.getFightScore(id, position) - this.getFightScore(worn[position] ?? 0, position);
    worn[position] = id;
    CCLog('==updateWingEquipChange=totalFight===', change);
    this.#wearChanged(scheme, position, id, change);
  }

  /** The sets are counted before the event, so that its listeners find the new ones. */
  #wearChanged(scheme: number, position: number, id: number, fightChange: number): void {
    this.updateWearState();
    // The number is changed before `AttrChange` tells of it.
    playerData.attr.addOrreduce(fightChange);
    overallEventTarget.emit('AttrChange');
    overallEventTarget.emit('ChangeBuffEffect');
    overallEventTarget.emit('WingEquipChange', scheme, position, id);
    overallEventTarget.emit('ChangeFuncIcon');
    overallEventTarget.emit('SkinSetChange', true);
  }

  /** What follows from the worn pieces: sets, and whether the hero may still show his look. */
  updateWearState(): void {
    // Counted anew from the worn pieces, in place of what the server sent at login.
    for (const scheme of SCHEMES)
      this.suitIdList[scheme] = sys().activeSets(this.wornIn(scheme).map(({ equip_id }) => equip_id));
    // Other kinds of look do not depend on worn pieces here and stay. A normal one stays as long
    // as any one scheme still unlocks it.
    const isNormal = sys().getWingSkinById(this.useNormalId)?.type === LookType.normal;
    if (isNormal && !this.isWingSkinActived(this.useNormalId)) this.useNormalId = 0;
  }

  /**
   * Changes the record in place and emits nothing, so callers measure the score around it and tell
   * the listeners. An unknown key is ignored.
   */
  updateWingStrengthData(id: number, position: number, level: number, mainValue: number): void {
    const piece = this.getWingEquipByIdAndPos(id, position);
    if (piece) Object.assign(piece, { level, main_val: mainValue });
  }

  /** The player has strengthened or reset a piece, which may be worn. */
  changeLevel(id: number, position: number, level: number, mainValue: number): void {
    const before = this.getFightScore(id, position);
    this.updateWingStrengthData(id, position, level, mainValue);
    // A piece that lies in the bag adds nothing to the hero, so only a worn one moves his score.
    if (this.getEquipedScheme(id) > 0) {
      playerData.attr.addOrreduce(this.getFightScore(id, position) - before);
      overallEventTarget.emit('AttrChange');
    }
    overallEventTarget.emit('WingEquipUpgrade');
  }

  updateWingFuseEquipData(
    id: number,
    subAttr: Record<number, number>,
    fuseCount: Record<number, number>,
  ): void {
    const piece = this.getWingEquipByUniqueId(id);
    // Called before and after the change, it reads the state of that moment. Fuses count whether
    // or not the piece is worn: if a worn piece goes from 400 to 460 and the fuses from 1000 to
    // 1050, the change is 110.
    const worth = () => {
      const worn = piece && this.getEquipedScheme(id) > 0 ? this.getFightScore(id, rowOf(piece)!.type) : 0;
      return worn + worthOf(pairsOf(this.getFuseAttr()));
    };
    const before = worth();
    if (piece) piece.sub_attr = subAttr;
    this.fuseCount = fuseCount;
    playerData.attr.addOrreduce(worth() - before);
    overallEventTarget.emit('AttrChange');
  }

  /** What pieces, sets and fuses give the hero; advanced looks tell of theirs themselves. */
  getAllAttr(): StatsEntry[] {
    return mergeStatsData(this.getAllNormalWingAttr(), this.getFuseAttr());
  }

  /** The light of precious pieces. */
  async loadWingQualitySpine(node: Node | null | undefined, quality: number): Promise<void> {
    // Below `FUSE_QUALITY` there is no gem, and `showGlow` is called with undefined; a higher
    // quality without an entry in `gems` takes that of `FUSE_QUALITY`.
    const gem = quality < FUSE_QUALITY ? undefined : (gems[quality] ?? gems[FUSE_QUALITY]);
    if (node) await showGlow(node, 'yuyibaoshi', gem, '加载羽翼品质特效失败');
  }
}
