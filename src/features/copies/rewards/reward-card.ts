import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { PrizeCard } from '#ui/kit/prize-card';
import type { CopyEndReply } from '../copy-api';

declare module '#state/event-payloads' {
  interface EventPayloads {
    RewardCardPlayFinish: [];
  }
}

/** Seconds in which the card turns over. */
const TURN = 0.3;

const PERCENT = 1000;

/** Lies face down after a fight, and adds something to its rewards. */
export class RewardCard extends Component {
  card = ref(PrizeCard);
  /** Light behind the card that was chosen. */
  imgSelect = ref(Node);
  onopenCB: ((card: RewardCard) => unknown) | null = null;

  override onLoad(): void {
    this.card.closed = true;
    this.imgSelect.active = false;
  }

  onclick(): unknown {
    return this.onopenCB?.(this);
  }

  /** The free card. */
  setItems({ extendPercs = [] }: CopyEndReply): void {
    this.#open(extendPercs[0]);
  }

  /** The bought one. */
  setItems1({ buyPercs = [] }: CopyEndReply): void {
    this.#open(buyPercs[0]);
  }

  #open(bonus = 0): void {
    this.imgSelect.active = true;
    this.card.count.text = `+${Math.floor(bonus / PERCENT)}%`;
    this.card.turn();
    void audioManage.playOneShot('sound/sound_1');
    this.scheduleOnce(() => overallEventTarget.emit('RewardCardPlayFinish'), TURN);
  }
}
