import { slot } from './slot';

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

const fetches = slot<Fetch, string>();

export function addFetches(added: Readonly<Record<string, Fetch>>): void {
  for (const [name, fetch] of Object.entries(added)) fetches.set(name, fetch);
}

/** What the home screen has to know, in the order in which it is fetched. */
export function fetchesAtHome(): Fetch[] {
  const place = (name: string) => (order.includes(name) ? order.indexOf(name) : order.length);
  return [...fetches].sort(([a], [b]) => place(a) - place(b)).map(([, fetch]) => fetch);
}
