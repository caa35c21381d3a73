import type { EquipUpgrade } from '#messages/records/equipment';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { attrNameOf } from '#state/public-def/attributes';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { worthOf } from './equip-data';
import { GEMS_FOR_ONE } from './gems/composing';
import { resonanceOf, valuesOfPart } from './part-values';
import type { AttrPair, GemRow } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    equipUpgrades: EquipUpgrades;
  }
}

type GemKind = Pick<GemRow, 'refId' | 'lv' | 'type'>;

const SOCKETS = [0, 1, 2, 3, 4];

/** Strengthening, rare entries and gems. They belong to the part, whatever piece is worn on it. */
export class EquipUpgrades {
  #parts: Map<number, EquipUpgrade>;

  constructor(upgrades: readonly EquipUpgrade[] = []) {
    this.#parts = byPart(upgrades);
  }

  /** What the server has. */
  replaceAll(upgrades: readonly EquipUpgrade[] = []): void {
    this.#parts = byPart(upgrades);
    overallEventTarget.emit('EquipUpgradeLvChange');
  }

  getUpgradeLvByType(part: number): number | undefined {
    return this.#parts.get(part)?.lv;
  }

  getUpgradeInfoByType(part: number): EquipUpgrade | undefined {
    return this.#parts.get(part);
  }

  updateEquipUpgradeInfo(part: number, record: EquipUpgrade): void {
    this.#parts.set(part, record);
    overallEventTarget.emit('EquipUpgradeLvChange');
  }

  /** What the part is worth in a fight, whatever is worn on it. */
  getEquipUpgradeFight(part: number): number {
    const record = this.#parts.get(part);
    return record ? Math.floor(worthOf(valuesOfPart(record, sysData.sysEquip.partTables))) : 0;
  }

  getRareAttrsByPos(part: number): AttrPair[] {
    return this.getStrengthRareAttrsByRareIdxs(this.#parts.get(part)?.rare);
  }

  getStrengthRareAttrsByRareIdxs(indexes: readonly number[] = []): AttrPair[] {
    const { rareEntries } = sysData.sysEquip;
    return indexes.flatMap(index => (rareEntries[index] ? [rareEntries[index]] : []));
  }

  // Gems

  getGemListByType(part: number): number[] | undefined {
    return this.#parts.get(part)?.gems;
  }

  getEquipedGemId(part: number, socket: number): number {
    return this.getGemListByType(part)?.[socket] ?? 0;
  }

  getEquipedGemNum(part: number): number {
    return (this.getGemListByType(part) ?? []).filter(id => id > 0).length;
  }

  /** What the gems of the part give together, beyond what each of them does. */
  getResonance(part: number): AttrPair | undefined {
    const record = this.#parts.get(part);
    return record && resonanceOf(record, sysData.sysEquip.partTables);
  }

  /** What all gems in open sockets give, by the names of the attributes. */
  getShowAttrs(): Record<string, number> {
    const totals: Record<string, number> = {};
    for (const [part, { gems = [] }] of this.#parts) {
      for (const [socket, id] of gems.entries()) {
        if (!this.isSocketOpen(part, socket)) continue;
        const [attribute, value] = sysData.sysEquip.getGemCfgById(id)?.attr ?? [0, 0];
        const name = attrNameOf(attribute);
        if (name) totals[name] = (totals[name] ?? 0) + value;
      }
    }
    return totals;
  }

  /** The socket is open and empty, and there is a gem for it. */
  getEquipGemCanTakeRed(part: number, socket: number): boolean {
    return (
      this.isSocketOpen(part, socket) &&
      this.getEquipedGemId(part, socket) === 0 &&
      this.#gemsInBag(part).length > 0
    );
  }

  getEquipGemCanReplaceRed(part: number, socket: number): boolean {
    return (
      this.getEquipedGemId(part, socket) !== 0 &&
      this.#gemsInBag(part).some(({ lv }) => this.getEquipGemCanReplaceRedByLv(part, socket, lv))
    );
  }

  /** Whether a gem of that level would be better than the one in the socket. */
  getEquipGemCanReplaceRedByLv(part: number, socket: number, level: number): boolean {
    const inlaid = sysData.sysEquip.getGemCfgById(this.getEquipedGemId(part, socket));
    return this.isSocketOpen(part, socket) && inlaid !== undefined && level > inlaid.lv;
  }

  getEquipAllGemCanTakeRed(part: number): boolean {
    return SOCKETS.some(socket => this.getEquipGemCanTakeRed(part, socket));
  }

  getEquipAllGemCanReplaceRed(part: number): boolean {
    return SOCKETS.some(socket => this.getEquipGemCanReplaceRed(part, socket));
  }

  /** Something can be done with gems on the page of the part, where those of all parts are composed. */
  hasGemRed(part: number): boolean {
    return (
      sysData.sysFuncOpen.IsOpenFunction(Functions.STRENGTHENING) &&
      (this.getEquipAllGemCanTakeRed(part) ||
        this.getEquipAllGemCanReplaceRed(part) ||
        this.getCanComposeStoneRed())
    );
  }

  getCanComposeStoneRed(): boolean {
    const { bag } = playerData;
    return bag
      .getAllEquipGemList()
      .some(
        ({ refId, lv, type }) =>
          bag.getAmount(refId) >= GEMS_FOR_ONE && lv < sysData.sysEquip.getGemMaxLvByType(type),
      );
  }

  /** A part that has lost levels may have gems in sockets that have closed again. */
  isSocketOpen(part: number, socket: number): boolean {
    const needed = sysData.sysEquip.equipboxdata.hole[socket];
    return needed !== undefined && (this.getUpgradeLvByType(part) ?? 0) >= needed;
  }

  #gemsInBag(part: number): GemKind[] {
    return playerData.bag.getEquipGemListByType(part) ?? [];
  }
}

const byPart = (upgrades: readonly EquipUpgrade[]) =>
  new Map(upgrades.map(record => [record.type ?? 0, record]));
