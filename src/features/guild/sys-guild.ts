/*
 * Holds the configuration's guild tables as they come and looks up their rows by level, id or
 * type. A lookup that finds nothing answers undefined; posts and flag types also report it through
 * CCError. Parts in `guildTables` receive the same configuration and are lent to the instance.
 */
import { CCError } from '#startup/cc-log';
import { lend } from '#state/parts';
import type { Configuration } from '#state/tables/configuration';
import type { GuildFlagRow, GuildHelpRow, GuildLevelRow, GuildParameters, GuildPostRow } from './rows';
import { guildTables } from './state/guild-parts';

declare module '#state/sys-data' {
  interface SysData {
    sysGuild: SysGuild;
  }
}

/** The guild's tables. Other features of the guild add theirs. */
export class SysGuild {
  readonly guildlv: readonly GuildLevelRow[];
  readonly guildParameter: GuildParameters;
  readonly guildPosition: readonly GuildPostRow[];
  readonly guildFlag: readonly GuildFlagRow[];
  readonly guildhelp: readonly GuildHelpRow[];

  constructor(configuration: Configuration) {
    this.guildlv = configuration.guildLevelRef;
    this.guildParameter = configuration.guildParameterRef;
    this.guildPosition = configuration.guildPositionRef;
    this.guildFlag = configuration.guildFlagRef;
    this.guildhelp = configuration.guildHelp;
    // The list is read once, here: a part pushed after this constructor has run is missing from
    // the instance.
    lend(this, ...guildTables.map(Part => new Part(configuration)));
  }

  findBylv(level: number): GuildLevelRow | undefined {
    // Rows are found by place, not by a level of their own: level 8 reads index 7. Level 0 and
    // levels past the last row give undefined, so the table must stay in order without gaps.
    return this.guildlv[level - 1];
  }

  getMaxGuildLv(): number {
    return this.guildlv.length;
  }

  findPosById(id: number): GuildPostRow | undefined {
    const row = this.guildPosition.find(post => post.id === id);
    if (!row) CCError('SysGuild-findPosById', id);
    return row;
  }

  /** 1 for grounds, 2 for signs. */
  findFlagByType(type: number): GuildFlagRow[] | undefined {
    if (type === 1 || type === 2) return this.guildFlag.filter(row => row.type === type);
    CCError('SysGuild-findFlagByType', type);
    return undefined;
  }

  /** A flag always shows something. */
  findFlagById(id: number): GuildFlagRow | undefined {
    // An unknown id falls back to the first row, whatever its type.
    return this.guildFlag.find(row => row.id === id) ?? this.guildFlag[0];
  }

  getInitFlag(type: number): number | undefined {
    return this.guildFlag.find(row => row.type === type)?.id;
  }

  findByIdHelp(id: number): GuildHelpRow | undefined {
    return this.guildhelp.find(row => row.id === id);
  }
}
