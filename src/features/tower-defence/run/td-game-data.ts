import { loadBundle } from '#engine/bundles';
import type { Sprite } from '#engine/ui/sprite';
import type { PetRow } from '#features/pets/rows';
import { CCError } from '#startup/cc-log';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';
import { between } from '#state/utils';
import { ViewEvent } from '#ui/views/view-object';
import type { Bonus, TDAttrAddRow, TDPetRow } from '../rows';
import { BUNDLE, openInRun } from '../views/open';
import { TDTaskType } from './task-types';
import type { TDGameCtrl } from './td-game-ctrl';
import type { TDNoticeText } from './td-notice-text';

/** Money of a run. Each begins with new one. */
export const TDBagItem = { SUMMON_COINS: 1051, LUCK_COINS: 1052 } as const;

/** What can be enhanced: the pets of a quality, or the odds of summons. */
export const TDEnhType = { RARE_PET: 1, EXCEL_PET: 2, LEGENDS_MYTHS_PET: 3, SUMMON_PROB: 4 } as const;
export type TDEnhType = (typeof TDEnhType)[keyof typeof TDEnhType];

export const TDStatsType = {
  TOTAL_DAMAGE: 1,
  TOTAL_KILL: 2,
  TOTAL_BOSS_KILL: 3,
  TOTAL_HUNTING_KILL: 4,
  CALL_PET: 5,
  TOTAL_RANDOM_CALL_COUNT: 6,
  RANDOM_CALL_PET: 7,
  QUALITY_ENH_COUNT: 8,
  SUMMON_PROB_ENH_COUNT: 9,
} as const;
export type TDStatsType = (typeof TDStatsType)[keyof typeof TDStatsType];

const { TOTAL_DAMAGE, CALL_PET, RANDOM_CALL_PET } = TDStatsType;
type PetList = typeof CALL_PET | typeof RANDOM_CALL_PET;

/** From this quality on, pets are called with others. */
export const MYTH = 7;

const [WORST, BEST] = [3, 6];

/** Seconds for which a new pet is announced. */
const ANNOUNCED = { myth: 1, usual: 0.5 };

const isOwned = (petId: number) => playerData.bag.getAmount(petId) > 0;
const table = () => sysData.sysTowerDefend;
const petRows = (ids: readonly number[]): PetRow[] => ids.flatMap(id => sysData.sysPet.findById(id) ?? []);

/** One run: its money, what has been enhanced, what is counted, and which pets can come. */
export class TDGameData {
  /** The run under way, or the last one. */
  static instance: TDGameData | null = null;

  readonly tdBagData: Map<number, number>;
  /** Pets that can stand on the stage. */
  petStageMax = 0;
  summonCount = 0;
  readonly enhLvData = new Map<TDEnhType, number>(Object.values(TDEnhType).map(type => [type, 1]));
  tdGameCtrl: TDGameCtrl | null = null;
  /** Waves that have begun. */
  waveNum = 0;
  /** The best wave that had been passed before. */
  alreadPassWave: number;
  /** The wave of the last boss who has fallen in this run. */
  passWaveNum = 0;
  readonly statsData = new Map<TDStatsType, number | number[]>();
  /** What the draws of the player are worth. */
  readonly currExtraSummonAttr: TDAttrAddRow | undefined;
  tdNotice: TDNoticeText | null = null;
  readonly needShowPetTips: number[] = [];
  _isShowPetTips = false;

  constructor(readonly extraSummonCount: number) {
    const { SUMMON_COINS, LUCK_COINS } = TDBagItem;
    this.tdBagData = new Map([
      [SUMMON_COINS, table().tdMainConfig.initial[1]],
      [LUCK_COINS, 0],
    ]);
    const bonuses = table().tdCompanionlevelAttrAddRef;
    const missed = bonuses.findIndex(({ callTimes }) => callTimes > extraSummonCount);
    this.currExtraSummonAttr = bonuses[(missed < 0 ? bonuses.length : missed) - 1];
    this.alreadPassWave = playerData.role._roleData.copyScore?.[FbId.towerDefend] ?? 0;
  }

