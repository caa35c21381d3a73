import type { PushName, PushOf } from '#messages/pushes';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import type { PlayerInfo } from '#messages/records/player-info';
import type { PlayerShow } from '#messages/records/player-show';
import type { ShopInfo } from '#messages/records/shop';
import type { ReplyOf, RequestOf, RouteName } from '#messages/routes';
import { ErrorCodes } from '#startup/error-utils';
import type { CardData } from '#state/chat-cards';
import type { SystemActiveType } from '#state/public-def/activities';
import type { ChannelType, ChatMsgType } from '#state/public-def/chat';
import type { FunctionOpenId } from '#state/public-def/functions';
import type { ItemPair, ItemType } from '#state/public-def/items';
import type { ToplistType } from '#state/public-def/ranks';
import type { rechargeType } from '#state/public-def/recharge';
import type { TaskConditionType } from '#state/public-def/tasks';
import type { ActivityServices } from './activities';
import type { Area } from './areas';
import type { CopyServices } from './copies';
import type { Resident } from './people/residents';
import type { Team } from './people/teams';
import type { Player, Players } from './players';
import type { Random } from './random';
import type { Timer } from './timers';

/** A request as its handler gets it: what the client left out is 0, empty text, list, map or record. */
type BodyOf<R extends RouteName> = {
  [K in Exclude<keyof RequestOf<R>, '_time' | '_sign'>]-?: NonNullable<RequestOf<R>[K]>;
};

/** Values by attribute id. */
export type Attributes = Record<number, number>;

/** The server as features see it. */
export interface World {
  /** Server seconds. */
  readonly now: number;
  readonly random: Random;
  readonly players: Players;
  readonly areas: readonly Area[];
  /** All of them, for code that reads one of their slots. */
  readonly features: readonly Feature[];
  /** Where `shared` keeps what belongs to no single player. */
  readonly shared: Record<string, object>;
  /** A platform takes the money for orders and tells of it by `orderPaid`. Without one they are paid by themselves. */
  readonly hasPlatform: boolean;
  /**
   * A player is connected, or one of the townsfolk who are about; others still get what they are given, and hear of it at
   * their next login.
   */
  isHere(player: Player): boolean;
  /** Lets a timer run after so many seconds, also when the server has been started anew meanwhile. */
  after<T>(seconds: number, timer: Timer<T>, data: T): void;
}

/** The same for one player: the one who asks or, by `contextOf`, any other. */
export interface Context extends World {
  /** Progress of tasks and open rules; the client hears of it. */
  count(condition: TaskConditionType, by?: number): void;
  /** The same for what has a value instead of a count. Conditions named `other_` have one for each key. */
  reach(condition: TaskConditionType, value: number, key?: number): void;
  /** What all features together give the hero of the player who asks, or of another. */
  totals(of?: Player): { attr: Attributes; fightScore: number };
  /** To the player who asks, or to another; lost when that one is not connected. */
  push<N extends PushName>(name: N, body: PushOf<N>, to?: Player): void;
}

/** `sent` holds only what the client has named, where 0 is another thing than nothing. */
type Answer<R extends RouteName> = (
  player: Player,
  body: BodyOf<R>,
  context: Context,
  sent: Partial<BodyOf<R>>,
) => ReplyOf<R>;

