/*
 * Indexes the pet tables once and answers questions about them, many against what the player holds
 * at that moment. The constructor builds maps by id, type, quality and mark; lookups read these,
 * while questions about ownership ask `playerData` on each call and keep nothing. Joining, stars
 * and the line-up each have a check that `isRedTitle` gathers into the red points. A separate part
 * adds up the pets of a fight record and passes their values through the relic buffs.
 */
import type { BuffData } from '#battle/buffs/buff-data';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { type DisplayItem, groupBy, WHOLE } from '#state/utils';
import { openPlaces, placeState } from '../stages/stage-places';
import { type CompoundPreview, compoundPreview } from './compound/compound';
import { type PetPower, raisedByRelics } from './relic-change';
import type {
  PetConfig,
  PetMergeRow,
  PetQualityRow,
  PetRow,
  PetSkillRow,
  PetStarRow,
  PetSuggestRow,
} from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysPet: SysPet;
  }
}

/** From the seventh quality on, pets have stars. */
export const isStarred = (quality: number): boolean => quality >= 7;

/** A pet of a fight record; type 1 fights itself. */
interface Companion {
  id?: number;
  type?: number;
  /** Its level. */
  value?: number;
}

/** The pet tables, and what they mean for this player. */
export class SysPet {
  /**
   * Also the star by which `getTopForm` knows the last form, so it has to agree with the highest
   * `lv` in the table.
   */
  readonly petMaxStarLv = 10;
  readonly refStarList: readonly PetRow[];
  readonly upgrade: readonly { id: number }[];
  readonly maxPetLv: number;
  readonly qualitylist: readonly PetQualityRow[];
  /** What pets say. */
  readonly textRef: readonly { text: string }[];
  readonly upgradeStar: readonly PetStarRow[];
  readonly skillRef: readonly PetSkillRow[];
  readonly suggestLineupRef: readonly PetSuggestRow[];
  readonly petFustionConfigs: readonly PetMergeRow[];
  readonly craftnum: number;
  readonly textInterval: readonly number[];
  readonly petQualityMap: ReadonlyMap<number, PetRow[]>;
  readonly petTypeMap: ReadonlyMap<number, PetRow[]>;
  /** Starred pets by their `Mark`. */
  readonly petArchTypeMap: ReadonlyMap<number, PetRow[]>;
  readonly petFusionMap: ReadonlyMap<number, PetMergeRow>;
  readonly #positions: PetConfig['positions'];
  readonly #pets: ReadonlyMap<number, PetRow>;
  readonly #stars: ReadonlyMap<number, PetStarRow>;
  readonly #skills: ReadonlyMap<number, PetSkillRow>;

  constructor(configuration: Configuration) {
    const { upgradeConsumptionRef = [], companionMergeRef, companionPositionRef } = configuration;
    const { compound, textCd, positions } = configuration.companionConfigRef;
    this.refStarList = configuration.companionStarRef;
    this.upgrade = upgradeConsumptionRef;
    // Takes the last row for the highest level, so the table must be in rising order; an empty one
    // gives 0.
    this.maxPetLv = this.upgrade.at(-1)?.id ?? 0;
    this.qualitylist = configuration.companionQualityRef;
    this.textRef = configuration.companionTextRef;
    this.upgradeStar = configuration.companionStarLvRef;
    this.skillRef = configuration.companionSkillRef;
    this.suggestLineupRef = companionPositionRef;
    this.petFustionConfigs = companionMergeRef;
    this.craftnum = compound;
    this.textInterval = textCd;
    this.#positions = positions;
    const starred = this.refStarList.filter(({ quality }) => isStarred(quality));
    this.petQualityMap = groupBy(this.refStarList, ({ quality }) => quality);
    this.petTypeMap = groupBy(this.refStarList, ({ type }) => type);
    this.petArchTypeMap = groupBy(starred, ({ Mark }) => Mark);
    this.petFusionMap = new Map(companionMergeRef.map(row => [row.id, row]));
    this.#pets = new Map(this.refStarList.map(row => [row.id, row]));
    // Keyed by the pet and not by the row's own id. A second row for the same pet would replace
    // the first.
    this.#stars = new Map(this.upgradeStar.map(row => [row.companion, row]));
    this.#skills = new Map(this.skillRef.map(row => [row.id, row]));
  }

  findById(petId: number): PetRow | undefined {
    return this.#pets.get(petId);
  }

  getRefList(): readonly PetRow[] {
    return this.refStarList;
  }

  getPetListByType(type: number): PetRow[] {
    // For a known type this is the array held in the map, so callers must not sort or change it.
    return this.petTypeMap.get(type) ?? [];
  }

