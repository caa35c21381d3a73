import { registerComponents } from '#engine/registry';
import type { PushName, PushOf } from '#messages/pushes';
import { type GameApi, gameApi, type LoginReply } from '#startup/game-api';
import { activityKinds } from './activities';
import { dots } from './dots';
import type { LoginPart } from './player/login-order';
import { lendToPlayer, type PlayerData, playerData, plugHolder } from './player-data';
import { onRestart } from './restart';
import { atHome } from './slots/at-home';
import { calendar } from './slots/calendar';
import { chatLines } from './slots/chat-lines';
import { entrances } from './slots/entrances';
import { buffGivers, type HeroBuff } from './slots/hero-buffs';
import { hubModes } from './slots/hub-modes';
import { piecesInUse } from './slots/in-use';
import { explainers } from './slots/item-explainers';
import { specialItems } from './slots/item-kinds';
import { onHome } from './slots/on-home';
import { takers } from './slots/paid-goods';
import { inPark } from './slots/park';
import { ofOthers } from './slots/player-blocks';
import { sideButtons } from './slots/side-buttons';
import { wornLooks } from './slots/worn-looks';
import { type SysData, sysData } from './sys-data';
import type { Configuration } from './tables/configuration';
import { onGoHome } from './tables/function-screens';

type Class = new () => object;
type Lending<Member> = Member extends (...given: never[]) => unknown ? Member : Partial<Member>;

/** All that features can add to the floors below them. What is not a slot is plugged in by functions here. */
const slots = {
  /** Modules; the components among their exports become known by their names. */
  components: {
    add(modules: Record<string, unknown>): void {
      for (const module of Object.values(modules)) registerComponents(module as Record<string, unknown>);
    },
  },
  /** Holders of the player's state, built at each login. They are given its reply, or the part in `login-order.ts`. */
  player: {
    add(
      holders: {
        [Name in keyof PlayerData]?: new (
          given: LoginPart<Name>,
        ) => NonNullable<PlayerData[Name]>;
      },
    ): void {
      for (const [name, holder] of Object.entries(holders)) plugHolder(name, holder as Class);
    },
  },
  /**
   * Functions of the feature that become methods of `playerData`, or of one of its holders: `{ hasGift }` or
   * `{ shop: { hasGift } }`.
   */
  lends: {
    add(operations: { [Name in keyof PlayerData]?: Lending<PlayerData[Name]> }): void {
      lendToPlayer(operations);
    },
  },
  /** Accessors of the configuration tables, built once. */
  tables: {
    add(
      accessors: {
        [Name in keyof SysData]?: new (
          configuration: Configuration,
        ) => NonNullable<SysData[Name]>;
      },
    ): void {
      for (const [name, accessor] of Object.entries(accessors)) sysData.plug(name, accessor as Class);
    },
  },
  /** Request wrappers; they live as long as the program. */
  requests: {
    add(wrappers: { [Name in keyof GameApi]?: new () => NonNullable<GameApi[Name]> }): void {
      for (const [name, Wrapper] of Object.entries(wrappers)) {
        Object.assign(gameApi, { [name]: new (Wrapper as Class)() });
      }
    },
  },
  /** What the server sends unasked. Until the home screen stands, it waits. */
  pushes: {
    add(receivers: { [Name in PushName]?: (body: PushOf<Name>) => void }): void {
      for (const [name, receive] of Object.entries(receivers)) listen(name as PushName, receive as Receiver);
    },
  },
  /** Red points: whether something waits behind a function, by its number. */
  dots,
  /** Buffs with which the feature sends the player's own hero into fights. */
  heroBuffs: { add: (give: () => readonly HeroBuff[]) => buffGivers.add([give]) },
  /** When its rows of the activity calendar take place, by the ids there. */
  calendar,
  /** What the copy hub tells of modes, by their ids in the copy table. */
  hubModes,
  /** Activities by their kind: view or page, button, red point, and what they take from the server. */
  activities: activityKinds,
  /** What the equipment screen shows on the way into a function: the piece in use. */
  inUse: piecesInUse,
  /** Opens a window of its own for items of a type when the player asks what they are. */
  explains: explainers,
  /** What is special about items of a type: pieces that the feature keeps, how they are used or presented. */
  items: specialItems,
  /** What heroes show of the feature, by its `SkinType`. */
  looks: wornLooks,
  /** What a card in the chat says in the single line of the home screen, by its `ChatMsgType`. */
  chatLines,
  /** What the details of another player show of the feature. */
  ofOthers,
  /** Hears of what the player has bought, by its `rechargeType`. All of it is stored by then. */
  goods: takers,
  /** By the number of their function: the key of the view, or what opens a screen that takes more than to be shown. */
  opens: {
    add(screens: Readonly<Record<number, Parameters<typeof onGoHome>[1]>>): void {
      for (const [id, screen] of Object.entries(screens)) onGoHome(Number(id), screen);
    },
  },
  /** Ways in on the home screen that are there for a time, or whose looks change, by the number of their function. */
  entrances,
  /** Ways in that stand in the home park, by the number of their function. */
  inPark,
  /** Fixed buttons at the sides of the home screen, by their codes. */
  sideButtons,
  /** Components without any markup that live as long as the home screen, such as one that reminds of something. */
  onHome,
  /**
   * What is fetched once the home screen stands. Under the number of a function, that is only while it is open, and again
   * whenever it opens. `at-home.ts` gives the order.
   */
  atHome,
  /**
   * After a broken connection: what the server now says of the player, whose answers may have been lost. A feature that
   * asks for more returns the promise: once all are done, the open views draw themselves anew by their `refresh`.
   */
  returned: { add: (listener: (login: LoginReply) => unknown) => gameApi.onReturn(listener) },
  /** Forgets what the feature keeps for one login outside the player's state. */
  restart: { add: onRestart },
};

type Slots = typeof slots;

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
export type Feature = { [Name in keyof Slots]?: Parameters<Slots[Name]['add']>[0] };

export function feature(parts: Feature): Feature {
  return parts;
}

export function plugIn(...features: Feature[]): void {
  for (const parts of features) {
    for (const [name, slot] of Object.entries(slots)) {
      const added = parts[name as keyof Slots];
      if (added) slot.add(added as never);
    }
  }
}

type Receiver = (body: object) => void;

function listen(name: PushName, receive: Receiver): void {
  gameApi.onPush(name, body => playerData.receivePush(() => receive(body)));
}
