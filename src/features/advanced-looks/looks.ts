import type { SkillRow } from '#battle/units/casts/f-skill-data';
import type { Node } from '#engine/node';
import type { AttrPair } from '#features/equipment/rows';
import type { ItemChange } from '#messages/records/item-change';
import type { ModelLook } from '#state/player/looks';
import type { EquipButton } from '#state/public-def/functions';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';

/** A halo, an artifact or a pair of wings, as its table describes it. */
export interface Look {
  id: number;
  name: string;
  icon: string;
  quality: number;
  /** Name of its model. */
  modle: string;
  /** The skill that stands for it, whatever its level is. */
  characteristicSkills?: number;
}

/** What a look can do in fights. */
export interface LookSkill {
  name: string;
  text: string;
  icon: string;
  quality: number;
}

export function skillOf(id: number): LookSkill | undefined {
  const row = sysData.sysSkill.findById(id);
  return (
    row && { name: row.name, text: row.txt ?? '', icon: row.icon ?? '', quality: row.equipQualityId ?? 0 }
  );
}

/** What a look gives at one of its levels. */
export interface LookStep {
  attr: AttrPair;
  skill?: LookSkill | undefined;
  /** Comes with the next step; at level 0 that is the unlocking. */
  gift?: ItemPair | undefined;
}

/** A level of the skill that all looks of a kind share. */
export interface SharedSkillStep {
  skill: SkillRow;
  text: string;
  /** Of the next level, if it is known. */
  price?: ItemPair | undefined;
}

/** What somebody has of a kind of looks. */
export interface LooksOwned {
  /** 0 for a locked one. */
  levelOf(id: number): number;
  /** The looks that are shown, and whose skill is used; 0 for none. */
  worn: number;
  used: number;
  /** Of the shared skill; 0 before it is learnt. */
  skillLevel: number;
}

/** What unlocking or raising a look has changed. */
export interface Raised {
  id: number;
  level: number;
  costList: readonly ItemChange[];
  reward: readonly ItemChange[];
}

/**
 * A kind of advanced looks: halos, artifacts or wings. The screens are the same for all of them; what differs stands
 * here. Requests give nothing when the server refuses, and store what it says before they return, except for `raise`,
 * whose answer the page hands out in its order.
 */
export interface LookKind {
  /** Its way in, whose red point follows every change. */
  entrance: EquipButton;
  /** In the order in which the page shows them. */
  looks(): readonly Look[];
  /** Of a locked look: what it will give first. */
  stepOf(id: number, level: number): LookStep | undefined;
  topLevel(id: number): number;
  /** What unlocks a look at level 0, and raises it from any other. */
  priceOf(id: number, level: number): ItemPair | undefined;
  /** Fight power that the steps bring. */
  gainOf(id: number, from: number, to: number): number;
  /** Shows the look in the holder, mostly on somebody who wears it. */
  draw(holder: Node, look: Look, wearer: ModelLook): void;
  /** Nobody wears the looks that are shown. */
  floats?: boolean;
  /** The look that an item unlocks. */
  lookOfItem(itemId: number): Look | undefined;
  /** Word on the button that raises a look. */
  raising: string;
  /** Said to who taps a skill that is already used. */
  inUse: string;

  /** Of the player himself. */
  owned(): LooksOwned;
  canRaise(id: number): boolean;
  /** 0 takes the look off. */
  wear(id: number): Promise<unknown>;
  useSkill(id: number): Promise<unknown>;
  raise(id: number, level: number): Promise<Raised | undefined>;
  learn(id: number, level: number): void;
  /** Tells the player that he has too little for a look at that level; usually he learns where to get more. */
  lacks?(itemId: number, level: number): void;
  /** The first look that the player unlocks is used at once. */
  usesFirst?: boolean;
  /** The player has unlocked his first look. Its skill is told of in one place and used by the button. */
  firstUnlocked?(skill: Node, useButton: Node): void;

  skillStep(level: number): SharedSkillStep | undefined;
  topSkillLevel(): number;
  canRaiseSkill(): boolean;
  raiseSkill(): Promise<{ skill_lv?: number; costList?: ItemChange[] } | undefined>;
  learnSkill(level: number): void;
}

/** Types of the items that unlock looks. */
export const LookItemType = { artifact: 12, halo: 25, wing: 33 } as const;

/** By the type of the items that unlock looks; each feature adds its own. */
export const lookKinds = new Map<number, LookKind>();
