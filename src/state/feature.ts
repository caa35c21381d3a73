import { registerComponents } from '#engine/registry';
import type { PushName, PushOf } from '#messages/pushes';
import { type GameApi, gameApi, type LoginReply } from '#startup/game-api';
import { type ActivityKinds, addActivityKinds } from './activities';
import { addDots, type Dot } from './dots';
import type { EarlyHolder, HolderName, LoginPart } from './player/login-order';
import { type PlayerData, playerData, plugHolder } from './player-data';
import { onRestart } from './restart';
import { addFetches } from './slots/at-home';
import { addToCalendar, type CalendarEntry } from './slots/calendar';
import { addChatLines, type ChatLines } from './slots/chat-lines';
import { addEntrances, type Entrance } from './slots/entrances';
import { addHeroBuffs, type HeroBuff } from './slots/hero-buffs';
import { addHubModes, type HubMode } from './slots/hub-modes';
import { addInUse, type PieceInUse } from './slots/in-use';
import { addExplainers, type ExplainedItem } from './slots/item-explainers';
import { addItemKinds, type ItemKind } from './slots/item-kinds';
import { addOnHome } from './slots/on-home';
import { addTakers, type Takers } from './slots/paid-goods';
import { addToPark, type InPark } from './slots/park';
import { addPlayerBlocks, type PlayerBlock } from './slots/player-blocks';
import { addSideButtons, type SideButton } from './slots/side-buttons';
import { addWornLooks, type WornLook } from './slots/worn-looks';
import { type SysData, sysData } from './sys-data';
import type { Configuration } from './tables/configuration';
import { onGoHome } from './tables/function-screens';
import type { TableName } from './tables/order';

/** The type that a feature declares for a member; `never` as long as none does. */
type Declared<Of, Name> = Name extends keyof Of ? NonNullable<Of[Name]> : never;

/**
 * What a feature adds to the floors below it, as the default export of its `index.ts`. The types are declared beside the
 * classes:
 *
 *     declare module '#state/player-data' { interface PlayerData { equip: EquipData } }
 *     declare module '#state/sys-data' { interface SysData { sysEquip: SysEquip } }
 *     declare module '#startup/game-api' { interface GameApi { boxApi: BoxApi } }
 *
 *     export default feature({
 *       player: { equip: EquipData },
 *       tables: { sysEquip: SysEquip },
 *       requests: { boxApi: BoxApi },
 *       pushes: { onHolyEquipBag: body => playerData.equip.receive(body) },
 *     });
 */
