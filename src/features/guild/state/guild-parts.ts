import type { Configuration } from '#state/tables/configuration';
import type { GuildData } from './guild-data';
import type { SeasonInfo } from './gvg-season';

/**
 * What other features of the guild add to `playerData.guild`, which answers for them. Each declares its own:
 *
 *     guildParts.push(GuildQuiz);
 *     declare module '#features/guild/state/guild-data' { interface GuildData extends Lent<GuildQuiz> {} }
 */
export const guildParts: (new (guild: GuildData) => object)[] = [];

/** The same for `sysData.sysGuild`, which reads the tables. */
export const guildTables: (new (configuration: Configuration) => object)[] = [];

/** Asks whether something waits in another feature of the guild; the entrance at home shows it. */
export const guildAsks: (() => Promise<boolean>)[] = [];

/** When a function that is open only at times opens next, in server seconds; 0 while it is. Its building shows it. */
export const guildOpenings: Partial<Record<number, () => Promise<number>>> = {};

/**
 * What members are invited to when they come home to the grounds, one after the other: each resolves once it is answered,
 * and opens nothing unless the player `isHere` after all waits.
 */
export const guildGreetings: ((isHere: () => boolean) => Promise<void>)[] = [];

/** The map on which guilds of all servers fight, as far as the guild leads there; empty while there is none. */
export const guildMap: {
  required?(): readonly [level: number, members: number];
  /** Null when nobody tells of it. */
  fetchSeason?(showsError?: boolean): Promise<SeasonInfo | null>;
  /** `opened` runs once it is there and takes the place of the grounds. */
  open?(opened: () => void): void;
} = {};
