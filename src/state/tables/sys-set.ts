import type { ItemPair } from '#state/public-def/items';
import { overallEventTarget } from '../overall-event-target';
import { playerData } from '../player-data';
import { SkinType } from '../public-def/looks';
import type { Configuration } from './configuration';

export interface RedemptionCodeRow {
  code: string;
}

export interface ModifyCost {
  /** What the first change of name brings. */
  ModifyRoleNameRename: ItemPair;
  ModifyRoleNameCost: ItemPair;
  ModifyRoleGenderCost: ItemPair;
}

export interface HeadRow {
  id: number;
  name: string;
  /** The career it is for; 0 for all. */
  roleType: number;
  picture: string;
  /** 1 for a head that moves. */
  hType: number;
}

export interface DressTabRow {
  id: number;
  name: string;
}

export interface DressTypeRow {
  id: SkinType;
  tab: number;
  name: string;
}

/** A look that can be worn. */
export interface DressRow {
  id: number;
  type: SkinType;
  name: string;
  /** The family of careers it is for; 0 for all. */
  role: number;
  model: string;
  icon: string;
  /** Its large picture in books and shops; without one the icon serves. */
  picture?: string;
  /** "0" for a picture, "1" for one with a passing light, else an animated prefab. */
  effects: string;
  quality: number;
  /** The item that unlocks it, and how many. */
  default?: ItemPair;
  /** Looks of one set belong together. */
  set?: number;
  /** Element 1 is the title level that unlocks a border. */
  taskUnlock?: number[];
  /** How it is unlocked, in words. */
  text?: string;
  attr?: [attr: number, value: number][];
  /** What it grants, by kind. */
  privilege?: [kind: number, value: number][];
  /** Fight score that it adds. */
  Fvalue?: number;
}

/** A chat bubble; "0" where it lacks a piece. */
export interface ChatBgRow {
  id: number;
  pic1: string;
  pic2: string;
  color1: string;
  color2: string;
  pattern1: string;
  pattern2: string;
  pattern3: string;
  pattern4: string;
  effect1: string;
  effect2: string;
  effect3: string;
  effect4: string;
  /** Places of the ornaments, for other players' bubbles and for the own. */
  pos1: [x: number, y: number][];
  pos2: [x: number, y: number][];
  txt: string;
}

declare module './configuration' {
  interface Configuration {
    redemptionCodeRef: RedemptionCodeRow[];
    modifyCostRef: ModifyCost;
    headStoreRef: HeadRow[];
    dressTabRef: DressTabRow[];
    dressTypeRef: DressTypeRow[];
    dressSumRef: DressRow[];
    guideConfigRef: { id: number }[];
    chatBgRef: ChatBgRow[];
  }
}

declare module '../sys-data' {
  interface SysData {
    sysSet: SysSet;
  }
}

/** Heads, looks and what else the player sets for himself. */
export class SysSet {
  readonly modifyCostRef: ModifyCost;
  readonly dressTabRef: readonly DressTabRow[];
  readonly guideConfigRef: readonly { id: number }[];
  readonly bubbleConfigRef: readonly ChatBgRow[];
  /** The look kind that the wardrobe shows. */
  clickType = 1;

  readonly #codes: readonly RedemptionCodeRow[];
  readonly #heads: readonly HeadRow[];
  readonly #types: readonly DressTypeRow[];
  readonly #looks: readonly DressRow[];
  readonly #looksById: ReadonlyMap<number, DressRow>;

  constructor(configuration: Configuration) {
    this.modifyCostRef = configuration.modifyCostRef;
    this.dressTabRef = configuration.dressTabRef;
    this.guideConfigRef = configuration.guideConfigRef;
    this.bubbleConfigRef = configuration.chatBgRef;
    this.#codes = configuration.redemptionCodeRef;
    this.#heads = configuration.headStoreRef;
    this.#types = configuration.dressTypeRef;
    this.#looks = configuration.dressSumRef;
    // The first of several rows counts.
    this.#looksById = new Map(this.#looks.toReversed().map(row => [row.id, row]));
  }

  getCodeRefById(code: string): RedemptionCodeRow | undefined {
    return this.#codes.find(row => row.code === code);
  }

  getHeadRefById(id: number, roleType: number): HeadRow | undefined {
    const fits = (row: HeadRow) => row.id === id && (row.roleType === roleType || row.roleType === 0);
    return this.#heads.find(fits) ?? this.getDefaultHead(roleType);
  }

  getDefaultHead(roleType: number): HeadRow | undefined {
    return this.#heads.find(row => row.roleType === roleType);
  }

  /** Of head 1 each career has its own. */
  getHeadStoreList(roleType: number): HeadRow[] {
    return this.#heads.filter(row => row.id !== 1 || row.roleType === roleType);
  }

  findByType(tab: number): DressTypeRow[] {
    return this.#types.filter(row => row.tab === tab);
  }

  findById(id: number): DressTypeRow | undefined {
    return this.#types.find(row => row.id === id);
  }

  getDressSum(type: number): DressRow[] {
    return this.#looks.filter(row => row.type === type);
  }

  getDressSumByItemId(itemId: number, types: readonly number[]): DressRow | undefined {
    return types.flatMap(type => this.getDressSum(type)).find(row => row.default?.[0] === itemId);
  }

  getDressSumByItemIdUnneedType(itemId: number): DressRow | undefined {
    return this.#looks.find(row => row.default?.[0] === itemId);
  }

  findByItemId(itemId: number): number {
    return this.getDressSumByItemIdUnneedType(itemId)?.id ?? 0;
  }

  getDressSumById(id: number): DressRow | undefined {
    return this.#looksById.get(id);
  }

  findByIdSumRef(id: number): DressRow | undefined {
    return this.#looksById.get(id);
  }

  /** An unlocked look of another kind that goes with this one. */
  getSameSetDressSum(id: number, type: SkinType, family: number): DressRow | undefined {
    const look = this.#looksById.get(id);
    const { role } = playerData;
    if (!look?.set) return undefined;
    return this.getDressSum(type).find(
      row =>
        row.id !== id && row.set === look.set && row.role === family && role?.getIsUnlock(row.type, row.id),
    );
  }

  /** Tells of every look that the player has for a limited time. */
  updateSkinTime(): void {
    const times = playerData.role?._roleData.skinTime ?? {};
    for (const [key, endDtSec] of Object.entries(times)) {
      const look = this.#looksById.get(Number(key));
      if (!look) continue;
      overallEventTarget.emit('onSkinActive', { type: look.type, id: look.id, endDtSec });
    }
  }

  /** Unlocks the borders that come with the player's title. */
  unlockBroder(): void {
    const { role } = playerData;
    const title = role?._roleData.titleLevel ?? 0;
    for (const { id, taskUnlock } of this.getDressSum(SkinType.broder)) {
      if (taskUnlock && title >= taskUnlock[1]!) role?.unlockSkin(SkinType.broder, id);
    }
  }
}
