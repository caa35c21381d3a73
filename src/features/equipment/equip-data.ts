import type { EquipRecord } from '#messages/records/equipment';
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { powerOfPiece } from '#state/fight-score';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getServerOpenDay, mergeStatsData, pairsOf, type StatsEntry } from '#state/utils';
import type { ColorStyle } from '#ui/widgets/quality-texts';
import type { AttrPair } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    equip: EquipData;
  }
}

/** Places of a piece. */
const Slot = { waiting: 0, worn: 1 } as const;

/** All equipment that the player has: one worn piece for each part, and drops that wait for his decision. */
export class EquipData {
  #equips: EquipRecord[] = [];
  /** Ids of the drops that the player has looked at. */
  readonly #seen = new Set<number>();

  constructor(equips: readonly EquipRecord[] = []) {
    this.#equips = [...equips];
  }

  /** Pieces with id 0 were sold by the server at once. */
  drawEquip(drops: readonly EquipRecord[]): void {
    this.#equips.push(...drops.filter(({ id }) => id).map(drop => ({ ...drop, slot: Slot.waiting })));
  }

  /** The drops that wait, the oldest first. */
  getEquipSlot0(): EquipRecord[] {
    return this.#equips.filter(({ slot = Slot.waiting }) => slot === Slot.waiting);
  }

  getEquipSlot0Id(): number[] {
    return this.getEquipSlot0().map(({ id = 0 }) => id);
  }

  get hasNewDrops(): boolean {
    return this.getEquipSlot0Id().some(id => !this.#seen.has(id));
  }

  /** The player sees all that wait. */
  lookThrough(): void {
    for (const id of this.getEquipSlot0Id()) this.#seen.add(id);
  }

  getEquipSlot1(): EquipRecord[] {
    return this.#equips.filter(({ slot }) => slot === Slot.worn);
  }

  findById(id: number): EquipRecord | undefined {
    return this.#equips.find(equip => equip.id === id);
  }

  usedType(part: number): boolean {
    return this.getBuyType(part) !== undefined;
  }

  /** The worn piece of a part. */
  getBuyType(part: number): EquipRecord | undefined {
    return this.getEquipSlot1().find(equip => partOf(equip) === part);
  }

  /** What wearing the piece would do to the fight score; `type` is true for a gain. */
  combatCompare(id: number): { type: boolean; num: number } {
    const equip = this.findById(id);
    if (!equip) return { type: false, num: 0 };
    const worn = this.getBuyType(partOf(equip));
    const num = this.powerOf(equip) - (worn ? this.powerOf(worn) : 0);
    return { type: num > 0, num };
  }

  /** What the fight score owes to the piece once it is worn, beside all else that the player has. */
  powerOf(equip: EquipRecord): number {
    const { sysEquip, sysWorldLevel } = sysData;
    const { level = 1 } = playerData.role._roleData;
    const { attrEffect = 0 } = sysWorldLevel.getWorldLevelEffect(getServerOpenDay(), level);
    const inborn = sysEquip.attrConfigRef.inborn.map(([id, value]) => ({ id, num: -value }));
    const own = pairsOf(mergeStatsData(playerData.attr.getStatsList(), inborn));
    const hero = { attributes: Object.fromEntries(own), growth: 1 + attrEffect / 100 };
    const worn = this.getBuyType(partOf(equip));
    return powerOfPiece(equip.attr ?? {}, worn?.attr ?? {}, hero, id => sysEquip.findByAttrId(id));
  }

  /** The piece that was worn waits from now on, in the place of this one. */
  wearEquip(id: number): void {
    const equip = this.findById(id);
    if (!equip) return;
    const part = partOf(equip);
    const worn = this.getBuyType(part);
    if (worn) {
      const place = this.#equips.indexOf(equip);
      this.#equips[this.#equips.indexOf(worn)] = equip;
      this.#equips[place] = worn;
      worn.slot = Slot.waiting;
    }
    equip.slot = Slot.worn;
    // Until the server tells the new totals.
    playerData.attr.setStatsList([...statsOf(worn, -1), ...statsOf(equip)]);
    overallEventTarget.emit('EquipChange', { id, slotnum: part });
  }

  sellEquip(ids: readonly number[]): void {
    this.#equips = this.#equips.filter(({ id = 0 }) => !ids.includes(id));
  }

  /** What the server has. Whoever shows a part that now wears another piece hears of it. */
  replaceAll(equips: readonly EquipRecord[] = []): void {
    const before = this.getEquipSlot1();
    this.#equips = [...equips];
    for (const worn of this.getEquipSlot1()) {
      const { id = 0 } = worn;
      if (before.some(equip => equip.id === id)) continue;
      overallEventTarget.emit('EquipChange', { id, slotnum: partOf(worn) });
    }
  }

  /** After a failed request: takes over what the server has. Completes in any case. */
  async updateEquip(): Promise<void> {
    // The pieces come at once; only a login tells how many boxes there are.
    gameApi.catchUp();
    const result = await gameApi.boxApi.getAllEquip();
    if (result.code === MsgCode.OK) this.replaceAll(result.data.equips);
    else CCWarn('getAllEquip:', result);
  }

  /** Colours of names of a quality: on panels, and on dark grounds. */
  getColor(quality: number): ColorStyle {
    return sysData.sysEquip.equipColorRgba.get(quality) ?? {};
  }

  getDropColor(quality: number): ColorStyle {
    return sysData.sysEquip.equipDropColorRgba.get(quality) ?? {};
  }
}

export function partOf({ equip_id = 0 }: EquipRecord): number {
  return sysData.sysEquip.findByIdType(equip_id);
}

function statsOf(equip: EquipRecord | undefined, sign = 1): StatsEntry[] {
  return equip ? attributesOf(equip).map(([id, value]) => ({ id, num: value * sign })) : [];
}

export function attributesOf({ attr = {} }: EquipRecord): AttrPair[] {
  return Object.entries(attr).map(([id, value]) => [Number(id), value]);
}

/** What attributes are worth in a fight. */
export function worthOf(attributes: readonly AttrPair[]): number {
  return attributes.reduce((sum, [id, value]) => sum + value * sysData.sysEquip.findByAttrId(id), 0);
}
