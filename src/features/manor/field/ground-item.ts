/*
 * Draws one plot and keeps it in step with its cell. flush() settles the lock, flushState()
 * derives a state from lock and cell, and setState() switches the nodes and starts what belongs to
 * that state: growth bar, produce, or thief with timer. Reaping is entered through
 * openReapingTimer() and holds off flush() until the ReapingItem calls back. Taps on an open plot
 * are passed to the field's owner.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ManorCell } from '#messages/records/manor';
import { formatMinute } from '#startup/c-util';
import { DRD } from '#state/drd';
import { PlayerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, loadUIRoleModel, setSprite, showRedPoint } from '#state/utils';
import { countDown, stopClock } from '#ui/kit/count-down';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import { GroundState, getState, growthTimeIn, hasManorCard, openPlots } from '../manor';
import type { ManorField } from '../screen/manor-field';
import { GrowingItem } from './growing-item';
import { ReapingItem } from './reaping-item';

/** Seconds in which plants shoot up. */
const RISING = 0.45;
/** With which thieves dig. */
const SHOVEL = 'md_tiechan';
/** A family of careers. */
const MAGES = 2;

/** A plot of a manor, the player's own or another's. */
export class GroundItem extends Component {
  bed = ref(Sprite);
  /** By the column in which it lies: all of them lean to the horizon. */
  beds = refs(SpriteFrame);
  /** By the kind of crop. */
  young = refs(SpriteFrame);
  lockNode = ref(Node);
  lockTxt = ref(Label);
  /** The crop. */
  dishNode = ref(Sprite);
  readyNode = ref(Node);
  sign = ref(Node);
  growingItem = ref(GrowingItem);
  reapingItem = ref(ReapingItem);
  matureItem = ref(Node);
  produce = ref(Sprite);
  num = ref(Label);
  second = ref(Node);
  produce1 = ref(Sprite);
  num1 = ref(Label);
  /** What guests can take something from. */
  steal = ref(Node);
  stealingPlate = ref(Node);
  stealingTimer = ref(Label);
  thiefMedel = ref(Node);
  cellId = 1;
  field!: ManorField;
  /**
   * The state last drawn, which can lag behind the cell. The step from growing to mature is
   * recognised by it.
   */
  #currentState: GroundState = GroundState.none;
  /**
   * The uid of the thief whose figure was loaded last.
   */
  #thief = 0;

  init(field: ManorField, cellId: number): void {
    this.field = field;
    this.cellId = cellId;
    // Plots count from 1 and the frames repeat: with three of them, plots 1, 4 and 7 share the
    // first.
    this.bed.frame = this.beds[(cellId - 1) % this.beds.length]!;
  }

  getManorCell(): ManorCell | undefined {
    return this.field.getManorCell(this.cellId);
  }

  get state(): GroundState {
    return this.#currentState;
  }

  /** What was sown while a card opened the plot can still be reaped. */
  get isLocked(): boolean {
    const { s_manorData, isVisitor } = this.field.owner;
    // Both must hold. With five plots open, plot 6 is locked while it is empty but not while a
    // crop still stands on it.
    return (
      this.cellId > openPlots(s_manorData, isVisitor) && getState(this.getManorCell()) === GroundState.ready
    );
  }

  /** Lock and state; a harvest that is being shown goes on. */
  flush(): void {
    if (this.#currentState === GroundState.reaping) return;
    const { isLocked } = this;
    this.lockNode.active = isLocked;
    this.bed.node.active = !isLocked;
    this.lockTxt.text = `${this.#openLevel}级开启`;
    this.flushState();
  }

  /** With the card, each plot opens at the level of the one before. */
  get #openLevel(): number {
    const plots = sysData.sysHome.homeFincaRefs;
    // A card holder sees the level of plot 4 on plot 5, and plot 1 keeps its own. In another's
    // manor the card is not asked for.
    const plot = hasManorCard() && !this.field.owner.isVisitor ? Math.max(1, this.cellId - 1) : this.cellId;
    return plots[plot - 1]?.openLv ?? 1;
  }

  flushState(): void {
    // A locked plot gets `none` instead of `ready`, so the sign for sowing stays hidden.
    this.setState(this.isLocked ? GroundState.none : getState(this.getManorCell()));
  }

