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

/** Seconds until a request that has failed is repeated. */
const PAUSE = 10;
/** Seconds by which the server may be late. */
const MARGIN = 3;

/** Fetches the tickets that have come since, and learns when the next ones will. */
export const fetchTickets = oneAtATime(async () => {
  const reply = await gameApi.ask(GameRoute.connector_playerHandler_copyItemRefresh, {});
  if (!reply) return;
  playerData.copyItemRefresh = reply.allEd ?? {};
  void playerData.bag.resultData(reply.rewards);
  overallEventTarget.emit('CopyTicketsRefresh');
});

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
    const times = playerData.copyItemRefresh;
    const { refill } = hubMode(this.#fid);
    // Without a time all tickets are there.
    const next = refill ? refill.next() : times ? (times[this.#fid] ?? 0) : -1;
    if (next === this.#next) return;
    this.stop();
    this.#next = next;
    if (next < 0) this.scheduleOnce(this.copyItemRefresh, PAUSE);
    if (next <= 0) return;
    this.#until = Math.max(getSecond() + 1, next) + MARGIN;
    this.schedule(this.countDownCopyItem, 1);
    this.countDownCopyItem();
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
