import type { ItemPair } from '#state/public-def/items';

/** The numbers of the mode. */
export interface MapParameters {
  registrationRequirements: [guildLevel: number, members: number];
  /** With fewer troops nobody sets out. */
  minRequiredStrengh: number;
  /** Seconds, and personal supplies, for each troop that comes back. */
  militaryRecoveryTime: number;
  militaryRecoveryAndConsumption: number;
  /** Price of each minute that is skipped. */
  quicklyRestoreConsumption: ItemPair;
  initialMilitaryStrength: number;
  personalMateriallimit: number;
  occupationLimit: number;
  AssemblyLimit: number;
  /** Whole days after its opening on which the first season of a server begins. */
  singleServerActivation: number;
  /** Of a season, in hours. */
  duration: number;
  /** Weekday on which all later ones begin. */
  crossServerActivationDate: number;
}

export interface MapPlaceRow {
  id: number;
  mapId: number;
  /** One of `GvgObjectType`. */
  type: number;
  name: string;
  level: number;
  des: string;
  model: string;
  x: number;
  y: number;
  /** Where roads lead, and the seconds that each takes. */
  near: number[];
  moveTime: number[];
  /** Of a boss: its camp. */
  garrison: number[];
  guardNumber: number;
  /** Seconds after the season has begun. */
  openTime: number;
  /** What it brings every five minutes: to each member, and to the guild. */
  personalSupplies: number;
  guildSupplies: number;
  score: number;
  /** From a to b, by b; added by the accessor. */
  vertex?: Record<number, number>;
}

export interface TechRow {
  id: number;
  mapId: number;
  name: string;
  icon: string;
  text: string;
  /** One of these is enough; all of those are needed. `[[-1]]` for none. */
  fatherNode: number[][];
  fatherNodeAlso: number[][];
  childNode: number[];
}

export interface TechLevelRow {
  talentTd: number;
  lv: number;
  consume: number;
  attr?: [attribute: number, value: number];
  effectType?: [kind: number, value: number];
  /** 1: thousandths of a percent. */
  numberType: number;
}

export interface TacticRow {
  id: number;
  mapId: number;
  name: string;
  icon: string;
  des: string;
  useTime: number;
  /** Guild supplies. */
  consume?: number;
  /** Seconds for which it works; 0 when it is done at once. */
  duration: number;
  /** 1: it needs a city. */
  needsCity: number;
}

export interface MapRewardRow {
  type: number;
  section: [first: number, last: number];
  mapId: number;
  reward: ItemPair[];
  /** Level of the boss. */
  pond?: number;
}

export interface MapBossPowerRow {
  monsterID: number[];
  day: [first: number, last: number];
  power: number;
}

export interface MapHelpRow {
  title: string;
  desc: string;
  image: string[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    crossGVGParameterRef: MapParameters;
    crossGVGArchitectureRef: MapPlaceRow[];
    crossGVGTechnologyRef: TechRow[];
    crossGVGTechnologyLevelRef: TechLevelRow[];
    crossGVGTacticalRef: TacticRow[];
    crossGVGRankingRewardRef: MapRewardRow[];
    crossGVGMonsterGrowRef: MapBossPowerRow[];
    crossGVGGuide: MapHelpRow[];
  }
}
