/*
 * Runs one round of falling packets, from the countdown through the rain to the closing message.
 * On opening, it either waits for the start or fetches the packet list at once; after that, groups
 * fall at random intervals while a timer checks the end each second. A tap opens a random unopened
 * packet of the tapped kind from the local list, and its number is added to the rain page's list.
 * The round ends when time is up or the packets are used up, and END is final. Falling packets are
 * pooled, so their tweens must be stopped before they go back.
 */
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { NodePool } from '#engine/pools';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { below, between, getSecond, getTimeTxt, pick } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';
import { confirmByTips } from '#ui/widgets/confirm';
import type { ActivityRedPacketRainView } from '../rain-view';
import { type Packet, type RainRound, SPECIAL } from '../rows';
import { ActivityRedPakcetRainGameItem } from './game-item';
import { Packets } from './packets';

const RedPacketRainGameStatus = { NONE: 0, REDAY: 1, GAMEING: 2, GET_RED_PACKET: 3, END: 4 } as const;
type RedPacketRainGameStatus = (typeof RedPacketRainGameStatus)[keyof typeof RedPacketRainGameStatus];
const { NONE, REDAY, GAMEING, GET_RED_PACKET, END } = RedPacketRainGameStatus;

/** Seconds before a packet starts to fall, and units a second. */
const dropInterval = [0, 0, 0, 0.25, 0.25, 0.5, 0.5, 1, 1.25, 1.5];
/**
 * The fall of 2200 units takes 5.5 seconds at 400 and about 3.7 at 600.
 */
const dropSpeed = [400, 440, 480, 520, 560, 600];
const FALL = 2200;

/** Percent, for a group to carry the special packet; more with each group that did not. */
const CHANCE = 50;
/**
 * The chance goes 50, 70, 90, 110, so the special packet comes with the fourth group at the
 * latest, if the game lasts that long.
 */
const RISE = 20;

/** Rows of the window-tips table. */
const USED_UP = 70_013;
const TIME_UP = 70_014;

/**
 * A kind that the tables lack gives undefined, and such a packet counts as a normal one.
 */
const kindOf = ({ kId }: Packet) => sysData.sysActGeneric.activityGenericRedpackMap.get(kId);
const isSpecial = (packet: Packet) => kindOf(packet)?.type === SPECIAL;

/** Packets fall, and the player taps them. What is in them is for the server to say. */
export class ActivityRedPacketRainGameView extends FullScreenView {
  rpStartPos = refs(Node);
  rpDropContent = ref(Node);
  rpItem = ref(Prefab);
  /** Holds the time and the count. */
  gameNode = ref(Node);
  rpTimer = ref(Label);
  readyTips = ref(Label);
  readyNode = ref(Node);
  catchCount = ref(Label);

  _config!: RainRound;
  _view!: ActivityRedPacketRainView;
  _gameStatus: RedPacketRainGameStatus = NONE;
  /**
   * In seconds: the start of the rain while the status is REDAY, the end of the round afterwards.
   */
  _endTime = 0;
  _currCatchCount = 0;
  /**
   * True until the special packet has been placed in a group; it falls at most once per fetched
   * list.
   */
  _canHasSpecialRp = false;
  _createSpecialRpRandom = CHANCE;
  _specialRpId = 0;
  #packets: Packets | null = null;
  /**
   * Starting places not yet used in the current pass; refilled when empty.
   */
  _randomStartPos: Node[] = [];
  readonly #pool = new NodePool();

  override onDestroy(): void {
    this.#pool.clear();
  }

  async init(row: RainRound, view: ActivityRedPacketRainView): Promise<void> {
    this._config = row;
    this._view = view;
    this.#showCount();
    const { rt = 0, et = 0 } = view.timesOf(row.id) ?? {};
    const isEarly = rt > getSecond();
    this._endTime = isEarly ? rt : et;
    this.readyNode.active = false;
    this.gameNode.active = false;
    if (isEarly) this.#turnTo(REDAY);
    else if (await this.getRedPacketList()) this.#turnTo(GAMEING);
    else return;
    this.schedule(this.countDownRedPacketRain, 1);
    // The timer first fires after a second, so this call fills the label right away.
    this.countDownRedPacketRain();
  }

