/*
 * Shows four rings of prizes and the chosen grand prizes, and lets the player pay to open places.
 * `refresh` paints the page from the player's record and keeps a copy of it. A draw changes the
 * record while the copy stays behind, and the difference between the two tells the running light
 * where to stop. `play` starts that light, `playEnd` marks the opened places and then calls
 * `finish`. `refresh` and the price update both return early during play, so the page keeps
 * showing the state from before the draw.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import type { Drawn } from '#features/activities/draws';
import { AnimatedDrawPage } from '#features/prize-draws/animated-draw-page';
import { DrawButton } from '#features/prize-draws/draw-button';
import { gameApi } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { deepCopy, openHelpWindow, showCommonReward } from '#state/utils';
import { PrizePlanet } from '#ui/activities/prize-planet';
import { RunningLight } from '#ui/activities/running-light';
import { Price } from '#ui/kit/price';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { grandPrizesOf, helpOf, poolOf } from './alchemy-lookup';
import { AlchemyOption, type AlchemyRecord, canChoose, MANY, needsChoice } from './rows';

/** Row of the window-tips table. */
const RESET = 70_003;

/** Seconds for which the places that have been opened are lit. */
const REVEAL = 0.5;

/** A place of a pool, or a grand prize. */
export class AlchemyPlace extends PrizePlanet {
  got = ref(Node);
  /** A plus sign, while no prize has been chosen. */
  add = ref(Node);
  /**
   * Takes the place of the usual click while it is set; with null, `onclickPrize` falls back to
   * the inherited behaviour.
   */
  clicked: (() => void) | null = null;

  override onclickPrize(): unknown {
    return this.clicked ? this.clicked() : super.onclickPrize();
  }
}

