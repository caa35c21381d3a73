import { Slot } from './slot';

type Fetch = () => unknown;

/** Later ones may rest on what earlier ones have brought. Whatever has another name follows. */
const order = [
  'invitations',
  'cards',
  'practice',
  'notices',
  'shop',
  'dailyDeals',
  'teamChallenge',
  'expedition',
  'summon',
  'monthSign',
  'continuousPay',
  'consumption',
  'totalRecharge',
  'levelWelfare',
  'hostRewards',
  'usedItems',
  'bag',
];

export const atHome = new Slot<Fetch, Readonly<Record<string, Fetch>>, string>();

/** What the home screen has to know, in the order in which it is fetched. */
export function fetchesAtHome(): Fetch[] {
  const place = (name: string) => (order.includes(name) ? order.indexOf(name) : order.length);
  return [...atHome].sort(([a], [b]) => place(a) - place(b)).map(([, fetch]) => fetch);
}