  get currPetStage(): number {
    return this.tdGameCtrl?.getHeroStageCount() ?? 0;
  }

  amountOf(itemId: number): number {
    return this.tdBagData.get(itemId) ?? 0;
  }

  /** Below 0 to pay; whoever pays has looked first whether there is enough. */
  resultBagItem(itemId: number, change: number): void {
    const amount = this.amountOf(itemId);
    this.tdBagData.set(itemId, amount + change);
    overallEventTarget.emit('TowerDefendItemUpdate', { itemId, amount, addAmount: change });
    if (change <= 0) return;
    overallEventTarget.emit('TowerDefendTaskUpdate', {
      type: TDTaskType.GET_COINS,
      itemId,
      amount: change,
    });
  }

  // Summons

  getCurrLevelSummonQuality(): number {
    const row = table().tdSummonConfig[this.levelOf(TDEnhType.SUMMON_PROB) - 1];
    if (!row) return 0;
    const weights = [row.qualityWeight3, row.qualityWeight4, row.qualityWeight5, row.qualityWeight6];
    const drawn = between(
      0,
      weights.reduce((sum, weight) => sum + weight, 0),
    );
    let sum = 0;
    const place = weights.findIndex(weight => {
      sum += weight;
      return drawn <= sum;
    });
    return place < 0 ? 0 : WORST + place;
  }

  getRandomPetByQuality(quality: number): PetRow | undefined {
    const pets = this.petsOf(quality);
    return sysData.sysPet.findById(pets[between(0, pets.length - 1)] ?? 0);
  }

  /** What a summon of a quality can bring. */
  petsOf(quality: number): readonly number[] {
    if (quality < WORST || quality > BEST) return [];
    return table().tdMainConfig[`qualityDrop${quality as 3 | 4 | 5 | 6}`] ?? [];
  }

  getCurrLevelSummonResult(): PetRow | undefined {
    return this.getRandomPetByQuality(this.getCurrLevelSummonQuality());
  }

  checkHeroIsFull(): boolean {
    return this.currPetStage >= this.petStageMax;
  }

  // Myth pets

