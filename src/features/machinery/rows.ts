import type { ItemPair } from '#state/public-def/items';

export interface MachineConfig {
  /** By how much a round can multiply its rewards; it costs as many items. */
  awardDouble: readonly number[];
}

/** A node of a map. */
export interface MachineMapRow {
  id: number;
  group: number;
  /** The map. */
  mapGroup: number;
  /** Its number in the record of a round. */
  num: number;
}

/** What is researched at a node. */
export interface MachineEventRow {
  id: number;
  group: number;
  name: string;
  /** Chance to succeed, in percent. */
  win: number;
  /** What success brings. */
  text: string;
  /** Of the durability, for a failure: at least, and at most. */
  lose: readonly [least: number, most: number];
  icon: string;
}

/** For so many researched nodes. */
export interface MachineAwardRow {
  id: number;
  group: number;
  num: number;
  reward: readonly ItemPair[];
}

export interface MachineShopRow {
  group: number;
  /** The day of the server from which it holds. */
  type: number;
  /** Rows of the shop table. */
  gift: readonly number[];
}

export interface MachineNode {
  /** 1 once it is researched. */
  nst: number;
  /** Its event. */
  eId: number;
}

export interface MachineRound {
  /** 0 until the player joins. */
  baseRate: number;
  /** Durability, out of 100. */
  baseScore: number;
  mapId: number;
  /** From 100 on research cannot fail. */
  special: number;
  /** By the numbers of the nodes. */
  eventNode: Record<number, MachineNode>;
}

export interface MachineRecord {
  roundInfo: MachineRound;
  /** Times that goods of the mall have been taken. */
  giftpack: Record<number, number>;
  areaDay: number;
}

export const FULL = 100;

/** `opt` of a request. */
export const MachineOption = { join: 1, research: 2 } as const;

export const researchedIn = ({ eventNode }: MachineRound): number =>
  Object.values(eventNode).filter(({ nst }) => nst === 1).length;

declare module '#state/tables/configuration' {
  interface Configuration {
    activityMachineryConfigRef?: MachineConfig;
    activityMachineryMapRef?: readonly MachineMapRow[];
    activityMachineryEventRef?: readonly MachineEventRow[];
    activityMachineryAwardRef?: readonly MachineAwardRow[];
    activityMachineryShopRef?: readonly MachineShopRow[];
  }
}
