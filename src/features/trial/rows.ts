import type { AttrPair } from '#features/equipment/rows';
import type { DungeonAttrType } from './bonuses/dungeon-attr-type';

/** A row of `copyTrialAttrRef`: bonuses of which the player chooses one. */
export interface BonusGroupRow {
  /** By which the server keeps the choice. */
  id: DungeonAttrType;
  name: string;
  /** What there is to choose from. */
  group: readonly number[];
  /** What puts the bonus in force: videos, or the month card. */
  active: DungeonAttrType;
  /** After so many videos it stays for good. */
  activeMax: number;
  /** Seconds for which one video keeps it. */
  time: number;
}

/** A row of `copyTrialAttrBuffRef`. */
export interface BonusRow {
  id: number;
  desc: string;
  /** Name of the picture. */
  icon: string;
  /** Only the first pair counts. */
  attr: readonly AttrPair[];
}

declare module '#state/tables/configuration' {
  interface Configuration {
    copyTrialAttrRef: BonusGroupRow[];
    copyTrialAttrBuffRef: BonusRow[];
  }
}