  #myths(): TDPetRow[] {
    return table().tdAttrConfig.filter(({ summon }) => summon);
  }

  /** Those of the player, each with its most stars, and the free ones that he does not have. */
  getAllCanCallPet(): PetRow[] {
    const owned = this.#myths().filter(
      ({ companion }) => isOwned(companion) && !this.checkSameArchPet(companion),
    );
    // Pets without a mark have no other stars: each stands for itself.
    const known = new Set(owned.map(({ companion, Mark }) => Mark || companion));
    const free = table().tdMainConfig.Freecompanion.filter(id => !known.has(markOf(id) || id));
    return petRows([...owned.map(({ companion }) => companion), ...free]);
  }

  /** One of each kind: that of the player, or the free one, or else the first. */
  getAllMythPet(): PetRow[] {
    const { Freecompanion } = table().tdMainConfig;
    const shown = new Map<number, number>();
    for (const { companion, Mark = 0 } of this.#myths().reverse()) {
      if (shown.has(Mark)) continue;
      const stars = [...(table().tdPetArchTypeMap.get(Mark) ?? [])].reverse();
      const best = stars.find(row => isOwned(row.companion) || Freecompanion.includes(row.companion));
      shown.set(Mark, best?.companion ?? companion);
    }
    return petRows([...shown.values()]);
  }

  /** Myth pets of the player that are called with this one. */
  getAllCanComboPet(petId: number): number[] {
    return this.#myths()
      .filter(({ companion, summon }) => summon!.includes(petId) && isOwned(companion))
      .flatMap(({ companion }) => (this.checkSameArchPet(companion) ? [] : [companion]));
  }

  /** The player has the same pet with more stars. */
  checkSameArchPet(petId: number): boolean {
    const row = table().tdAttrConfigMap.get(petId);
    const stars = table().tdPetArchTypeMap.get(row?.Mark ?? 0) ?? [];
    return stars.some(({ companion, lv }) => lv > row!.lv && isOwned(companion));
  }

  /** A myth pet can be called once `curr` has reached `need`. */
  getCallMythCondition(petId: number): { need: number; curr: number } {
    const wanted = table().tdAttrConfigMap.get(petId)?.summon ?? [];
    const isThere = (id: number, place: number) => {
      const least = wanted.slice(0, place + 1).filter(each => each === id).length;
      return (this.tdGameCtrl?.getHeroStageCount(id) ?? 0) >= least;
    };
    return { need: wanted.length, curr: wanted.filter(isThere).length };
  }

  // Enhancements

  getEnhTypeByPetQuality(quality: number): TDEnhType | undefined {
    if (quality < 1 || quality > 8) return undefined;
    if (quality <= 4) return TDEnhType.RARE_PET;
    return quality === 5 ? TDEnhType.EXCEL_PET : TDEnhType.LEGENDS_MYTHS_PET;
  }

  levelOf(type: TDEnhType): number {
    return this.enhLvData.get(type) ?? 1;
  }

  getLv({ quality }: Pick<PetRow, 'quality'>): number {
    const type = this.getEnhTypeByPetQuality(quality);
    return type ? this.levelOf(type) : 1;
  }

  getExtraSummonAttr(quality: number): readonly Bonus[] {
    const row = this.currExtraSummonAttr;
    return row ? [...(row.qualityall ?? []), ...(bonusOf(row, quality) ?? [])] : [];
  }

  // Statistics

  setStatsData(type: typeof TOTAL_DAMAGE | PetList, value: number): void;
  setStatsData(type: Exclude<TDStatsType, typeof TOTAL_DAMAGE | PetList>): void;
  setStatsData(type: TDStatsType, value = 0): void {
    if (type === TOTAL_DAMAGE) this.statsData.set(type, value);
    else if (type === CALL_PET || type === RANDOM_CALL_PET) {
      this.statsData.set(type, [...this.petsIn(type), value]);
    } else this.statsData.set(type, this.countOf(type) + 1);
  }

  countOf(type: Exclude<TDStatsType, PetList>): number {
    return (this.statsData.get(type) as number | undefined) ?? 0;
  }

  petsIn(type: PetList): readonly number[] {
    return (this.statsData.get(type) as number[] | undefined) ?? [];
  }

  // New pets are announced one after the other.

  showPetTips(petId: number): void {
    this.needShowPetTips.push(petId);
    if (!this._isShowPetTips) this.checkNeedShowPetTips();
  }

  checkNeedShowPetTips(): void {
    const petId = this.needShowPetTips.shift();
    if (petId === undefined) return;
    this._isShowPetTips = true;
    const quality = sysData.sysPet.findById(petId)?.quality ?? 0;
    openInRun('towerDefendCallQualityTipsView', view => {
      view.setEventCallback(event => {
        if (event !== ViewEvent.close) return;
        this._isShowPetTips = false;
        this.checkNeedShowPetTips();
      });
      view.show();
      view.init(petId, quality >= MYTH ? ANNOUNCED.myth : ANNOUNCED.usual);
    });
  }

  /** A picture of the bundle of the tower defence. */
  static async setTDSprite(sprite: Sprite | null | undefined, path: string): Promise<void> {
    if (!sprite?.valid || !path) return;
    const bundle = await loadBundle(BUNDLE);
    if (bundle instanceof Error) {
      CCError(`loadBundle error : ${BUNDLE}`, path, bundle);
      return;
    }
    const frame = await bundle.load('frame', `${path}/spriteFrame`);
    if (frame instanceof Error) CCError(path, frame);
    else if (sprite.valid) {
      sprite.frame = frame;
      sprite.material = '';
    }
  }
}

/** The kind of a starred pet. */
const markOf = (petId: number) => table().tdAttrConfigMap.get(petId)?.Mark;

export const bonusOf = (row: TDAttrAddRow, quality: number): readonly Bonus[] | undefined =>
  row[`quality${quality}` as keyof Omit<TDAttrAddRow, 'callTimes'>];

/** The run under way. Only what lives in one may ask. */
export const run = (): TDGameData => TDGameData.instance!;