  /** The pet of a type that has all stars. */
  getTopForm(type: number): PetRow | undefined {
    return this.getPetListByType(type).find(({ id }) => this.starOf(id) === this.petMaxStarLv);
  }

  /** Each pet has one row, whatever the level. */
  getPetUpgradeStarInfo(_level: number, petId: number): PetStarRow | undefined {
    return this.#stars.get(petId);
  }

  getPetUpgradeStarInfoById(rowId: number): PetStarRow | undefined {
    // Takes the id of the row itself, which the map does not know, hence the search.
    return this.upgradeStar.find(({ id }) => id === rowId);
  }

  /** The starred forms of a model by their stars. */
  getPetSameModelList(model: string): PetRow[] {
    const forms = this.refStarList.filter(({ modle, quality }) => modle === model && isStarred(quality));
    // `filter` has made a new array, so the table keeps its order, on which `getIdIndex` and the
    // sorting of held pets rely.
    return forms.sort((a, b) => this.starOf(a.id) - this.starOf(b.id));
  }

  getPetSkillRefById(skillId: number): PetSkillRow | undefined {
    return this.#skills.get(skillId);
  }

  findByIdQuality(quality: number): PetQualityRow | undefined {
    return this.qualitylist.find(({ id }) => id === quality);
  }

  getPetQualityColor(quality: number): string {
    return sysData.sysEquip.fingColorId(quality)?.colour ?? '#ffffff';
  }

  starOf(petId: number): number {
    // Gives 0 both for star 0 and for a pet without a row.
    return this.#stars.get(petId)?.lv ?? 0;
  }

  /** The later one of the table comes first where nothing else decides. */
  getIdIndex(petId: number): number {
    return this.refStarList.findIndex(({ id }) => id === petId);
  }

  // What the player has

  getUsedAll(): number[] {
    return this.refStarList.flatMap(({ id }) => (playerData.bag.getAmount(id) > 0 ? [id] : []));
  }

  getSortPetList(lowest = 0): PetRow[] {
    const owned = this.refStarList.filter(
      ({ id, quality }) => quality >= lowest && playerData.bag.getAmount(id) > 0,
    );
    // Sorting is stable, so after the reversal equal pets stay with the later table row first.
    // Quality 8 with star 3 comes before quality 8 with star 1, and both before quality 7 with
    // star 9.
    return owned.reverse().sort((a, b) => b.quality - a.quality || this.starOf(b.id) - this.starOf(a.id));
  }

  /** The best of each type, as many as there are open positions. */
  sortPet(): { id: number }[] {
    const { pet } = playerData;
    // Quality decides first, then the player's level of the pet, then the later place in the
    // table.
    const order = (a: PetRow, b: PetRow) =>
      b.quality - a.quality ||
      pet.getPetLv(b.id) - pet.getPetLv(a.id) ||
      this.getIdIndex(b.id) - this.getIdIndex(a.id);
    const owned = this.getUsedAll().map(id => this.findById(id)!);
    // The groups are fresh arrays with at least one pet each, so sorting them in place and taking
    // the first is sound.
    const best = [...groupBy(owned, ({ type }) => type).values()].map(pets => pets.sort(order)[0]!);
    return best
      .sort(order)
      .slice(0, this.getlockPetPosNum())
      .map(({ id }) => ({ id }));
  }

