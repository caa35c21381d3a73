/*
 * Runs the table of a card duel through three states: play, battle and over. initGame reads the
 * duel from playerData.minigameCardData and lays the table for the current state. A play, by click
 * or by clock, leads into the battle view, which hands its round back to #endBattle, and that runs
 * initGame again. Practice waits for the server's answer before the battle view opens, while a
 * match opens it first and sends the card afterwards. After a lost answer or a return to the app,
 * #catchUp asks the server and rebuilds the table from its reply.
 */
import { application } from '#engine/application';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import type { DuelCard, DuelRound } from '#messages/records/card-duel';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, setNodeGray } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { CardBattleView } from './card-battle-view';
import { CardItem, cardFrom } from './card-item';
import { DuelHead } from './duel-head';
import { MATCH } from './rows';

const State = { play: 0, battle: 1, over: 2 } as const;
type State = (typeof State)[keyof typeof State];

/** Where the opponent's card lies, as a share of the way to the end of his hand. */
const OUT = 0.73;

const LEAVE = '对局还在继续，离开后超时未出牌会自动出牌。确定要离开吗？';

/** Cards of a whole hand. */
const SLOTS = 5;

/** The chosen card is so much larger. */
const CHOSEN = 1.12;

/**
 * Position and size go to the card itself, the drawing order to its parent place. The height
 * doubles as priority: 0 at rest and 80 when chosen, so the chosen card's place sorts last among
 * its siblings.
 */
function raise({ node }: CardItem, height: number, size: number): void {
  node.y = height;
  node.setScale(size);
  // Each lies in a place of its own, and the chosen one over its neighbours.
  node.parent!.priority = height;
  node.parent!.parent!.childOrder = 'priority';
}

/** Each card of the own hand lies in a place that turns around a middle far below. */
function fan(slots: readonly CardItem[], count: number): void {
  // With five cards side runs from -2 to 2: the first lies at x = -2 * (150 + 12) = -324, y = 10 -
  // 30 = -20, turned by 8, and the middle one at 0, 10 without a turn. Slots beyond count are
  // placed too, but initCard hides them.
  for (const [i, { node }] of slots.entries()) {
    const side = i - (count - 1) / 2;
    node.parent!.setPosition(side * (150 + 6 * Math.abs(side)), 10 - 7.5 * side * side);
    node.parent!.angle = -4 * side;
  }
}

/** Moves the cards that are left of a row to its middle. */
function gather([first, second]: readonly CardItem[], count: number): void {
  // The spacing is measured between the first two slots, so the row needs at least two. With a
  // step of 100 and three cards left, the row moves by 100 * (5 - 3) / 2 = 100; a full hand stays
  // at 0.
  const row = first!.node.parent!;
  const step = (second!.node.x - first!.node.x) * row.scaleX;
  row.x = (step * (SLOTS - count)) / 2;
}

/** The table of a card duel, against the computer or another player. */
export class CardGameView extends FullScreenView {
  view_battle = ref(CardBattleView);
  cards_other = refs(CardItem);
  cards_me = refs(CardItem);
  label_cur_event = ref(RichText);
  label_next_event = ref(Label);
  label_round = ref(Label);
  head_other = ref(DuelHead);
  head_me = ref(DuelHead);
  label_auto_time = ref(Label);
  out_label_other = ref(Label);
  out_card_other = ref(CardItem);
  node_emote = ref(Node);
  node_sleep = ref(Node);
  node_begin = ref(Node);
  label_sleep = ref(Label);
  _state: State = State.play;
  /** 3 for a match; all others are practice. */
  _intoType = 0;
  _curCard: CardItem | null = null;
  /**
   * Id of the chosen card, kept apart from _curCard because a round that the server played has an
   * id but no chosen item. #handAfterwards leaves out the card with this id.
   */
  _curSecletId = 0;
  _msgCardsSelf: DuelCard[] | null = null;
  _msgCardsOther: DuelCard[] | null = null;
  /**
   * Set by initCard from the opponent's row, used when #showOtherCard lays his hidden card on the
   * table.
   */
  _otherOutCardX = 0;
  _cardPosY = 80;
  _intoHideTime = 0;
  _resetTime = 0;
  _resetTick = 0;
  readonly _resetStrs = ['', '.', '..', '...'];
  /**
   * True from a play until its request has been dealt with. In practice the state is still play
   * during that time, so this is what stops a second click, a tick or another choice.
   */
  #isPlaying = false;

