import { member } from './member';

const DELAY = 10_000;
const LIMIT = 5;

/** Sends a notice again after a while, at most four times in a run for one order. */
export function retryLater(orderNumber: string, pending: () => boolean, send: () => void): void {
  setTimeout(() => {
    const count = member.requestRNums[orderNumber] ?? 1;
    if (count >= LIMIT || !pending()) return;
    member.requestRNums[orderNumber] = count + 1;
    send();
  }, DELAY);
}