  /** The crop is ripe. */
  flushManor = (): void => {
    // GrowingItem calls this two seconds after its count has ended. By then the plot may have been
    // drawn in another state, which must not be disturbed.
    if (this.#currentState === GroundState.growing) this.flushState();
  };

  /**
   * Applies a state to all nodes of the plot. The former state is read before it is overwritten,
   * because only growing followed by mature plays the ripening. The numeric order of GroundState
   * matters too: the dish shows for values above `ready`.
   */
  setState(state: GroundState): void {
    const before = this.#currentState;
    const cell = this.getManorCell();
    const { isVisitor, s_manorData } = this.field.owner;
    const row = sysData.sysHome.cropOf(cell?.type);
    const { ready, growing, mature, stealing, reaping } = GroundState;
    this.#currentState = state;
    this.readyNode.active = state === ready && !isVisitor;
    this.growingItem.node.active = state === growing;
    this.reapingItem.node.active = state === reaping;
    this.matureItem.active = state === mature && !isVisitor;
    // With a stealMax of 3 the mark goes at the third theft. Without a crop row the test is 0 < 0,
    // so it stays hidden.
    this.steal.active = state === mature && isVisitor && (cell?.reapcount ?? 0) < (row?.stealMax ?? 0);
    this.stealingPlate.active = state === stealing;
    this.thiefMedel.active = state === stealing;
    // A harvest shows what has stood there.
    if (state !== reaping) this.dishNode.node.active = row !== undefined && state > ready;
    // Crop ids count from 1, and a crop without a young picture of its own borrows the first.
    // While reaping neither branch runs, so the picture of the ripe crop remains.
    if (row && state === growing) this.dishNode.frame = this.young[row.id - 1] ?? this.young[0]!;
    else if (row && state !== reaping) void setSprite(this.dishNode, row.picture);
    if (state === ready && !isVisitor) {
      showRedPoint(this.sign, sysData.sysHome.checkManorCellRedPoint(this.cellId, s_manorData));
    }
    if (state === growing && cell) this.#showGrowth(cell);
    if (state === mature && cell) this.#showProduce(cell);
    if (state === mature && before === growing) this.playMatureAnimation();
    // A plot that leaves the stealing state must stop the clock, or its end would still refresh
    // the manor.
    if (state === stealing && cell) this.#showThief(cell);
    else stopClock(this.stealingTimer);
  }

  #showGrowth({ type = 0, time = 0 }: ManorCell): void {
    const { s_manorData, isVisitor } = this.field.owner;
    const most = growthTimeIn(s_manorData, type, isVisitor);
    // If 700 seconds are left where the usual growth is 600, the total becomes 700. Otherwise
    // GrowingItem would get a negative age and a bar beyond its full length.
    this.growingItem.init(time, Math.max(most, time - getSecond()), this.flushManor);
  }

  #showProduce({ type, num = 0, newOut = {} }: ManorCell): void {
    const { output, output2 } = sysData.sysHome.cropOf(type)!;
    const [other = 0] = output2[0] ?? [];
    const amount = newOut[other] ?? 0;
    this.num.text = `+${num}`;
    this.num1.text = `+${amount}`;
    // Without a second output the amount is 0; its place is hidden and its icon left as it was.
    this.second.active = amount > 0;
    setItemIcon(this.produce, output[0]);
    if (other) setItemIcon(this.produce1, other);
  }

  // Thieves

  #showThief(cell: ManorCell): void {
    // When the thief's time is up the plot doesn't work out the outcome but has the owner refresh
    // the manor.
    const { reapendtime = 0, reapuid = 0 } = cell;
    countDown(
      this.stealingTimer,
      () => reapendtime - getSecond(),
      left => `偷菜中 ${formatMinute(left)}`,
      () => void this.field.owner.flushManorView(),
    );
    // Each flush during a theft comes through here, so the figure is loaded only when the uid
    // differs from the last one.
    if (this.#thief === reapuid) return;
    this.#thief = reapuid;
    void this.getThiefRoleMedel(cell);
  }

  async getThiefRoleMedel({ roleType = 1, skins }: ManorCell): Promise<void> {
    const look = PlayerData.getOtherPlayerModel(roleType, skins);
    // Thieves need their hands for the shovel. Only the staffs of mages aren't in the way.
    const weapon = sysData.sysHero.getRoleCareerById(roleType) === MAGES ? look.weapon : '';
    const path = DRD.model.role + look.model;
    const node = await loadUIRoleModel(path, weapon, null, this.thiefMedel, 0, SHOVEL);
    // Loading may bring no node, or one without a ModelView; then nothing is played.
    node?.getComponent(ModelView)?.clips.play('toucai');
  }

  // What happens there

  playSowingAnimation(done: () => void = () => {}): void {
    // The state comes first, so that the new crop is on the dish before it rises.
    this.flushState();
    this.#rise(0.4, done);
  }

  playManureAnimation(done: () => void = () => {}): void {
    // If the manure has made the crop ripe, this already starts the ripening animation; the rise
    // below stops that one and begins at 0.7.
    this.flushState();
    this.#rise(0.7, done);
  }

  playMatureAnimation(): void {
    this.#rise(0.8, () => {});
  }

  /** The plants shoot up, from a share of their height. */
  #rise(from: number, done: () => void): void {
    const { node } = this.dishNode;
    // Two rises at once would both set the scale of the same node.
    stopTweens(node);
    // A quarter of a sine wave, fast first and slow at the end: from 0.4, a third of the time
    // already gives 0.4 + 0.6 * 0.5 = 0.7.
    tween(node)
      .during(RISING, share => node.setScale(1, from + (1 - from) * Math.sin((share * Math.PI) / 2)))
      .call(done)
      .start();
  }

  /** The harvest is stored already; this shows how it is brought in. */
  openReapingTimer(done: () => void): void {
    // From here on flush() returns early, so the crop stays in sight although its cell may be
    // empty.
    this.setState(GroundState.reaping);
    this.reapingItem.init(() => {
      // Reaping has to be left first, or flush() would return at once and the plot would stay
      // stuck in the harvest.
      this.#currentState = GroundState.none;
      this.flush();
      done();
    });
  }

  // Touch

  onclick(): Promise<void> | void {
    const { owner } = this.field;
    // A locked plot never reaches the owner's touched(). The player learns the level he needs; a
    // guest gets no answer.
    if (this.isLocked) {
      if (!owner.isVisitor) viewManage.showTips(`庄园达到${this.#openLevel}级开启`);
      return undefined;
    }
    return owner.touched(this);
  }
}
