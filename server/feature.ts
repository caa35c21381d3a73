import type { PushName, PushOf } from '#messages/pushes';
import type { ReplyOf, RequestOf, RouteName } from '#messages/routes';
import { ErrorCodes } from '#startup/error-utils';
import type { TaskConditionType } from '#state/public-def/tasks';
import type { Area } from './areas';
import type { Player, Players } from './players';
import type { Random } from './random';

/** A request as its handler gets it: what the client left out is 0, empty text, list, map or record. */
type BodyOf<R extends RouteName> = {
  [K in Exclude<keyof RequestOf<R>, '_time' | '_sign'>]-?: NonNullable<RequestOf<R>[K]>;
};

/** Values by attribute id. */
export type Attributes = Record<number, number>;

export interface Context {
  /** Server seconds. */
  readonly now: number;
  readonly random: Random;
  readonly players: Players;
  readonly areas: readonly Area[];
  /** Progress of tasks and open rules; the client hears of it. */
  count(condition: TaskConditionType, by?: number): void;
  /** The same for what has a value instead of a count. */
  reach(condition: TaskConditionType, value: number): void;
  /** What all features together give the hero of the player who asks, or of another. */
  totals(of?: Player): { attr: Attributes; fightScore: number };
  /** To the player who asks, or to another; lost when that one is not connected. */
  push<N extends PushName>(name: N, body: PushOf<N>, to?: Player): void;
}

type Answer<R extends RouteName> = (player: Player, body: BodyOf<R>, context: Context) => ReplyOf<R>;

export interface Service {
  readonly route: RouteName;
  readonly answer: (player: Player, body: never, context: Context) => object;
}

export function serve<R extends RouteName>(route: R, answer: Answer<R>): Service {
  return { route, answer };
}

export class Refusal extends Error {
  constructor(
    reason: string,
    readonly errorCode: number,
  ) {
    super(reason);
  }
}

/** Ends the request with an error code. The player must still be as he was. */
export function refuse(reason: string, errorCode: number = ErrorCodes.fail): never {
  throw new Refusal(reason, errorCode);
}

/** Each file of `features` has one as its default export. */
export interface Feature {
  /** Gives the player what he lacks, at every login: he may be older than the feature. */
  begin?(player: Player, context: Context): void;
  /** The feature's fields of the login reply; what it knows of the role itself stands in `player.info`. */
  login?(player: Player, context: Context): ReplyOf<'connector.loginHandler.login'>;
  /** A day has begun while the player is there; for all others `begin` will do. */
  newDay?(player: Player, context: Context): void;
  /** The player's connection has ended. */
  leave?(player: Player, context: Context): void;
  /** A request of the player has been answered, with whatever it changed. */
  answered?(player: Player, context: Context): void;
  /** A condition has come to a value, by so much. Gives the tasks that got further, by their ids. */
  progress?(player: Player, condition: TaskConditionType, value: number, by: number): Record<number, number>;
  /** What the hero has from it. */
  attributes?(player: Player): Attributes;
  services?: readonly Service[];
}
