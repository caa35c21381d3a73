import { BuffData } from '#battle/buffs/buff-data';
import type { CompanionInfo, CompanionLevel, SchemeEntry } from '#messages/records/companion';
import { CCError } from '#startup/cc-log';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { type AttrRecord, entriesOf, mergeStatsData, StatsDataToAttr, type StatsEntry } from '#state/utils';
import { type PetPower, petBuffs, raisedByRelics } from './relic-change';
import type { PetStarRow } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    pet: PetData;
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    PetUsed: [change: { uplist: readonly PetSchemeEntry[]; idlist: number[] }];
  }
}

type UnlockedPet = Required<CompanionLevel>;

/** Position 1 fights, the others assist; an id of 0 is an empty position. */
export type PetSchemeEntry = Required<SchemeEntry>;

interface PetRecord {
  iCurScheme: number;
  infos1: UnlockedPet[];
  /** Pets with the mark of a new one. */
  rpList: number[];
  schemes: PetSchemeEntry[];
  schemeNames: Record<number, string>;
}

const recordOf = (info: CompanionInfo = {}): PetRecord => ({
  iCurScheme: info.iCurScheme || 1,
  infos1: (info.infos1 ?? []).map(({ id = 0, iLv = 0 }) => ({ id, iLv })),
  rpList: [...(info.rpList ?? [])],
  schemes: (info.schemes ?? []).map(({ iPos = 0, id = 0, iSId = 0 }) => ({ iPos, id, iSId })),
  schemeNames: { ...info.schemeNames },
});

const rowOf = (petId: number): PetStarRow | undefined => sysData.sysPet.getPetUpgradeStarInfo(0, petId);

/** The player's pets: which he has had, which fight and what they give to the hero. */
export class PetData {
  petdata: PetRecord;

  constructor(info?: CompanionInfo) {
    this.petdata = recordOf(info);
  }

  /** What the server has, after replies may have been lost. */
  replaceAll(info?: CompanionInfo): void {
    this.petdata = recordOf(info);
    overallEventTarget.emit('PetChangeName');
    this.changeiCurScheme(this.petdata.iCurScheme);
  }

  /** The star; below 0 for a pet that the player has never had. */
  getPetLv(petId: number): number {
    const isKnown = this.petdata.infos1.some(({ id }) => id === petId);
    return isKnown ? sysData.sysPet.starOf(petId) : -1;
  }

  /** All that the player has had by now, as the server counts them. */
  unlock(petIds: readonly number[]): void {
    const { petdata } = this;
    petdata.rpList.push(...petIds.filter(id => this.getPetLv(id) < 0));
    petdata.infos1 = petIds.map(id => ({ id, iLv: 0 }));
  }

  // Line-ups

  getIScheme(): PetSchemeEntry[] {
    return this.getSchemeById(this.petdata.iCurScheme);
  }

  getSchemeById(schemeId: number): PetSchemeEntry[] {
    const positions = Array.from({ length: sysData.sysPet.positionCount }, (_, i) => i + 1);
    return positions.map(position => this.getSchemeInfo(schemeId, position));
  }

  getSchemeInfo(schemeId: number, position: number): PetSchemeEntry {
    const entry = this.petdata.schemes.find(({ iSId, iPos }) => iSId === schemeId && iPos === position);
    return { iPos: position, id: entry?.id ?? 0, iSId: schemeId };
  }

  /** In all line-ups. */
  placesOf(petId: number): PetSchemeEntry[] {
    return this.petdata.schemes.filter(({ id }) => id > 0 && id === petId);
  }

  getSchemeName(schemeId: number): string {
    return this.petdata.schemeNames[schemeId] || `阵容${schemeId}`;
  }

  setSchemeInfo({ iPos, id, iSId }: PetSchemeEntry): void {
    const others = this.petdata.schemes.filter(entry => entry.iSId !== iSId || entry.iPos !== iPos);
    this.petdata.schemes = [...others, { iPos, id, iSId }];
  }

  usedPet(list: readonly PetSchemeEntry[]): void {
    if (list.length === 0) CCError('上阵信息错误');
    const idlist = [...this.getIScheme(), ...list].map(({ id }) => id);
    for (const entry of list) this.setSchemeInfo(entry);
    overallEventTarget.emit('AttrChange');
    overallEventTarget.emit('PetUsed', { uplist: list, idlist });
    tellChange();
  }

  reducePet(entry: PetSchemeEntry): void {
    this.setSchemeInfo({ ...entry, id: 0 });
    overallEventTarget.emit('PetReduce');
    tellChange();
  }

  /** Pets that have been used up leave the line-ups that are not in use, as they do at the server. */
  clearOtherLineUps(): void {
    const { iCurScheme, schemes } = this.petdata;
    for (const entry of schemes)
      if (entry.iSId !== iCurScheme && playerData.bag.getAmount(entry.id) <= 0) entry.id = 0;
  }

  changeiCurScheme(schemeId: number): void {
    this.petdata.iCurScheme = schemeId;
    overallEventTarget.emit('PetChangeiCurScheme');
    tellChange();
  }

  changeSchemeName({ iScheme, sName }: { iScheme: number; sName: string }): void {
    this.petdata.schemeNames[iScheme] = sName;
    overallEventTarget.emit('PetChangeName');
  }

