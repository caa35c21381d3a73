import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { hubMode } from '#state/slots/hub-modes';
import { getSecond } from '#state/utils';
import { awaitsTicket } from '../copy-data';

/** Seconds until a request that has failed is repeated, and until one that a missing ticket calls for. */
const PAUSE = 10;
const SOON = 2;
/** Seconds by which the server may be late. */
const MARGIN = 2;

/** Fetches the tickets that have come since, and learns when the next ones will. */
export const fetchTickets = oneAtATime(async () => {
  const reply = await gameApi.ask(GameRoute.connector_playerHandler_copyItemRefresh, {});
  if (!reply) return;
  playerData.copyItemRefresh = reply.allEd ?? {};
  void playerData.bag.resultData(reply.rewards);
  overallEventTarget.emit('CopyTicketsRefresh');
});

/** Nobody knows yet when the next ticket comes: nothing has been fetched, or one has been spent since. */
const NOT_FETCHED = -1;
const SPENT = -2;

/** Counts down to the next ticket of a copy; hidden while none is on its way. */
export class TicketClock extends Component {
  label = ref(Label);
  countDownTime = 0;
  #fid = 0;
  /** What it runs towards, in server seconds. */
  #next: number | null = null;
  #until = 0;
  #textOf: (seconds: number) => string = String;

  init(fid: number, textOf: (seconds: number) => string): void {
    if (fid !== this.#fid) this.stop();
    this.#fid = fid;
    this.#textOf = textOf;
    this.checkCopyItem();
  }

  stop(): void {
    this.unscheduleAll();
    this.#next = null;
    this.node.active = false;
  }

  /** May be called often: it goes on as long as it is right. */
  checkCopyItem(): void {
    const next = this.#nextTime();
    if (next === this.#next) return;
    this.stop();
    this.#next = next;
    if (next < 0) this.scheduleOnce(this.copyItemRefresh, next === SPENT ? SOON : PAUSE);
    if (next <= 0) return;
    this.#until = Math.max(getSecond() + 1, next) + MARGIN;
    this.schedule(this.countDownCopyItem, 1);
    this.countDownCopyItem();
  }

  /** In server seconds; 0 while all tickets are there. */
  #nextTime(): number {
    const times = playerData.copyItemRefresh;
    const { refill } = hubMode(this.#fid);
    if (refill) return refill.next();
    if (!times) return NOT_FETCHED;
    return times[this.#fid] || (awaitsTicket(this.#fid) ? SPENT : 0);
  }

  countDownCopyItem = (): void => {
    this.countDownTime = this.#until - getSecond();
    this.node.active = this.countDownTime > 0;
    this.label.text = this.#textOf(this.countDownTime);
    if (this.countDownTime > 0) return;
    this.unscheduleAll();
    this.copyItemRefresh();
  };

  /** What comes sets the clock anew. */
  copyItemRefresh = (): void => {
    this.scheduleOnce(this.copyItemRefresh, PAUSE);
    const { refill } = hubMode(this.#fid);
    if (refill) void refill.fetch().then(() => overallEventTarget.emit('CopyTicketsRefresh'));
    else void fetchTickets();
  };
}