export interface Feature {
  /** Modules; the components among their exports become known by their names. */
  components?: Record<string, unknown>;
  /** Holders of the player's state, built at each login with the part of its reply that is named in `login-order.ts`. */
  player?: {
    [Name in HolderName]?: new (
      given: Name extends EarlyHolder ? undefined : LoginPart<Name>,
    ) => Declared<PlayerData, Name>;
  };
  /** Accessors of the configuration tables, built once. */
  tables?: { [Name in TableName]?: new (configuration: Configuration) => Declared<SysData, Name> };
  /** Request wrappers; they live as long as the program. */
  requests?: { [Name in Exclude<keyof GameApi, symbol>]?: new () => Declared<GameApi, Name> };
  /** What the server sends unasked. Until the home screen stands, it waits. */
  pushes?: { [Name in PushName]?: (body: PushOf<Name>) => void };
  /** Red points: whether something waits behind a function, by its number. */
  dots?: Readonly<Record<number, Dot>>;
  /** Buffs with which the feature sends the player's own hero into fights. */
  heroBuffs?: () => readonly HeroBuff[];
  /** When its rows of the activity calendar take place, by the ids there. */
  calendar?: Readonly<Record<number, CalendarEntry>>;
  /** What the copy hub tells of modes, by their ids in the copy table. */
  hubModes?: Readonly<Record<number, HubMode>>;
  /** Activities by their kind: view or page, button, red point, and what they take from the server. */
  activities?: ActivityKinds;
  /** Hears of what the player has bought, by its `rechargeType`. All of it is stored by then. */
  goods?: Takers;
  /** What the equipment screen shows on the way into a function: the piece in use. */
  inUse?: Readonly<Record<number, () => PieceInUse | undefined>>;
  /** Opens a window of its own for items of a type when the player asks what they are. */
  explains?: Readonly<Record<number, (item: ExplainedItem) => void>>;
  /** What is special about items of a type: pieces that the feature keeps, how they are used or presented. */
  items?: Readonly<Record<number, ItemKind>>;
  /** What heroes show of the feature, by its `SkinType`. */
  looks?: Readonly<Record<number, WornLook>>;
  /** What a card in the chat says in the single line of the home screen, by its `ChatMsgType`. */
  chatLines?: ChatLines;
  /** What the details of another player show of the feature. */
  ofOthers?: readonly PlayerBlock[];
  /** By the number of their function: the key of the view, or what opens a screen that takes more than to be shown. */
  opens?: Readonly<Record<number, Parameters<typeof onGoHome>[1]>>;
  /** Ways in on the home screen that are there for a time, or whose looks change, by the number of their function. */
  entrances?: Readonly<Record<number, Entrance>>;
  /** Ways in that stand in the home park, by the number of their function. */
  inPark?: Readonly<Record<number, InPark>>;
  /** Fixed buttons at the sides of the home screen, by their codes. */
  sideButtons?: Readonly<Record<number, SideButton>>;
  /** Components without any markup that live as long as the home screen, such as one that reminds of something. */
  onHome?: Parameters<typeof addOnHome>[0];
  /** What is fetched once the home screen stands; `at-home.ts` gives the order of the names. */
  atHome?: Readonly<Record<string, () => unknown>>;
  /**
   * After a broken connection: what the server now says of the player, whose answers may have been lost. Who asks for more
   * returns the promise: once all are done, the open views draw themselves anew by their `refresh`.
   */
  returned?: (login: LoginReply) => unknown;
  /** Forgets what the feature keeps for one login outside the player's state. */
  restart?: () => void;
}

export function feature(parts: Feature): Feature {
  return parts;
}

export function plugIn(...features: Feature[]): void {
  for (const {
    components = {},
    player = {},
    tables = {},
    requests = {},
    pushes = {},
    dots = {},
    heroBuffs,
    calendar = {},
    hubModes = {},
    activities = {},
    inUse = {},
    explains = {},
    items = {},
    looks = {},
    chatLines = {},
    ofOthers = [],
    goods = {},
    opens = {},
    entrances = {},
    inPark = {},
    sideButtons = {},
    onHome = [],
    atHome = {},
    returned,
    restart,
  } of features) {
    for (const module of Object.values(components)) registerComponents(module as Record<string, unknown>);
    for (const [name, holder] of Object.entries(player)) plugHolder(name as HolderName, holder);
    for (const [name, accessor] of Object.entries(tables)) sysData.plug(name as TableName, accessor);
    for (const [name, Wrapper] of Object.entries(requests)) {
      Object.assign(gameApi, { [name]: new (Wrapper as new () => object)() });
    }
    for (const [name, receive] of Object.entries(pushes)) listen(name as PushName, receive as Receiver);
    addDots(dots);
    if (heroBuffs) addHeroBuffs(heroBuffs);
    addToCalendar(calendar);
    addHubModes(hubModes);
    addActivityKinds(activities);
    addInUse(inUse);
    addExplainers(explains);
    addItemKinds(items);
    addWornLooks(looks);
    addChatLines(chatLines);
    addPlayerBlocks(ofOthers);
    addTakers(goods);
    for (const [id, screen] of Object.entries(opens)) onGoHome(Number(id), screen);
    addEntrances(entrances);
    addToPark(inPark);
    addSideButtons(sideButtons);
    addOnHome(onHome);
    addFetches(atHome);
    if (returned) gameApi.onReturn(returned);
    if (restart) onRestart(restart);
  }
}

type Receiver = (body: object) => void;

function listen(name: PushName, receive: Receiver): void {
  gameApi.onPush(name, body => playerData.receivePush(() => receive(body)));
}