  /** After `show`. The duel stands in `minigameCardData`. */
  init(intoType: number): void {
    this._intoType = intoType;
    this._state = State.play;
    this.initGame();
  }

  /**
   * MinigamePushPokerCard carries a face in spite of its name; the result of a round comes with
   * MinigamePushPokerPlayCard.
   */
  override onLoad(): void {
    overallEventTarget.on('MinigameCloseResultView', this.close, this);
    overallEventTarget.on('MinigamePushPokerCard', this.#faceCame, this);
    overallEventTarget.on('MinigamePushPokerPlayCard', this.pushPokerCardDetail, this);
    application.on('hide', this.viewHide, this);
    application.on('show', this.viewShow, this);
    this.view_battle.node.active = false;
  }

  override onDestroy(): void {
    // The duel is cleared first. The update event goes out only once the record has been fetched
    // again, so its listeners don't read the old one.
    const { minigameCardData: duel } = playerData;
    duel.resetData();
    void duel.requestCardInfo().then(() => overallEventTarget.emit('MinigameDataUpdate'));
  }

  override getViewName(): string {
    return 'CardGameView';
  }

  /** An answer was lost: the server says how the duel stands. */
  override refresh(): void {
    void this.#catchUp();
  }

  get #isMatch(): boolean {
    return this._intoType === MATCH;
  }

  initGame(): void {
    const { minigameCardData: duel } = playerData;
    const { curBuff = 0, nextBuff = 0, buffRounds = 0, selfWon, otherWon } = duel.msgAiInfo ?? {};
    this._msgCardsSelf = this.sortCard(duel.getMsgCards(playerData.getPlayerId(), this._intoType));
    this._msgCardsOther = this.sortCard(duel.getMsgCards(duel.otherPlayer?.id ?? 0, this._intoType));
    this.node_emote.active = this.#isMatch;
    this._resetTime = 0;
    this.unschedule(this.sleepReset);
    this.node_sleep.active = false;
    // Gray until #choose raises a card, since intoPlay drops the choice of the last round.
    setNodeGray(this.node_begin, true);
    this.label_round.text = `第${duel.curRound}回合`;
    this.head_me.setWon(selfWon);
    this.head_other.setWon(otherWon);
    if (this._state === State.battle) this.intoBattle();
    else if (this._state === State.over) this.intoGameOver();
    else {
      this.intoPlay();
      overallEventTarget.emit('MinigameCardIntoBattle');
      // Only two full hands are dealt card by card. After a round has been played the hands are
      // shorter than the rows, and the cards appear at once.
      const deals =
        this._msgCardsSelf.length >= this.cards_me.length &&
        this._msgCardsOther.length >= this.cards_other.length;
      this.initCard(this.cards_other, this._msgCardsOther, false, deals);
      this.initCard(this.cards_me, this._msgCardsSelf, true, deals);
      // The cards of a deal start at opacity 0, so they become visible only through this chain:
      // the opponent's row first, then the player's.
      if (deals) this.scheduleOnce(() => this.recursionPlay([...this.cards_other, ...this.cards_me]));
      this.setEvent(curBuff, nextBuff, buffRounds);
    }
  }

  /** By kind, and the best of each kind first. */
  sortCard(cards: readonly DuelCard[]): DuelCard[] {
    // toSorted makes a new array, so the list held by the duel keeps its order. Type 2 quality 6,
    // type 1 quality 7 and type 1 quality 8 become 1/8, 1/7, 2/6.
    return cards.toSorted((a, b) => (a.type ?? 0) - (b.type ?? 0) || (b.quality ?? 0) - (a.quality ?? 0));
  }

