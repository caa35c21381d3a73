import type { ReplyOf } from '#messages/routes';
import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { decoded, getLocalStorage, setLocalStorage, showCommonReward } from '#state/utils';
import { isSkipGuide } from '#ui/home/info/weak-guides';
import { viewManage } from '#ui/views/view-manage';
import { type GuideTFGameId, stepAfter } from '../guide/steps';
import type { TFMonsterRow, TFRandomRow } from '../rows';
import { ALL_KEYS, TFGameCostReason, type TFGameSaveKey } from '../save-keys';
import { BoxState, boxesOf } from './boxes';
import { OpenSaves } from './open-saves';
import { Pieces } from './pieces';
import { type RunState, type Saved, textOf } from './save-texts';
import type { RunElf } from './tf-sprite-data';

declare module '#state/player-data' {
  interface PlayerData {
    tfGameData: TFGameData;
  }
}

export interface LineupEntry {
  /** A kind of fairy. */
  id: number;
  /** From 0. */
  pos: number;
}

export interface ComingMonster {
  ref: TFMonsterRow;
  extra: { hp: number; atk: number };
}

/** What this device remembers. */
const Stored = {
  speedRed: 'tfgame_playtime3_red',
  speed: 'tfgame_playtime_value',
  failed: 'tfgame_failed_record',
  failedClicks: 'tfgame_failed_click_num_record',
} as const;

const storedNumber = (key: string, usual: number) => Number.parseInt(getLocalStorage(key) || `${usual}`, 10);

/** Tiles that are too large for the last free cells, by their rows of `halorandom`. */
const LARGE_TILES: ReadonlySet<number> = new Set([3, 5, 6, 7, 8, 9]);
const SMALLEST_TILE = 1;

/** How far the player has come with the fairies, his line-up, and the run that the server keeps for him. */
export class TFGameData {
  readonly tileTypeId = 100_000;
  /** Ids of pieces begin behind it: monsters count from 1, and the board notes 0 and -1 for free and closed cells. */
  readonly spriteStartId = 100_000;
  spriteAddId = 0;
  /** The kinds that take part in the run. */
  spriteRefs: RunElf[] = [];
  elfRandomPoolRefs: TFRandomRow[] = [];
  totalElfRandomWeight = 0;
  copyLevel = 1;
  copyWave = 0;
  waveIndex = 0;
  dayPass = 0;
  haloList: LineupEntry[] = [];
  /** While the player changes the line-up, it isn't filled by itself. */
  settingBattle = false;
  actHaloNum = 0;
  mapNonOpenNum = 0;
  playTime = storedNumber(Stored.speed, 1);
  playTimeFirst3Red = storedNumber(Stored.speedRed, 1);
  isFailedRecord = getLocalStorage(Stored.failed) === 'true';
  failedClickNumRecord = storedNumber(Stored.failedClicks, 0);
  loginFirstRed = true;
  /** Kinds that the player has seen in the book. */
  newElfRecords: number[] = [];
  kvRecord = new Map<TFGameSaveKey, unknown>();
  mapRecord: number[] = [];
  readonly pieces = new Pieces(this);
  readonly saves = new OpenSaves();
  /** The answer to a payment is still unknown. */
  isPaymentOpen = false;

  // The run that the server keeps

  /** False when the server does not tell. */
  async reqLoadMapper(): Promise<boolean> {
    const reply = replyOf(await gameApi.tfGameApi.reqLoadMapper());
    if (reply) this.mapRecord = reply.mapper ?? [];
    return !!reply;
  }

  async reqLoadKeyValue(keys: readonly TFGameSaveKey[]): Promise<boolean> {
    const reply = replyOf(await gameApi.tfGameApi.reqLoadKeyValue(keys));
    if (!reply) return false;
    this.kvRecord.clear();
    this.#read(keys, reply.value ?? []);
    return true;
  }

