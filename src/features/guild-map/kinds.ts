/** What stands at a place of the map. */
export const GvgObjectType = { BORN: 1, CITY_WALL: 2, MINE: 3, BOSS: 4 } as const;

/** Who holds a city, as the player sees it. */
export const GvgCwOccupyState = { NONE: 0, OUR_OCC: 1, ALLY_OCC: 2, ENEMY_OCC: 3 } as const;

export const GvgCwProtectState = { NO_OPEN: 0, PROTECTING: 1, NONE: 2 } as const;

/** Which cities the list shows. */
export const CityWallViewType = { NONE: 0, ALL: 1, MY_OCC: 2, CURR_ASS: 3 } as const;

/** What the events of the map tell of. */
export const CrossGVGEventType = { move: 1 } as const;

export const GvgFightRecordType = { MOVE: 1, ATTACK: 2, DEFENSE: 3 } as const;

export const GvgRankViewType = {
  NONE: 0,
  GUILD_SCORE: 1,
  SELF_SCORE: 2,
  GUILD_AWARD: 3,
  SELF_AWARD: 4,
} as const;

/** Rankings that can be asked for. */
export const RankedList = { guilds: 1, players: 2 } as const;

/** Kinds of ranking rewards. */
export const RankRewardType = { player: 1, guild: 2, boss: 3 } as const;

export const GvgTechViewType = { NONE: 0, TECH_UPGRAGE: 1, TACTICS: 2, RECORD: 3 } as const;

export const GvgTechUpgradeState = { TASKING_EFFECT: 0, LOCK: 1 } as const;

/** What technologies change: shares in thousandths of a percent, or plain numbers. */
export const TechEffect = {
  /** Most troops, plain. */
  troops: 1,
  /** Personal supplies every five minutes, plain. */
  supplies: 2,
  speed: 3,
  attack: 4,
  defence: 5,
  /** Fewer troops are lost in a victory. */
  losses: 6,
  mining: 7,
  guards: 8,
  /** Minutes less until action points come back. */
  action: 9,
  boss: 10,
  guildSupplies: 11,
  score: 12,
} as const;

/** Ids of `crossGVGTacticalRef`, the same on both maps. */
export const Tactic = {
  /** Half of a city's guards leave. */
  raid: 1,
  /** An own city cannot be attacked for a while. */
  wall: 2,
  /** All troops of the guild are faster. */
  haste: 3,
  /** All troops of the guild strike harder. */
  courage: 4,
} as const;
