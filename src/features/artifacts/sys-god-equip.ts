import type { Configuration } from '#state/tables/configuration';
import type {
  ArtifactSkillRow,
  GodEquipLevelRow,
  GodEquipRow,
  GodEquipStarRow,
  GodEquipType,
  SoulLevelRow,
  SoulRow,
} from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysGodEquip: SysGodEquip;
  }
}

const bySort = (a: GodEquipRow, b: GodEquipRow) => a.sort - b.sort;

/** The tables of artifacts and their soul stones. The server reads them too. */
export class SysGodEquip {
  readonly godEquipRef: GodEquipRow[];
  /** Level n stands at n - 1, as it does for the shared skill. */
  readonly godEquiplevelRef: readonly GodEquipLevelRow[];
  readonly godEquipStarRef: readonly GodEquipStarRow[];
  readonly soulRef: readonly SoulRow[];
  readonly soulLvRef: readonly SoulLevelRow[];
  readonly deityEquipSpskillLv: readonly ArtifactSkillRow[];

  constructor(tables: Configuration) {
    this.godEquipRef = tables.deityEquipRef ?? [];
    this.godEquiplevelRef = tables.deityEquiplevelRef ?? [];
    this.godEquipStarRef = tables.deityEquipStarRef ?? [];
    this.soulRef = tables.soulRef ?? [];
    this.soulLvRef = tables.soulLvRef ?? [];
    this.deityEquipSpskillLv = tables.deityEquipSpskillRef ?? [];
  }

  getGodEquipCfg(refId: number): GodEquipRow | null {
    return this.godEquipRef.find(row => row.refId === refId) ?? null;
  }

  getGodEquipList(type: GodEquipType): GodEquipRow[] {
    return this.godEquipRef.filter(row => row.type === type).sort(bySort);
  }

  getAllGodEquipList(): GodEquipRow[] {
    return this.godEquipRef.sort(bySort);
  }

  /** The artifact that the item unlocks. */
  getGodEquipByItemId(itemId: number): GodEquipRow | null {
    return this.godEquipRef.find(({ consume }) => consume?.[0] === itemId) ?? null;
  }

  // The hero's own artifact

  getNormalInfoByLv(level: number): GodEquipLevelRow | null {
    return this.godEquiplevelRef[level - 1] ?? null;
  }

  getNormalIdByLv(level: number): number {
    return this.getNormalInfoByLv(level)?.deityEquipId ?? 0;
  }

  /** The level at which it takes that form. */
  getGodEquipLv(deityEquipId: number): number {
    return this.godEquiplevelRef.find(row => row.deityEquipId === deityEquipId)?.lv ?? 0;
  }

  /** The next level that raises its special attribute. */
  getNextEffectLv(level: number): number {
    const now = this.getNormalInfoByLv(level)?.exclusiveAttr;
    if (!now) return 0;
    const differs = ({ exclusiveAttr: [id, value] }: GodEquipLevelRow) => id !== now[0] || value !== now[1];
    return this.godEquiplevelRef.find(row => row.lv > level && differs(row))?.lv ?? 0;
  }

  getMaxNormalLv(): number {
    return this.godEquiplevelRef.length;
  }

  /** Fight power that the levels after `from`, up to `to`, bring. */
  addTotalFight(from: number, to: number): number {
    return this.godEquiplevelRef.slice(from, Math.max(from, to)).reduce((sum, row) => sum + row.ComatRef, 0);
  }

  /** How far so much of the material leads, and what of it that takes. */
  reachWith(level: number, amount: number): { level: number; cost: number } {
    let [reached, cost] = [level, 0];
    while (reached < this.getMaxNormalLv()) {
      const [, count] = this.getNormalInfoByLv(reached)?.consume ?? [0, Number.POSITIVE_INFINITY];
      if (cost + count > amount) break;
      cost += count;
      reached++;
    }
    return { level: reached, cost };
  }

  // Artifacts that are won

  getAdvanceMaxLevel(id: number): number {
    const stars = this.godEquipStarRef.filter(row => row.deityEquipId === id);
    return Math.max(-1, ...stars.map(({ lv }) => lv));
  }

  getAdvanceCfgByLv(id: number, star: number): GodEquipStarRow | null {
    return this.godEquipStarRef.find(row => row.deityEquipId === id && row.lv === star) ?? null;
  }

  getSpskillCfg(level: number): ArtifactSkillRow | undefined {
    return this.deityEquipSpskillLv[Math.max(1, level) - 1];
  }

  getSpSkillMaxLv(): number {
    return this.deityEquipSpskillLv.length;
  }

  // Soul stones

  getSoulRef(type: number, level: number): { soulRef?: SoulRow; soulLvRef?: SoulLevelRow } {
    const covers = ({ lv: [from = 0, to = Number.POSITIVE_INFINITY] }: SoulRow) =>
      from <= level && level <= to;
    return {
      soulRef: this.soulRef.find(row => row.type === type && covers(row)),
      soulLvRef: this.soulLvRef.find(row => row.soulId === type && row.lv === level),
    };
  }

  /** A type without rows has none. */
  getSoulMaxLv(type: number): number {
    return Math.max(0, ...this.soulLvRef.filter(row => row.soulId === type).map(({ lv }) => lv));
  }
}
