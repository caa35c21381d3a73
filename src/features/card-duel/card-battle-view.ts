import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { DuelCard, DuelRound } from '#messages/records/card-duel';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { CardItem, cardFrom } from './card-item';
import { Result } from './rows';

/** Seconds for which the result stays, if nobody taps. */
const STAY = 2.5;

const words: Readonly<Record<number, string>> = {
  [Result.even]: '平局',
  [Result.won]: '本回合获胜',
  [Result.lost]: '本回合失利',
};

/** The two cards of a round meet. The opponent's lies face down until both are known. */
export class CardBattleView extends Component {
  card_self = ref(CardItem);
  card_other = ref(CardItem);
  label_result = ref(Label);
  label_left = ref(Label);
  node_wait = ref(Node);
  #handler: ((round: DuelRound) => void) | null = null;
  #round: DuelRound | null = null;
  #canLeave = false;

  override onLoad(): void {
    // The result of a match may come while this is open already.
    overallEventTarget.on('MinigamePushPokerPlayCard', this.pushPokerCard, this);
  }

  setAllCards(self: readonly DuelCard[], _other: readonly DuelCard[], _entryType: number): void {
    this.label_left.text = `剩余手牌：${self.length}`;
  }

  /** The own card is on the table, the answer is still to come. */
  open(card: DuelCard): void {
    this.unscheduleAll();
    this.#round = null;
    this.#canLeave = false;
    this.node.active = true;
    this.node_wait.active = true;
    this.label_result.text = '';
    this.card_self.setData(card, cardFrom.selfPlay);
    this.card_other.setData(null, cardFrom.otherPlay, true);
  }

  pushPokerCard = (round: DuelRound): void => {
    if (!this.node.active || this.#round === round) return;
    this.#round = round;
    this.node_wait.active = false;
    this.card_self.setData(round.selfCard, cardFrom.selfPlay);
    this.card_other.setData(round.otherCard, cardFrom.otherPlay, true);
    const show = () => {
      this.card_other.updateHideState();
      this.card_other.updatePoint();
    };
    const tell = () => {
      this.label_result.text = words[round.result ?? Result.even]!;
      if (round.result === Result.won) void audioManage.playOneShot('sound/sound_6');
      this.#canLeave = true;
      this.scheduleOnce(this.onClickLeave, STAY);
    };
    this.card_other.resetRotaion(null, tell, show);
  };

  setReturnHandler(handler: (round: DuelRound) => void): void {
    this.#handler = handler;
  }

  onClickLeave = (): void => {
    if (!this.#canLeave || !this.#round) return;
    this.#canLeave = false;
    this.unscheduleAll();
    this.#handler?.(this.#round);
  };
}