  /** What is empty counts as nothing. */
  #read(keys: readonly TFGameSaveKey[], texts: readonly string[]): void {
    for (const [i, key] of keys.entries()) {
      const text = texts[i];
      const value = text && (key === 'Info' ? decoded<object>(text, {}) : decoded<object[]>(text, []));
      if (value && Object.keys(value).length > 0) this.kvRecord.set(key, value);
      else this.kvRecord.delete(key);
    }
  }

  /** Board and texts; false, with a tip, when one of them did not come: what is there must not be overwritten. */
  async loadRun(): Promise<boolean> {
    const isWhole =
      (await this.reqLoadMapper()) &&
      (await this.reqLoadKeyValue(ALL_KEYS)) &&
      // Without a line-up a run would have no fairies.
      (this.haloList.length > 0 || (await this.requestFightList()));
    if (isWhole) this.saves.apply();
    else viewManage.showTips('存档读取失败，请稍后再试');
    return isWhole;
  }

  getKVRecord<Key extends TFGameSaveKey>(key: Key): Saved[Key] | undefined {
    return this.kvRecord.get(key) as Saved[Key] | undefined;
  }

  getMapRecord(): readonly number[] {
    return this.mapRecord;
  }

  hasFight(): boolean {
    return this.kvRecord.has('Info');
  }

  initSpriteAddId(): void {
    this.spriteAddId = this.getKVRecord('Info')?.spriteAddId ?? 0;
  }

  getNewId(): number {
    this.spriteAddId++;
    return this.spriteStartId + this.spriteAddId;
  }

  clearAllRecordData(): void {
    this.kvRecord.clear();
    this.mapRecord = [];
    // Texts of the next run don't take its place: only this tells the server that one has ended.
    this.saves.add({
      parts: [...ALL_KEYS, 'end'],
      send: () => gameApi.tfGameApi.reqClearKeyValue(ALL_KEYS),
      apply: () => this.kvRecord.clear(),
    });
    this.saveMap([]);
  }

  saveMap(cells: readonly number[]): void {
    this.saves.add({
      parts: ['map'],
      send: () => gameApi.tfGameApi.reqSaveMapper(cells),
      apply: () => {
        this.mapRecord = [...cells];
      },
    });
  }

  saveRecord(keys: readonly TFGameSaveKey[], state: RunState): void {
    const texts = keys.map(key => textOf(key, state, this.spriteRefs, this.spriteAddId));
    this.saves.add({
      parts: keys,
      send: () => gameApi.tfGameApi.reqSaveKeyValue(keys, texts),
      apply: () => this.#read(keys, texts),
    });
  }

  // What a run is made of

  /** From what has been loaded, or anew. */
  beginRun(): void {
    this.initSpriteAddId();
    this.setOnFightElfRefs();
  }

  /** A run that goes on keeps the kinds that it began with. */
  setOnFightElfRefs(): void {
    const { sysHalo, sysTFGame } = sysData;
    const { haloData } = playerData;
    const rowsOf = (type: number) => sysTFGame.haloElfRef.get(type) ?? [];
    const saved = this.getKVRecord('SpriteRef');
    const kinds = saved?.length
      ? saved
      : this.haloList.map(({ id }) => ({
          type: id,
          lvAdvance: haloData.getAdvanceLvById(id),
          maxLevel: sysHalo.getHaloStrengthenCfgByLv(haloData.getEnhanceLvAndExpById(id).lv)?.elfEntrys ?? 1,
        }));
    this.spriteRefs = kinds.flatMap(({ type, lvAdvance, maxLevel }) => {
      const cfg = rowsOf(type)[maxLevel - 1];
      return cfg ? [{ type, maxLevel, lvAdvance, cfg }] : [];
    });
    this.setMapOpenMark(this.getMapRecord().map(cell => (cell === -1 ? 0 : 1)));
    this.setRandomElfPool();
  }

  /** 1 for an open cell, 0 for a closed one. */
  setMapOpenMark(marks: readonly number[]): void {
    this.mapNonOpenNum = marks.filter(mark => mark === 0).length;
  }

  setRandomElfPool(): void {
    const fits = (id2: number) =>
      id2 === SMALLEST_TILE || this.mapNonOpenNum > (LARGE_TILES.has(id2) ? 5 : 3);
    this.elfRandomPoolRefs = sysData.sysTFGame.haloRandomRef.filter(({ id2, Mark }) =>
      Mark === 0 ? fits(id2) : this.spriteRefs.some(({ type }) => type === Mark),
    );
    this.totalElfRandomWeight = this.elfRandomPoolRefs.reduce((sum, { weight }) => sum + weight, 0);
  }

  getWaveMonsterRef(chapter: number, wave: number): ComingMonster[] {
    const { sysTFGame } = sysData;
    const row = sysTFGame.getChapterWaveRef(chapter, wave);
    return [row?.Monstercamp1, row?.Monstercamp2, row?.Monstercamp3].flatMap(camp => {
      const [id = 0, hp = 0, atk = 0, count = 0] = camp ?? [];
      const ref = sysTFGame.haloElfMonsterRef.get(id);
      return ref ? Array.from({ length: count }, () => ({ ref, extra: { atk, hp } })) : [];
    });
  }

  // Payments

  priceOf(reason: TFGameCostReason): ItemPair {
    const { advancedRefreshCost, refreshEntryCost, getEntryCost, reviveCost } = sysData.sysHalo.haloParameter;
    const { RefreshSprite, RefreshTerm, GetAllTerm, Revive } = TFGameCostReason;
    return {
      [RefreshSprite]: advancedRefreshCost,
      [RefreshTerm]: refreshEntryCost,
      [GetAllTerm]: getEntryCost,
      [Revive]: reviveCost,
    }[reason];
  }

  /** True once it has been paid, also when the answer was lost on its way. */
  async reqCostItems(reason: TFGameCostReason): Promise<boolean> {
    const [itemId, amount] = this.priceOf(reason);
    const before = playerData.bag.getAmount(itemId);
    if (before < amount) {
      viewManage.showTips(`${sysData.sysItem.getItemCfg(itemId)?.name ?? ''}不足`);
      return false;
    }
    this.isPaymentOpen = false;
    const result = await gameApi.tfGameApi.reqCostItems(reason, [{ id: itemId, num: amount }]);
    if (outcomeOf(result) === 'refused') return false;
    if (outcomeOf(result) === 'done') {
      playerData.bag.reducePopNum(itemId, amount);
      return true;
    }
    // What comes first on the new connection is the bag as it is now.
    this.isPaymentOpen = !(await this.requestBasicCopyInfo());
    return playerData.bag.getAmount(itemId) <= before - amount;
  }

  // Progress

  /** The highest open chapter: who has passed the last one stays there. */
  get chapter(): number {
    return Math.min(this.copyLevel, sysData.sysTFGame.haloElfChapterRef.length);
  }

  /** Null while the function is closed, or when the server does not tell. */
  async requestBasicCopyInfo(): Promise<ReplyOf<'connector.tacticalHandler.basicCopyInfo'> | null> {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.TACTICAL_FAIRIES)) return null;
    const reply = replyOf(await gameApi.tfGameApi.reqBasicCopyInfo());
    if (!reply) return null;
    const { copyLevel = 1, copyWave = 0, waveIndex = 0, dayPass = 0 } = reply;
    this.copyLevel = copyLevel;
    this.copyWave = copyWave;
    this.waveIndex = waveIndex;
    this.dayPass = dayPass;
    return reply;
  }

  async requestWaveReward(): Promise<boolean> {
    const reply = replyOf(await gameApi.tfGameApi.reqWaveReward());
    if (!reply) return false;
    const { waveIndex, rewards = [] } = reply;
    const boxes = boxesOf(sysData.sysTFGame.haloElfChapterRef, this);
    // One claim opens all that have been reached.
    this.waveIndex = waveIndex ?? boxes.filter(({ state }) => state !== BoxState.closed).length;
    void playerData.bag.resultData(rewards);
    // Without a word of what was in them, the next login tells it.
    if (rewards.length > 0) showCommonReward(rewards);
    else gameApi.catchUp();
    return true;
  }

  get isSpentToday(): boolean {
    return this.dayPass >= sysData.sysHalo.haloParameter.Maxpass;
  }

  // The line-up

  async requestFightList(): Promise<boolean> {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.TACTICAL_FAIRIES)) return false;
    const reply = replyOf(await gameApi.tfGameApi.reqFightList());
    if (!reply) return false;
    this.haloList = (reply.fightList ?? []).map(({ id = 0, pos = 0 }) => ({ id, pos }));
    this.checkNeedInitHaloList();
    return true;
  }

  async requestFightListChanged(list: readonly LineupEntry[]): Promise<boolean> {
    return !!replyOf(await gameApi.tfGameApi.reqFightListChanged(list));
  }

  /** Whether the player has the halo that the kind comes from. */
  getZhenLock(_type: number, id: number): boolean {
    return playerData.haloData.isLock(id);
  }

  /** Kinds that may join the line-up. */
  availableElfs(): number[] {
    const { sysHalo, sysTFGame } = sysData;
    return [...sysTFGame.haloElfRef.keys()].filter(id => {
      const look = sysHalo.getHaloAppearanceById(id);
      return sysHalo.haloParameter.initialElf.includes(id) || (!!look && this.getZhenLock(look.type, id));
    });
  }

  unlockedPositions(): number {
    const { sysTFGame } = sysData;
    const places = Array.from({ length: sysTFGame.positions }, (_, i) => i + 1);
    return places.filter(place => this.copyLevel >= sysTFGame.getPosNeedPassId(place)).length;
  }

  /** Fills an empty line-up. True when somebody more could join. */
  checkNeedInitHaloList(): boolean {
    if (this.settingBattle) return false;
    const [places, available] = [this.unlockedPositions(), this.availableElfs()];
    this.actHaloNum = available.length;
    if (this.haloList.length > 0) return this.haloList.length < Math.min(places, available.length);
    this.haloList = available.slice(0, places).map((id, pos) => ({ id, pos }));
    void this.requestFightListChanged(this.haloList);
    return false;
  }

  // Red points

  getChapterRed(): boolean {
    return boxesOf(sysData.sysTFGame.haloElfChapterRef, this).some(
      ({ state }) => state === BoxState.claimable,
    );
  }

  /** A free place that somebody could take, or a kind that the player has not seen yet. */
  getBookRed(): boolean {
    // An empty line-up has not been loaded yet: it must not be filled over the one that the server keeps.
    const isLoaded = this.haloList.length > 0;
    return (
      (isLoaded && this.checkNeedInitHaloList()) ||
      this.availableElfs().some(id => !this.newElfRecords.includes(id))
    );
  }

  getRed(): boolean {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.TACTICAL_FAIRIES)) return false;
    return (this.loginFirstRed && !this.isSpentToday) || this.getChapterRed() || this.getBookRed();
  }

  /** The player has been there since he logged in. */
  setLoginFirstRed(): void {
    this.loginFirstRed = false;
  }

  /** Only those that come from now on are new. */
  initNewElfRecord(): void {
    this.newElfRecords = this.availableElfs();
  }

  // This device

  setPlayTime(speed: number): void {
    this.playTime = speed;
    setLocalStorage(Stored.speed, `${speed}`);
  }

  setPlayTimeFirst3Red(red: number): void {
    this.playTimeFirst3Red = red;
    setLocalStorage(Stored.speedRed, `${red}`);
  }

  setFailedRecord(isFailed: boolean): void {
    this.isFailedRecord = isFailed;
    setLocalStorage(Stored.failed, `${isFailed}`);
  }

  getFailedClickNumRecord(): number {
    return this.failedClickNumRecord;
  }

  setFailedClickNumRecord(count: number): void {
    this.failedClickNumRecord = count;
    setLocalStorage(Stored.failedClicks, `${count}`);
  }

  // The guide

  get guideStep(): number {
    return playerData.guideData[GuideType.TFGame] ?? 0;
  }

  reqRecordGuide(step: GuideTFGameId): void {
    if (this.guideStep < step) playerData.setGuideData(GuideType.TFGame, step);
  }

  /** Whether the step is the next one; `caller` helps those who look for a fault. */
  checkIsGuide(step: GuideTFGameId, _caller = ''): boolean {
    return !isSkipGuide() && stepAfter(this.guideStep) === step;
  }
}
