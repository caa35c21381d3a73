import { type FunctionOpenId, Functions } from '../public-def/functions';
import { sysData } from '../sys-data';
import { Slot } from './slot';

type Fetch = () => unknown;

/** The number of a function, or a name for what any player has. */
export type Key = FunctionOpenId | string;

/** Later ones may rest on what earlier ones have brought. Whatever has another key follows. */
const order: readonly Key[] = [
  'invitations',
  'cards',
  Functions.PRACTICE,
  'notices',
  'shop',
  Functions.DAILY_DEAL,
  Functions.SECOND_DAILY_DEAL,
  'teamChallenge',
  Functions.GUILD_EXPEDITION,
  'summon',
  Functions.MONTH_SIGN,
  Functions.CONTINUOUS_PAY,
  'consumption',
  'totalRecharge',
  'levelWelfare',
  'hostRewards',
  'usedItems',
  'bag',
];

export const atHome = new Slot<Fetch, Readonly<Partial<Record<Key, Fetch>>>, Key>();

/** What the home screen has to know. That of a function is fetched whenever it has opened. */
export class FetchesAtHome {
  readonly #all = [...atHome].sort(([a], [b]) => place(a) - place(b));
  #open: readonly Key[] = [];

  /** Of all that has opened since the last time, in the order in which it is to be fetched. */
  ofOpened(): Set<Fetch> {
    const before = this.#open;
    const open = this.#all.filter(([key]) => isOpen(key));
    this.#open = open.map(([key]) => key);
    return new Set(open.filter(([key]) => !before.includes(key)).map(([, fetch]) => fetch));
  }
}

/** The first of these that the player has. */
export const findFetch = (...keys: Key[]): Fetch | undefined => atHome.get(keys.find(isOpen) ?? '');

const isOpen = (key: Key): boolean => typeof key === 'string' || sysData.sysFuncOpen.IsOpenFunction(key);

const place = (key: Key) => (order.includes(key) ? order.indexOf(key) : order.length);