export interface Service {
  readonly route: RouteName;
  readonly answer: (player: Player, body: never, context: Context, sent: never) => object;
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

/** Ends the request with an error code. Whatever it has changed comes back. */
export function refuse(reason: string, errorCode: number = ErrorCodes.fail): never {
  throw new Refusal(reason, errorCode);
}

/** A number above 0 that came unchecked. */
export function wholeAmount(value: unknown): number {
  return Number.isSafeInteger(value) && Number(value) > 0 ? Number(value) : refuse('no amount');
}

/** As much of a row of the task table as counts here. */
export interface Task {
  taskid: number;
  /** The condition first, the target last. */
  eventConfig: readonly number[];
  rewards: readonly ItemPair[];
  /** Its progress counts, but the rewards are not for the player yet. */
  isLocked?: boolean;
}

/** A list of whole numbers, none below 0, that came as JSON text. */
export function numbersIn(text: string): number[] {
  let list: unknown;
  try {
    list = JSON.parse(text);
  } catch {
    refuse('no JSON');
  }
  if (!Array.isArray(list) || !list.every(each => Number.isSafeInteger(each) && each >= 0))
    refuse('no numbers');
  return list;
}

/** What a client names when it buys: the thing, and a second key that some kinds have. */
export interface Offer {
  typeId: number;
  typeIdEx: number;
}

export interface PaidOffer extends Offer {
  /** Server seconds. The goods may come days later, and count for the day and the run in which they were ordered. */
  orderedAt: number;
}

/** One kind of goods that are sold for money. */
export interface Goods {
  /** Whether the offer is the feature's own; for kinds that several features sell. */
  sells?(offer: Offer): boolean;
  /** The price row of the offer. Refuses what the player may not buy now: nothing has been paid yet. */
  price(player: Player, offer: Offer, context: Context): { id: number; price: number; voucher?: number };
  /** Runs once for each order that has been paid. It must not refuse. */
  deliver(player: Player, offer: PaidOffer, context: Context): ItemChange[];
}

/** What a ranking goes by; who has 0 is not on it. */
export interface RankedBy {
  ofPlayer(player: Player): number;
  /** What follows from his level or his score. */
  ofResident(resident: Resident): number;
}

type RankingPart = (
  player: Player,
  part: { startPos: number; endPos: number; rankGroup: number },
  context: Context,
) => ReplyOf<'cross.crossRankHandler.RankGetList'>;

/** Idle income while the player is there, and while he is away; minerals of the mine. */
export type Raised = 'idle' | 'away' | 'minerals';

export const bonusOn = (player: Player, what: Raised, { features }: World): number =>
  features.reduce((sum, feature) => sum + (feature.raises?.(player, what) ?? 0), 0);

/** What it answers, if anything, is text for whoever has given the command. */
type Command = (
  player: Player,
  params: Readonly<Record<string, unknown>>,
  context: Context,
  // biome-ignore lint/suspicious/noConfusingVoidType: most commands answer nothing
) => string | void;

/** Each file of `features` has one as its default export. */
export interface Feature {
  /**
   * Gives the player what he lacks, at every login: he may be older than the feature. Others may not have begun, so
   * nothing is counted here.
   */
  begin?(player: Player, context: Context): void;
  /** The feature's fields of the login reply; what it knows of the role itself stands in `player.info`. */
  login?(player: Player, context: Context): ReplyOf<'connector.loginHandler.login'>;
  /** What it adds to the record of the role in the login reply. */
  playerInfo?(player: Player, context: Context): PlayerInfo;
  /** The player has the login reply: what is pushed from here on reaches him. */
  entered?(player: Player, context: Context): void;
  /** A day is over while the player is there. Comes before any `newDay`, so that new tasks count from 0. */
  dayOver?(player: Player, context: Context): void;
  /** A day has begun while the player is there; for all others `begin` will do. */
  newDay?(player: Player, context: Context): void;
  /** Its fields of what the area tells who enters it. */
  area?(player: Player, context: Context): ReplyOf<'area.areaHandler.enterArea'>;
  /** The player's connection has ended. */
  leave?(player: Player, context: Context): void;
  /** What stands beside the player's name wherever others see him, such as his guild. */
  card?(player: Player): PlayerShow;
  /** Its fields of what others see when they look at the player. */
  shown?(player: Player, viewer: Player, context: Context): ReplyOf<'area.areaHandler.getPlayerDetailShow'>;
  /**
   * The player asks for something, or ten seconds are over: what depends on the time shall be right now, such as what
   * others have done `meanwhile`.
   */
  asked?(player: Player, context: Context): void;
  /** A request of the player has been answered, with whatever it changed. */
  answered?(player: Player, context: Context): void;
  /** What the hero has from it. */
  attributes?(player: Player): Attributes;
  /** Buffs that the hero has from it in fights against others, each with its values. */
  buffs?(player: Player): readonly (readonly [buffId: number, ...values: number[]])[];
  /** What else stands of the hero in the records of such fights. */
  fighter?(player: Player): FighterRecord;
  /** What it asks of the player now. Progress is counted, and `taskFinish` gives the rewards. */
  tasks?(player: Player, context: Context): readonly Task[];
  /** The player has taken the rewards of a task, which may be another feature's. */
  taskDone?(player: Player, task: Task, context: Context): void;
  /**
   * Won items that are no mere number, by their type: the feature keeps them, and gives the changes for the client.
   * It must not refuse: they may have been paid for.
   */
  keeps?: {
    [Type in ItemType]?: (player: Player, itemId: number, amount: number, context: Context) => ItemChange[];
  };
  /** Refuses to open boxes of a type, so many of them, while the player has no room for what they hold. */
  room?: { [Type in ItemType]?: (player: Player, amount: number) => void };
  /** Activities, by their kind: what is kept of the players there, what they can do, and what they get. */
  activities?: ActivityServices;
  /** What it keeps in the record of the shops. */
  shopInfo?(player: Player, context: Context): ShopInfo;
  /** The player has to stay with careers of his kind for now. */
  holdsCareer?(player: Player, context: Context): boolean;
  /** Somebody new has come by an invitation of the player. */
  invited?(player: Player, context: Context): void;
  /** Copies: who may enter, what a level costs and brings, as far as it is special. `{}` for one like all others. */
  copies?: CopyServices;
  /** The members of a team have been told of a change: somebody has come or gone, or is ready. */
  teamChanged?(team: Team, world: World): void;
  /** Why the player cannot come to a team, as an error code; nothing for teams of other kinds. */
  joinFault?(player: Player, team: Team, world: World): number | undefined;
  /** A townsman leads a team with players in it. True for modes where nobody has to be ready: the feature has seen to it. */
  leadsTeam?(team: Team, world: World): boolean;
  /** Cards that a player may only post if they are true, by their `ChatMsgType`. */
  provesCard?: Readonly<Record<number, (player: Player, card: object) => boolean>>;
  /** Rankings of an area, and of all that meet in events across servers. */
  ranks?: { [List in ToplistType]?: RankedBy };
  /** Lists across servers that are ordered otherwise, by their `rankType`. */
  crossRanks?: Readonly<Record<number, RankingPart>>;
  /** What it sells for money. */
  goods?: { [Kind in rechargeType]?: Goods };
  /** What game masters can do for themselves, by the names of their commands. The parameters are unchecked. */
  commands?: Readonly<Record<string, Command>>;
  /** The player has used a system for whose use activities pay, so many times at once; told by `systemUsed`. */
  used?(player: Player, system: SystemActiveType, times: number, context: Context): void;
  /** The player has used up so many of an item. */
  spent?(player: Player, itemId: number, amount: number, context: Context): void;
  /** The player has paid so many yuan, for whatever it was. */
  paid?(player: Player, yuan: number, context: Context): void;
  /** By how much it raises what else the player gets, in units of 100,000; `bonusOn` adds up all features. */
  raises?(player: Player, what: Raised): number;
  /** Time records that a video shortens, some times a day: each gives the new end, or refuses. */
  videos?: Readonly<Record<number, (player: Player, context: Context) => number>>;
  /** The player asks for help by a card in the chat: `friend`, or whoever reads it. */
  calledForHelp?(
    player: Player,
    call: CardData<typeof ChatMsgType.ASK_HELP>,
    friend: Player | undefined,
    context: Context,
  ): void;
  /** Items of which boxes give only so many: takes note of what the player has found, and answers how much he gets. */
  finds?: Readonly<Record<number, (player: Player, amount: number) => number>>;
  /** Fights that players can show to others, by their `ChatBattleType`: the one with these keys, if the player knows it. */
  fights?: Readonly<
    Record<
      number,
      (
        player: Player,
        keys: { targetId: number; dtMill: number },
        context: Context,
      ) => FightRecord | undefined
    >
  >;
  /** What townsfolk say in the chat from time to time, such as invitations; nothing when there is no reason to. */
  gossip?: readonly { channel: ChannelType; text(speaker: Player, context: Context): string | undefined }[];
  /** The function that its services belong to: whoever has yet to open it is refused, and can buy none of its goods. */
  needs?: FunctionOpenId;
  /** Services that belong to another function; with `null` they answer anybody. Clients ask for some records early. */
  otherNeeds?: { [Route in RouteName]?: FunctionOpenId | null };
  services?: readonly Service[];
}