  setEvent(current: number, next: number, roundsLeft: number): void {
    this.label_cur_event.text = sysData.sysCard.getEventRichDes(current, roundsLeft);
    const text = sysData.sysCard.getEventDes(next);
    this.label_next_event.text = text ? `下一事件：${text}` : '';
  }

  /**
   * Undoes what the last round left on the table: the battle view, the opponent's hidden card and
   * the choice. It also restarts the clock, so a caller that knows the true time left has to set
   * it afterwards.
   */
  intoPlay(): void {
    const { minigameCardData: duel } = playerData;
    this.view_battle.node.active = false;
    this.out_card_other.node.active = false;
    this.out_label_other.node.active = false;
    this._curCard = null;
    this._curSecletId = 0;
    duel.setPlayTime();
    this.setCountdown();
    this.head_me.setData(null, true, this._intoType);
    this.head_other.setData(this.#isMatch ? duel.otherPlayer : null, false, this._intoType);
    duel.outCardOther = -1;
    duel.outCardSelf = -1;
  }

  initCard(slots: readonly CardItem[], cards: readonly DuelCard[], isSelf: boolean, deals: boolean): void {
    if (isSelf) fan(slots, cards.length);
    else gather(slots, cards.length);
    for (const [i, slot] of slots.entries()) {
      const card = cards[i];
      slot.setOpacity(false, deals ? 0 : 255);
      slot.node.active = !!card;
      if (!card) continue;
      slot.setData(card, isSelf ? cardFrom.self : cardFrom.other);
      if (isSelf) {
        // Slots are reused from round to round, and a played card was hidden while still raised.
        // Without this it would come back high and enlarged. It follows setData, which itself sets
        // the scale to 1.
        raise(slot, 0, 1);
        slot.setClickHandler(this.#choose);
      } else this._otherOutCardX = OUT * slot.node.x;
    }
  }

  /** Shows the cards of a deal one after the other. */
  recursionPlay([card, ...others]: readonly CardItem[]): void {
    // Each card's done callback starts the rest of the list; the empty list has no card and ends
    // the chain.
    card?.setOpacity(true, 255, () => this.recursionPlay(others));
  }

  #choose = (card: DuelCard | null, item: CardItem): void => {
    // A card without an id can't be played, so it can't be chosen either.
    if (this._state !== State.play || !card?.id || this.#isPlaying) return;
    if (this._curCard) raise(this._curCard, 0, 1);
    raise(item, this._cardPosY, CHOSEN);
    this._curCard = item;
    this._curSecletId = card.id;
    setNodeGray(this.node_begin, false);
  };

  // The clock

  setCountdown(): void {
    // Called for each round and again on return to the app; without unscheduling first, a second
    // call could leave two ticks running.
    this.unschedule(this.#tick);
    this.schedule(this.#tick, 1);
    this.#showTime();
  }

  #showTime(): void {
    this.label_auto_time.text = String(playerData.minigameCardData.playTime);
  }

  /** When the time runs out the raised card is played. In matches the server plays for whoever has raised none. */
  #tick = (): void => {
    // The tick keeps running during a battle and only shows the time then.
    this.#showTime();
    if (this._state !== State.play || playerData.minigameCardData.playTime > 0) return;
    if (this.#isMatch && !this._curCard) return;
    // In practice the first card still in the hand is raised for a player who chose none, so that
    // onClickPlay has something to send.
    const first = this.cards_me.find(({ node }) => node.active);
    if (!this._curCard && first) this.#choose(first.getConf(), first);
    void this.onClickPlay();
  };

  // Playing a card

  async onClickPlay(): Promise<void> {
    // Reached by click, by clock and from #catchUp. Nothing is played outside the play state,
    // while a request is running, or during the pause before a round.
    if (this._state !== State.play || this.#isPlaying || this.node_sleep.active) return;
    if (!this._curCard) {
      viewManage.showTips('请先选择一张卡牌');
      return;
    }
    this.#isPlaying = true;
    await (this.#isMatch ? this.intoBattleMatch() : this.intoBattleRobot());
    this.#isPlaying = false;
  }

  async intoBattleRobot(): Promise<void> {
    const { minigameCardData: duel } = playerData;
    // Read before the request, as a rebuild of the table in the meantime would clear _curCard.
    const card = this._curCard?.getConf();
    const isPlayed = await duel.requestOnPlayCard(this._curSecletId);
    // The view may have been closed while the answer was on its way.
    if (!this.valid || !card) return;
    if (!isPlayed) {
      // The clock would try again each second: the server says whether the duel is still on.
      if (duel.playTime <= 0) await this.#catchUp();
      return;
    }
    this.intoBattle();
    this.view_battle.open(card);
    this.view_battle.pushPokerCard(duel.lastRound!);
  }

  async intoBattleMatch(): Promise<void> {
    const { minigameCardData: duel } = playerData;
    const card = this._curCard?.getConf();
    if (!card) return;
    // Remembered to tell a refusal in the same round from one that came after the duel had moved
    // on; only the first needs #catchUp.
    const { curRound } = duel;
    this.intoBattle();
    this.view_battle.open(card);
    const isPlayed = await duel.requestOnPlayCardCross(this._curSecletId, curRound);
    // Refused, as when the round was over: its result comes by itself, or the server says how the duel stands.
    if (!isPlayed && this.valid && duel.curRound === curRound) await this.#catchUp();
  }

  /**
   * _curSecletId must be set before this, because the hand given to the battle view is filtered by
   * it. The event at the end also closes an open choice of faces.
   */
  intoBattle(): void {
    const { view_battle } = this;
    this._state = State.battle;
    // It lies on the table now.
    if (this._curCard) this._curCard.node.active = false;
    view_battle.node.active = true;
    view_battle.setAllCards(this.#handAfterwards, this._msgCardsOther ?? [], this._intoType);
    view_battle.setReturnHandler(this.#endBattle);
    overallEventTarget.emit('MinigameCardIntoBattle');
  }

  get #handAfterwards(): DuelCard[] {
    return (this._msgCardsSelf ?? []).filter(({ id }) => id !== this._curSecletId);
  }

  /** The time was up, and the server has played. */
  pushPokerCardDetail = (round: DuelRound): void => {
    // If the player's own play has already opened the battle view, this push must not open it a
    // second time.
    if (!this.valid || this.view_battle.node.active || !this.#isMatch) return;
    this._curSecletId = round.selfCard?.id ?? 0;
    this.intoBattle();
    this.view_battle.open(round.selfCard ?? {});
    this.view_battle.pushPokerCard(round);
    // Cleared only now, since intoBattle needed the id to take the played card out of the hand.
    this._curCard = null;
    this._curSecletId = 0;
  };

  #endBattle = (round: DuelRound): void => {
    // The state has to be set first, because initGame chooses by it between the next round and the
    // result.
    this._state = round.end ? State.over : State.play;
    this.initGame();
  };

  intoGameOver(): void {
    const { lastRound } = playerData.minigameCardData;
    this.unschedule(this.#tick);
    // Without a last round this shows a loss at 0 : 0 with no rewards.
    const { rewards = [], isWin, detail } = lastRound ?? {};
    viewManage.open('view/minigame/card_over_view', view =>
      view.setData(rewards, isWin === 1, `${detail?.selfWon ?? 0} : ${detail?.otherWon ?? 0}`),
    );
  }

  /** A match doesn't wait for who is away; practice does. */
  onclickLeave(): void {
    // The message box can be answered after the view has gone, hence the check at the time of the
    // call.
    const leave = () => this.valid && this.close();
    if (!this.#isMatch || this._state === State.over) leave();
    else viewManage.open(DRD.viewObject.commonMessageBox, view => view.init(LEAVE, leave, '离开牌局'));
  }

  // Away, and back

  viewHide = (): void => {
    this._intoHideTime = getSecond();
  };

  viewShow = (): void => {
    if (!this.#isMatch || this._state === State.over) return;
    // Shows a time at once; #catchUp corrects it when the server has answered.
    this.setCountdown();
    void this.#catchUp();
  };

  async #catchUp(): Promise<void> {
    const { minigameCardData: duel } = playerData;
    if (this._state === State.over) return;
    const state = await duel.requestSpleep();
    if (!this.valid) return;
    // No answer, a finished duel or one without the opponent's cards leaves nothing to rebuild, so
    // the table closes.
    if (!state || state.end === 1 || !state.detail?.otherCard) {
      this.close();
      return;
    }
    duel.take(state.detail);
    if (state.cardBelong) duel.cardBelong = state.cardBelong;
    // Set to play even if a battle was on the screen: initGame then hides the battle view and lays
    // out the hands just taken.
    this._state = State.play;
    this.initGame();
    if (!this.#isMatch) return;
    const { game2PlayTime } = sysData.sysCard.confConstRef;
    // Both times come from the server, so the device's clock doesn't matter. With a play time of
    // 20, 25 seconds left mean that the round starts in 5, and #sleep(5) bridges them; 15 left
    // means that it is running, and the clock gets 15.
    const left = (state.time ?? 0) - (state.curServerTime ?? 0);
    if (left > game2PlayTime) {
      this.#sleep(Math.ceil(left - game2PlayTime));
      return;
    }
    // Must follow initGame, whose intoPlay has just set the play time without regard to the
    // seconds already gone.
    duel.setPlayTime(left);
    this.#showTime();
    if (state.otherCard) {
      this.#showOtherCard();
      // If the player has played as well, the result is on its way.
      return;
    }
    // If the server names a card of the player that the hand still shows, it is raised and sent as
    // by a click. Otherwise the player is free to choose.
    const mine = this.cards_me.find(({ node, _card }) => node.active && _card?.id === state.myCard);
    if (!state.myCard || !mine) return;
    this.#choose(mine.getConf(), mine);
    await this.onClickPlay();
  }

  /** He has played. Which card it is, both learn together. */
  #showOtherCard(): void {
    this.out_card_other.node.active = true;
    this.out_card_other.node.x = this._otherOutCardX;
    // No card is passed, only the order to hide the points, so the back is drawn. The next
    // intoPlay hides it.
    this.out_card_other.setData(null, cardFrom.otherPlay, true);
    this.out_label_other.node.active = true;
  }

  #sleep(seconds: number): void {
    this._resetTime = seconds;
    this._resetTick = 0;
    this.node_sleep.active = true;
    // initGame has already unscheduled an earlier pause, so a repeated #catchUp doesn't count down
    // twice as fast.
    this.schedule(this.sleepReset, 1);
    this.#showSleep();
  }

  sleepReset = (): void => {
    this._resetTime--;
    this._resetTick++;
    this.#showSleep();
    if (this._resetTime > 0) return;
    this.unschedule(this.sleepReset);
    this.node_sleep.active = false;
  };

  #showSleep(): void {
    // The ticks 0 to 3 add no dot up to three dots, and tick 4 starts again with none.
    const dots = this._resetStrs[this._resetTick % this._resetStrs.length];
    this.label_sleep.text = `${this._resetTime}秒后开始下一回合${dots}`;
  }

  // Faces

  onClickEmote(): void {
    viewManage.open('view/home/common/common_chat_view');
  }

  /** The player's own as well. */
  #faceCame = ({ playerId, faceId }: { playerId: number; faceId: number }): void => {
    // Any id but the player's own counts as the opponent's.
    const head = playerId === playerData.getPlayerId() ? this.head_me : this.head_other;
    head.showFace(faceId);
  };
}
