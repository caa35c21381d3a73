import { Component } from '#engine/component';
import { type PlayerData, playerData } from '#state/player-data';

/** Steps of the tutorial on the fight. The tutorial derives its own from this. */
export abstract class FightGuide extends Component {
  /** The first wave comes. */
  abstract exGuide1_1(): void;
  /** A boss stands before the hero. */
  abstract exGuideBoss(): void;
}

/** What the main line reads of features that may not be there. */
interface Holders {
  activityRechargeData: {
    /** An `effect` of 1 is in force. */
    getCardInfo(cardId: number): { effect: number } | undefined;
    checkCardEffect(effect: number): boolean;
    getEffectValue(effect: number): number;
  };
  actThousand: { getRed(): boolean };
  study: { getTalentEffectByType(kind: number): number };
}

export const holders = (): PlayerData & Partial<Holders> => playerData;