  /** Each status is acted on once, when it comes. */
  #turnTo(status: RedPacketRainGameStatus): void {
    // Nothing leads out of END, so late timers and answers can't revive the game. A repeated
    // status is ignored too, which is why each new group goes through GET_RED_PACKET and from
    // there back to GAMEING.
    if (this._gameStatus === END || this._gameStatus === status) return;
    this._gameStatus = status;
    if (status === REDAY) this.readyNode.active = true;
    else if (status === GAMEING) this.rprGaming();
    else if (status === GET_RED_PACKET) this.#turnTo(GAMEING);
    else this.rprGameEnd();
  }

  /**
   * An arrow function, so that schedule and unschedule get the same reference and `this` stays
   * bound.
   */
  countDownRedPacketRain = (): void => {
    const left = this._endTime - getSecond();
    if (left < 0) {
      if (this._gameStatus === REDAY) void this.#begin();
      else this.#turnTo(END);
      return;
    }
    if (this._gameStatus === REDAY) this.readyTips.text = `开始倒计时：${getTimeTxt(left)}`;
    else this.rpTimer.text = `剩余时间：${getTimeTxt(left)}`;
  };

  async #begin(): Promise<void> {
    // The status remains REDAY during the request, so a running timer would start the game again
    // every second.
    this.unschedule(this.countDownRedPacketRain);
    if (!(await this.getRedPacketList())) return;
    // The end has to be set before the countdown resumes, or the start time just passed would end
    // the game at once.
    this._endTime = this._view.timesOf(this._config.id)?.et ?? 0;
    this.#turnTo(GET_RED_PACKET);
    this.schedule(this.countDownRedPacketRain, 1);
    this.countDownRedPacketRain();
  }

  /** Without the list there is no game. */
  async getRedPacketList(): Promise<boolean> {
    const request = JSON.stringify({ opt: 1 });
    const reply = await gameApi.activityApi.requestActivityOption(this._view._actId, request);
    // The view may have been closed while the answer was on its way.
    if (!this.valid) return false;
    if (!reply?.packList) {
      this.close();
      return false;
    }
    const { max } = this._config;
    this.#packets = new Packets(reply.packList as Record<number, Packet>, max, isSpecial);
    // Packet numbers start at 1, so 0 can stand for no special packet.
    this._specialRpId = this.#packets.left(true).at(-1) ?? 0;
    this._canHasSpecialRp = this._specialRpId > 0;
    // Packets opened earlier in the round count as caught, so whoever comes back goes on from
    // there. With a max of 20 and 15 unopened, the count starts at 5.
    this._currCatchCount = this.#packets.gone;
    this.#showCount();
    return true;
  }

  #showCount(): void {
    this.catchCount.text = `本轮红包：${this._currCatchCount}/${this._config.max}`;
  }

  // Falling

  rprGaming(): void {
    this.readyNode.active = false;
    this.gameNode.active = true;
    this.dropRedPacket();
    // The interval is in milliseconds and the timer takes seconds: 700 to 1400 gives a pause of
    // 0.7 to 1.4. Each group thus schedules the next until the game ends.
    this.scheduleOnce(() => this.#turnTo(GET_RED_PACKET), between(...this._config.interval) / 1000);
  }

  /** One group. */
  dropRedPacket(): void {
    const size = between(...this._config.num);
    const special = this.#placeOfSpecial(size);
    for (let i = 0; i < size; i++) {
      // Nodes that were caught or have fallen are used again before new ones are made.
      const node = this.#pool.get() ?? instantiate(this.rpItem);
      const packet = node.getComponent(ActivityRedPakcetRainGameItem)!;
      packet.init(this);
      packet.setRpState(i === special);
      this.rpDropContent.addChild(node);
      this.dropOneGroupRedPacket(packet);
    }
  }

  /** None for most groups. */
  #placeOfSpecial(size: number): number {
    // -1 matches no index in the group, so all its packets are normal.
    if (!this._canHasSpecialRp) return -1;
    if (below(100) >= this._createSpecialRpRandom) {
      this._createSpecialRpRandom += RISE;
      return -1;
    }
    this._canHasSpecialRp = false;
    return between(0, size);
  }

  dropOneGroupRedPacket(packet: ActivityRedPakcetRainGameItem): void {
    if (this._gameStatus === END) return;
    // Each place comes once before one comes again.
    if (this._randomStartPos.length === 0) this._randomStartPos = [...this.rpStartPos];
    const [start] = this._randomStartPos.splice(below(this._randomStartPos.length), 1);
    const { x, y } = start!.position;
    const { node } = packet;
    // A pooled node still lies where its last fall ended, and the tween moves it relative to its
    // position.
    node.setPosition(x, y);
    tween(node)
      .delay(pick(dropInterval)!)
      .by(FALL / pick(dropSpeed)!, { position: { y: -FALL } }, 'sineInOut')
      .call(() => this.#hasFallen(packet))
      .start();
  }

  #hasFallen(packet: ActivityRedPakcetRainGameItem): void {
    // A special packet that nobody caught is reported to the server by its number; the count of
    // caught packets doesn't change.
    if (packet.special) {
      const request = JSON.stringify({ opt: 3, id: this._specialRpId });
      void gameApi.activityApi.requestActivityOption(this._view._actId, request);
    }
    this.#pool.put(packet.node);
  }

  // Catching

  catchRedPacket(packet: ActivityRedPakcetRainGameItem): void {
    if (this._gameStatus === END) return;
    // Otherwise the tween would run on to #hasFallen, which would return the node a second time
    // and report a caught special packet as missed.
    stopTweens(packet.node);
    this.#pool.put(packet.node);
    const opened = this.getOneRedPacketResult(packet.special);
    if (!opened) {
      viewManage.showTips('红包是空的');
      // An empty packet ends the game only when no special one can still be caught.
      if (!this.#awaitsSpecial) this.#turnTo(END);
      return;
    }
    const { id, packet: inside } = opened;
    this._currCatchCount++;
    this.#showCount();
    this._view.getRedPacketList.push(id);
    viewManage.shortLoad(DRD.viewObject.activityRedPacketRainRewardView, view => {
      // With the last packet, the end waits until the player has closed its window, so the closing
      // message doesn't cover what was inside.
      view.setEventCallback(event => {
        const isFull = this._currCatchCount >= this._config.max;
        if (event === ViewEvent.close && this.valid && isFull) this.#turnTo(END);
      });
      view.show();
      const item = { itemId: inside.tId, amount: inside.num };
      view.init(id, item, kindOf(inside)?.name ?? '', isSpecial(inside));
    });
  }

  /** The special packet is still to come, or on its way down. */
  get #awaitsSpecial(): boolean {
    const isOnItsWay = (node: Node) => node.getComponent(ActivityRedPakcetRainGameItem)?.special;
    return this._canHasSpecialRp || this.rpDropContent.children.some(isOnItsWay);
  }

  getOneRedPacketResult(special: boolean) {
    return this.#packets?.open(special, below);
  }

  // The end

  rprGameEnd(): void {
    for (const node of this.rpDropContent.children) stopTweens(node);
    // Stops both the countdown and the group that is already scheduled.
    this.unscheduleAll();
    const tipsId = this._endTime <= getSecond() ? TIME_UP : USED_UP;
    // Confirming does nothing of its own; the view closes once the message is gone, however that
    // happens.
    confirmByTips(tipsId, () => {}, { closed: () => this.uploadSpecialRedPacket() });
  }

  /** The page then hands in what was caught. */
  uploadSpecialRedPacket(): void {
    if (this.valid) this.close();
  }
}