/** Rings of prizes that are opened one after the other, the last one in the middle. */
export class ActivityAlchemyTable extends AnimatedDrawPage {
  protected readonly skipKey = 'Activity_AlchemyTable_skipAni';
  pool1items = refs(AlchemyPlace);
  pool2items = refs(AlchemyPlace);
  pool3items = refs(AlchemyPlace);
  pool4items = refs(AlchemyPlace);
  maxRewardItems = refs(AlchemyPlace);
  one = ref(DrawButton);
  multi = ref(DrawButton);
  resetBtn = ref(Node);
  /** As the page shows it. What has been won since is the player's already. */
  #shown: AlchemyRecord | undefined;
  /**
   * The remainder lets the step count run past the end of the ring: with 8 places, step 11 lights
   * place 3.
   */
  readonly #light = new RunningLight(this, step => {
    const ring = this.#ring;
    for (const [i, place] of ring.entries()) place.light.active = i === step % ring.length;
  });

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    this.title.text = sysData.sysActivity.activityConfigs.get(actId)!.name;
    overallEventTarget.on('BagItemChange', () => this.scheduleOnce(this.refreshCostTxt), this);
  }

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.ALCHEMY_TABLE, this._actId);
  }

  /**
   * In playing order, so that the index is the same as `round` in the record. The grand prizes are
   * not among them.
   */
  get #pools(): readonly (readonly AlchemyPlace[])[] {
    return [this.pool1items, this.pool2items, this.pool3items, this.pool4items];
  }

  /**
   * Rings before the present round count as opened, later ones are locked, and in the present one
   * `round_ids` decides. With round 1 and `round_ids` [0, 3, 4], ring 0 is wholly dimmed, ring 1
   * has three dimmed places, and rings 2 and 3 are locked.
   */
  override refresh(): void {
    const record = this.#record;
    if (!record || this.isPlaying) return;
    // A copy, because a record updated in place would otherwise change along with `#shown`, and
    // `#opened` would find no difference.
    this.#shown = deepCopy(record);
    for (const [pool, places] of this.#pools.entries()) {
      const { reward = [] } = poolOf(this._actId, record, pool) ?? {};
      for (const [i, place] of places.entries()) {
        place.setReward(reward[i], false);
        place.seat.locked = pool > record.round;
        place.add.active = false;
        this.#setGot(place, pool < record.round || (pool === record.round && record.round_ids.includes(i)));
      }
    }
    this.refreshMaxReward(record);
    this.refreshCostTxt();
  }

  /**
   * Also puts the light out, so a caller that wants the place lit has to switch the light on
   * afterwards.
   */
  #setGot(place: AlchemyPlace, isGot: boolean): void {
    place.got.active = isGot;
    place.seat.node.opacity = isGot ? 150 : 255;
    place.light.active = false;
  }

  /**
   * `won` holds indexes into `chosen`, not positions within a pool, so it is compared with `i`.
   * While nothing is chosen, the places show the plus sign and a click on them opens the choice.
   */
  refreshMaxReward(record: AlchemyRecord): void {
    const { select_rewards: chosen, select_reward_ids: won } = record;
    for (const [i, place] of this.maxRewardItems.entries()) {
      const [pool, position] = chosen[i] ?? [];
      place.setReward(pool === undefined ? undefined : grandPrizesOf(this._actId, record, pool)[position!]);
      place.add.active = chosen.length === 0;
      place.clicked = chosen.length === 0 ? this.onSelectItemCB : null;
      this.#setGot(place, won.includes(i));
    }
    this.resetBtn.active = chosen.length > 0 && canChoose(record);
  }

  /** Of the present pool, with the places in it that are still closed. */
  #offer(record: AlchemyRecord) {
    // The amount is for a single draw. A ring of 8 places with 3 open has 5 left.
    const { cost: [item, amount] = [0, 0], reward = [] } = poolOf(this._actId, record, record.round) ?? {};
    return { item, amount, left: reward.length - record.round_ids.length };
  }

  /**
   * An arrow function, since it is handed over bare to `scheduleOnce` and must keep its `this`.
   * The second button offers no more draws than there are closed places: with 2 left it reads 探索2次
   * and shows twice the price.
   */
  refreshCostTxt = (): void => {
    const record = this.#record;
    if (!record || this.isPlaying) return;
    const { item, amount, left } = this.#offer(record);
    const many = Math.min(MANY, left);
    this.one.show(item, amount);
    this.multi.show(item, many * amount);
    this.multi.getComponent(Price)!.label.text = `探索${many}次`;
  };

  onOneBtnClickCB(): Promise<void> {
    return this.onHandleLottery(1);
  }

  onMultiBtnClickCB(): Promise<void> {
    return this.onHandleLottery(MANY);
  }

  /**
   * The number of draws is cut to the closed places of the present ring, so one request does not
   * ask for more than the ring holds. In the last ring, at 5 coins a draw and with 2 places left,
   * a request for five becomes 2 draws for 10 coins.
   */
  async onHandleLottery(times: number): Promise<void> {
    const record = this.#record;
    if (this.isPlaying || !record) return;
    const { item, amount, left } = this.#offer(record);
    const num = Math.min(times, left);
    if (num * amount > playerData.bag.getAmount(item)) {
      viewManage.showTips('物品不够');
      return;
    }
    // Checked after the price, so a player who cannot pay gets the tip and not the choice of grand
    // prizes.
    if (needsChoice(record)) {
      this.onSelectItemCB();
      return;
    }
    await this.draw({ opt: AlchemyOption.draw, actId: this._actId, num });
  }

  // The light that runs around the ring

  /** Places of the pool on show that the draw has opened. */
  get #opened(): number[] {
    const [before, now] = [this.#shown!, this.#record!];
    const all = this.#pools[before.round]!.map((_, place) => place);
    // Once the round has moved on, `round_ids` belongs to another ring, and the ring on show must
    // have been opened to its end. If 11 of 12 places were open before, the filter below leaves
    // just the twelfth.
    const open = now.round === before.round ? now.round_ids : all;
    return open.filter(place => !before.round_ids.includes(place));
  }

  get #ring() {
    return this.#pools[this.#shown!.round]!;
  }

  /** Once around, and then to the place. */
  protected play(): void {
    // The light aims at the first opened place; the others light up in `playEnd`. For place 3 in a
    // ring of 8 this asks for 12 steps: counted from 0, the last is 11, and 11 % 8 is 3.
    this.#light.run(this.#ring.length + this.#opened[0]! + 1, () => this.playEnd());
  }

  /**
   * The light is set after `#setGot`, which puts it out. Places that the light merely passed are
   * switched off here.
   */
  playEnd(): void {
    const opened = this.#opened;
    for (const [i, place] of this.#ring.entries()) {
      if (opened.includes(i)) this.#setGot(place, true);
      place.light.active = opened.includes(i);
    }
    if (this.skipToggle.checked) this.finish();
    else this.scheduleOnce(this.finish, REVEAL);
  }

  /** Grand prizes come on top of the others. */
  protected override showWon({ reward, maxReward }: Drawn): void {
    showCommonReward(reward);
    showCommonReward(maxReward);
  }

  // Grand prizes, and the rules

  onSelectItemCB = (): void => {
    viewManage.open('view/activity/activity_everyday/activity_choose_rewards', view =>
      view.init(this._parentActId, this._actId, this.group),
    );
  };

  /** The new record draws the page anew. */
  onResetBtnClickCB(): void {
    // An empty list under the same option with which the dialog sends its choice takes the present
    // choice back.
    const request = JSON.stringify({ opt: AlchemyOption.choose, actId: this._actId, maxRewards: [] });
    confirmByTips(RESET, () => void gameApi.activityApi.requestActivityOption(this._actId, request));
  }

  onTipsBtnClickCB(): void {
    const help = this.#record && helpOf(this._actId, this.#record);
    if (help) openHelpWindow(help);
  }
}