  /** Positions that a pet could take. */
  getUpIpos(): number[] {
    const free = this.getIScheme().filter(({ id }) => id === 0);
    return free.map(({ iPos }) => iPos).filter(position => sysData.sysPet.unlockPetPos(position).type);
  }

  /** Where the pet stands; 0 for nowhere. */
  getPetUsedType(petId: number): number {
    return this.getIScheme().find(({ id }) => id > 0 && id === petId)?.iPos ?? 0;
  }

  /** Another pet of the same type stands there already: of two, only the better one uses its skills. */
  getUsedTypeById({ iPos, id, iSId }: PetSchemeEntry): string {
    const { sysPet } = sysData;
    const type = sysPet.findById(id)?.type;
    const same = this.getSchemeById(iSId)
      .filter(other => other.iPos !== iPos && other.id !== id)
      .map(other => sysPet.findById(other.id))
      .find(other => other && other.type === type);
    return same ? `${sysPet.findByIdQuality(same.quality)?.qualityName ?? ''}${same.name}` : '';
  }

  getPetFustionCount(fusionId: number): number {
    const cost = sysData.sysPet.petFusionMap.get(fusionId)?.cost ?? [];
    const times = cost.map(([itemId, amount]) => Math.floor(playerData.bag.getAmount(itemId) / amount));
    return times.length > 0 ? Math.min(...times) : 0;
  }

  // What pets give

  isCalSkillEffectAttr(petId: number): boolean {
    const { sysPet } = sysData;
    const pet = sysPet.findById(petId);
    if (!pet) return false;
    return this.getIScheme().every(({ id }) => {
      const other = id === petId ? undefined : sysPet.findById(id);
      if (!other || other.type !== pet.type) return true;
      if (other.quality !== pet.quality) return other.quality < pet.quality;
      return sysPet.starOf(id) <= sysPet.starOf(petId);
    });
  }

  /** The damage of a pet together with those that assist. */
  getNowAnyAttr(petId: number, flag = false): number {
    const row = rowOf(petId);
    if (!row) return 0;
    const powerOf = ({ companion, injuryCoefficient, attackSpeed }: PetStarRow) =>
      this.getNewAttrByCwsxBuff(companion, injuryCoefficient[1], attackSpeed[1], flag);
    const assists = this.getIScheme().flatMap(({ iPos, id }) => (iPos === 1 ? [] : (rowOf(id) ?? [])));
    const sum = assists.reduce((sum, each) => {
      const { outInjury, outAttackSpeed } = powerOf(each);
      return sum + outInjury * outAttackSpeed;
    }, 0);
    const { outInjury, outAttackSpeed } = powerOf(row);
    return outInjury + sum / outAttackSpeed;
  }

  /** With `flag`, as the player's relics raise it. */
  getNewAttrByCwsxBuff(petId: number, injury: number, attackSpeed: number, flag: boolean): PetPower {
    const buffs = flag ? petBuffs.flatMap(buffs => buffs()) : [];
    return raisedByRelics(sysData.sysPet.findById(petId)?.type, injury, attackSpeed, buffs);
  }

  getAttr(): AttrRecord {
    const stats = mergeStatsData(this.getStagePetAttr(), this.getStageBuffEffectAttr());
    const { id = 0, usednum = 0 } = playerData.getHeroPet() ?? {};
    const row = rowOf(id);
    if (!row) return StatsDataToAttr(stats);
    const [[injury], [speed, speedValue]] = [row.injuryCoefficient, row.attackSpeed];
    const own = [
      { id: injury, num: usednum },
      { id: speed, num: speedValue },
    ];
    return StatsDataToAttr(mergeStatsData(stats, own));
  }

  /** For the hero's fights. */
  getBuff(): BuffData[] {
    return this.#buffs().map(
      ([buffId, ...values]) => new BuffData(sysData.sysSkill.findBuffById(buffId), values),
    );
  }

  getStagePetAttr(): StatsEntry[] {
    const rows = this.getIScheme().flatMap(({ id }) => rowOf(id) ?? []);
    return mergeStatsData([], entriesOf(rows.flatMap(({ attr }) => attr)));
  }

  /** Of their skills, those that only change attributes. */
  getStageBuffEffectAttr(): StatsEntry[] {
    const changes = this.#buffs().flatMap(([buffId, ...values]) => {
      const { attr = [] } = sysData.sysSkill.findBuffById(buffId) ?? {};
      return attr.map((id, i) => ({ id, num: values[i] ?? 0 }));
    });
    return mergeStatsData([], changes);
  }

  #buffs() {
    const counting = this.getIScheme().filter(({ id }) => this.isCalSkillEffectAttr(id));
    return counting
      .flatMap(({ id }) => rowOf(id)?.effect ?? [])
      .flatMap(([skillId]) => sysData.sysPet.getPetSkillRefById(skillId)?.buffEffect ?? []);
  }
}

/** Whatever shows the line-up or what it is worth. The server knows the hero's new attributes. */
function tellChange(): void {
  overallEventTarget.emit('ChangeFuncIcon');
  overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Companion);
  tellRed(RedPointType.pet);
  playerData.attr.addOrreduce(0);
}