  /** Positions count from 1. */
  unlockPetPos(position: number): { type: boolean; optips: string } {
    return placeState(this.#positions, position);
  }

  getlockPetPosNum(): number {
    return openPlaces(this.#positions);
  }

  get positionCount(): number {
    // Counts all positions, open or not; `getlockPetPosNum` counts just the open ones.
    return this.#positions.length;
  }

  // Joining and stars

  oneKeySynPetByType(type: number): CompoundPreview {
    // Works on one type at a time, so pets of one type never pay for another.
    return compoundPreview(this.getPetListByType(type), id => playerData.bag.getAmount(id));
  }

  checkPetTypeCanSyn(type: number): boolean {
    return this.oneKeySynPetByType(type).synNewPet.length > 0;
  }

  getAllPetCanSynType(): number[] {
    return [...this.petTypeMap.keys()].filter(type => this.checkPetTypeCanSyn(type));
  }

  onKeySynAllPet(): { allSynCosePet: DisplayItem[]; allSynNewPet: DisplayItem[] } {
    // Types that yield no new pet are left out, and with them their costs.
    const all = this.getAllPetCanSynType().map(type => this.oneKeySynPetByType(type));
    return {
      allSynCosePet: all.flatMap(({ syncCostPet }) => syncCostPet),
      allSynNewPet: all.flatMap(({ synNewPet }) => synNewPet),
    };
  }

  checkPetCanStarUp(petId: number): boolean {
    const row = this.#stars.get(petId);
    // Ends here without a row, without a next form, at the last star or when the pet is not held.
    // Otherwise every cost must be met: a price of 2 copies of itself takes 3 held. A row without
    // a cost passes.
    if (!row?.upId || row.lv >= this.petMaxStarLv || playerData.bag.getAmount(petId) === 0) return false;
    // The pet itself is not its own price.
    return (row.consume ?? []).every(
      ([itemId, count]) => playerData.bag.getAmount(itemId) - Number(itemId === petId) >= count,
    );
  }

  checkIsPetCanStarUp(): boolean {
    return this.getUsedAll().some(id => this.checkPetCanStarUp(id));
  }

  // Red points

  /** `False` stays true while nothing waits. */
  isRedTitle() {
    const red = { False: true, up: false, used: false, cratf: false, codex: false };
    const { sysFuncOpen } = sysData;
    // While pets are not open yet, the untouched defaults go back and nothing is marked.
    if (!sysFuncOpen.IsOpenFunction(Functions.PETS)) return red;
    red.used = this.#hasFreePosition() || this.#hasBetterPet();
    red.up = this.checkIsPetCanStarUp();
    red.cratf = this.getAllPetCanSynType().length > 0;
    red.codex = hasDot(Functions.PET_HANDBOOK);
    // Has to come last, as it is derived from the four flags above.
    red.False = !(red.used || red.up || red.cratf || red.codex);
    return red;
  }

  #hasFreePosition(): boolean {
    const { pet } = playerData;
    // A free position alone is not enough; there must also be a held pet that is not deployed.
    return pet.getUpIpos().length > 0 && this.getUsedAll().some(id => !pet.getPetUsedType(id));
  }

  #hasBetterPet(): boolean {
    return playerData.pet.getIScheme().some(({ id }) => {
      const deployed = this.findById(id);
      if (!deployed) return false;
      // A starred pet is beaten only by more stars, an unstarred one by higher quality. Against
      // star 5, a form with star 6 counts; an unstarred pet has star 0 and never does.
      const isBetter = (other: PetRow) =>
        isStarred(deployed.quality)
          ? this.starOf(other.id) > this.starOf(id)
          : other.quality > deployed.quality;
      // Only the same type is searched, so a stronger pet of another type raises no red point
      // here.
      return this.getPetListByType(deployed.type).some(
        other =>
          !playerData.pet.getPetUsedType(other.id) &&
          playerData.bag.getAmount(other.id) > 0 &&
          isBetter(other),
      );
    });
  }

  // Fights

  /** What the pets of a fight record do together. */
  getNowAnyAttr(
    companions: readonly Companion[] | undefined,
    buffs: readonly BuffData[],
  ): { injury: number; atkSpeed: number } {
    const main = companions?.find(({ type }) => type === 1);
    const row = this.#stars.get(main?.id ?? 0);
    // Without a main pet that has a row, the assists do not count either.
    if (!companions || !row) return { injury: WHOLE, atkSpeed: WHOLE };
    // Assists with an unknown id turn into an empty list and vanish from the sum.
    const assists = companions.flatMap(({ type, id = 0 }) => (type === 1 ? [] : (this.#stars.get(id) ?? [])));
    const sum = assists.reduce((sum, each) => {
      const { outInjury, outAttackSpeed } = this.#raised(each, buffs);
      // Injury times speed is what an assist does over time, so assists of different speeds can be
      // added.
      return sum + outInjury * outAttackSpeed;
    }, 0);
    return {
      injury: row.injuryCoefficient[1] + sum / row.attackSpeed[1],
      atkSpeed: this.#raised(row, buffs).outAttackSpeed,
    };
  }

  getNewAttrByCwsxBuff(
    petId: number,
    injury: number,
    attackSpeed: number,
    buffs: readonly BuffData[],
    flag: boolean,
  ): PetPower {
    // Without the flag an empty list goes in, so no buff can take part.
    return raisedByRelics(this.findById(petId)?.type, injury, attackSpeed, flag ? buffs : []);
  }

  #raised({ companion, injuryCoefficient, attackSpeed }: PetStarRow, buffs: readonly BuffData[]): PetPower {
    return this.getNewAttrByCwsxBuff(companion, injuryCoefficient[1], attackSpeed[1], buffs, true);
  }
}
