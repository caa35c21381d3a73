/** What the server tells of a fight between two sides. */
export interface FightRecord {
  /** Camp A: the challenger. */
  leftFights: FighterRecord[];
  rightFights: FighterRecord[];
  /** With the first left fighter's id the key of the record, and its seed. */
  dtMill: number;
  /** 0 left, 1 right. */
  winSide: number;
}

export interface FighterRecord {
  /** Of the player, or of the monster when `role_type` is 0. */
  id: number;
  name?: string;
  level?: number;
  head?: number | string;
  role_type: number;
  skins?: Record<number, number>;
  fightScore?: string;
  /** By the ids of attributes. */
  attrs?: Record<string, number>;
  skills?: { id: number; value: number; valueEx: number; type: number }[];
  /** Buff id, then its values. */
  buffs?: { value: number[] }[];
  /** The same as JSON text, used when `buffs` is absent. */
  sBuffs?: string;
  /** Sprite id, level and slot. */
  soulSpirits?: { id: number; value: number; valueEx: number }[];
  /** Pets; type 1 fights, the others support it. */
  companions?: { id: number; type: number; value: number }[];
  /** Above 0: the server's winner, who recovers when its health has fallen to this. */
  lifePerc?: number;
  /** Health at the start, as a share of 100,000. */
  lifePercBef?: number;
}
