import type { EquipUpgrade } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { attrNameOf } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { worthOf } from './equip-data';
import type { AttrPair, GemRow } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    equipUpgrades: EquipUpgrades;
  }
}

const SOCKETS = [0, 1, 2, 3, 4];
/** So many gems of a kind make one of the next level. */
const GEMS_FOR_ONE = 3;

/** Strengthening, rare entries and gems. They belong to the part, whatever piece is worn on it. */
export class EquipUpgrades {
  #parts: Map<number, EquipUpgrade>;

  constructor(upgrades: readonly EquipUpgrade[] = []) {
    this.#parts = new Map(upgrades.map(record => [record.type ?? 0, record]));
  }

  getUpgradeLvByType(part: number): number | undefined {
    return this.#parts.get(part)?.lv;
  }

  getUpgradeInfoByType(part: number): EquipUpgrade | undefined {
    return this.#parts.get(part);
  }

  updateEquipUpgradeInfo(part: number, record: EquipUpgrade): void {
    this.#parts.set(part, record);
  }

  /** What the part's strengthening and rare entries are worth in a fight. */
  getEquipUpgradeFight(part: number): number {
    const strength = sysData.sysEquip.getStrengthRefByLv(this.getUpgradeLvByType(part) ?? 0)?.attr ?? [];
    return Math.floor(worthOf([...strength, ...this.getRareAttrsByPos(part)]));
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

  /** What all inlaid gems give, by the names of the attributes. */
  getShowAttrs(): Record<string, number> {
    const totals: Record<string, number> = {};
    for (const { gems = [] } of this.#parts.values()) {
      for (const id of gems) {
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
      this.#isOpen(part, socket) &&
      this.getEquipedGemId(part, socket) === 0 &&
      this.#gemsInBag(part).length > 0
    );
  }

  getEquipGemCanReplaceRed(part: number, socket: number): boolean {
    return this.#gemsInBag(part).some(({ lv }) => this.getEquipGemCanReplaceRedByLv(part, socket, lv));
  }

  /** Whether a gem of that level would be better than the one in the socket. */
  getEquipGemCanReplaceRedByLv(part: number, socket: number, level: number): boolean {
    const inlaid = sysData.sysEquip.getGemCfgById(this.getEquipedGemId(part, socket));
    return inlaid !== undefined && level > inlaid.lv;
  }

  getEquipAllGemCanTakeRed(part: number): boolean {
    return SOCKETS.some(socket => this.getEquipGemCanTakeRed(part, socket));
  }

  getEquipAllGemCanReplaceRed(part: number): boolean {
    return SOCKETS.some(socket => this.getEquipGemCanReplaceRed(part, socket));
  }

  getCanComposeStoneRed(): boolean {
    const { bag } = playerData;
    const { sysEquip } = sysData;
    return bag
      .getAllEquipGemList()
      .some(
        ({ refId, lv, type }) =>
          bag.getAmount(refId) >= GEMS_FOR_ONE && lv < sysEquip.getGemMaxLvByType(type),
      );
  }

  #isOpen(part: number, socket: number): boolean {
    const needed = sysData.sysEquip.equipboxdata.hole[socket];
    return needed !== undefined && (this.getUpgradeLvByType(part) ?? 0) >= needed;
  }

  #gemsInBag(part: number): Pick<GemRow, 'lv'>[] {
    return playerData.bag.getEquipGemListByType(part) ?? [];
  }
}
