/*
 * Runs a page on which coins are spent for draws from a board of prizes. What it shows comes from
 * the activity's record and from table rows chosen by the page's group; changes to the bag redraw
 * only the costs and hints. A draw checks coins, record and choice in turn, asks the server, then
 * redraws the page, lights the prizes and opens the reward window a moment later. A player short
 * of coins is led to where they are sold.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { type Drawn, drawIn } from '#features/activities/draws';
import { hasFreeGift } from '#features/activities/gifts';
import { ActivityEverydayView } from '#features/activities/screen/activity-everyday-view';
import { DrawButton } from '#features/prize-draws/draw-button';
import { showMilestones } from '#features/prize-draws/milestones';
import { PrizeBoard } from '#features/prize-draws/prize-board';
import { DrawOption } from '#features/prize-draws/rows';
import { lacksChoice } from '#features/prize-draws/rules';
import { activityRecord } from '#state/activities';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { openHelpWindow } from '#state/utils';
import { TimedPage } from '#ui/activities/timed-page';
import { Track } from '#ui/kit/track';
import { viewManage } from '#ui/views/view-manage';
import { onShowRewardView } from './showcase';

const { ItemExquisiteConin: COIN } = ItemIdStatic;
const { EXQUISITE_TREASURE, GREATVALUE_PACKAGE } = ACTIVITY_MODE_TYPE;

/** By `showType`. */
const GREATEST = 3;
/** Seconds for which the prizes that came are lit. */
const LIGHT = 0.2;
/** Whoever has so many coins draws as often with the button for ten. */
const HUNDRED = 100;

/** Treasures on a board, of which the greatest comes in time. */
export class ActivityExquisiteTreasure extends TimedPage {
  board = ref(PrizeBoard);
  track = ref(Track);
  one = ref(DrawButton);
  ten = ref(DrawButton);
  hundredHint = ref(Node);
  /** On the greatest treasure: when it comes at the latest. */
  sure = ref(Node);
  sureTxt = ref(Label);
  bagRed = ref(Node);

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    // Put off through the scheduler instead of being done within the event. Coins affect only the
    // buttons and hints, so the board is left alone.
    overallEventTarget.on('BagItemChange', () => this.scheduleOnce(this.refreshCostTxt), this);
  }

  /**
   * Undefined while there is no record; refresh and the draw both stop then.
   */
  get #record() {
    return activityRecord(EXQUISITE_TREASURE, this._actId);
  }

  get #prizes() {
    return sysData.sysLinglongTreasure.getLinglongTreasureRefByGroup(this.group) ?? [];
  }

  override refresh(): void {
    const record = this.#record;
    if (!record) return;
    const prizes = this.#prizes;
    // Must come before the marker is placed, which looks up the prize's node on the board and
    // counts on finding it.
    this.board.show(this._actId, prizes, record);
    const greatest = prizes.find(({ showType }) => showType === GREATEST);
    this.sure.active = !!greatest;
    if (greatest) {
      // The one marker is moved onto the greatest prize; without such a prize it is hidden.
      this.board.prizes.get(greatest.id)!.node.addChild(this.sure);
      // Draws still to go: with `times` 50 in the row and 12 in the record, it says 38.
      this.sureTxt.text = `${(greatest.times ?? 0) - record.times}抽后必出`;
    }
    const milestones = sysData.sysLinglongTreasure.getLinglongTreasureRewardByGroup(this.group) ?? [];
    showMilestones(this.track, this._actId, milestones, record);
    this.refreshCostTxt();
  }

  /**
   * An arrow function in a field, because the scheduler gets it without the page.
   */
  refreshCostTxt = (): void => {
    this.one.show(COIN, 1);
    this.ten.show(COIN, 10);
    // The same bound as in the draw itself, so the hint appears just when the button for ten would
    // draw a hundred.
    this.hundredHint.active = playerData.bag.getAmount(COIN) >= HUNDRED;
    // Shop or record may be missing; the mark is then worked out from empty values.
    this.bagRed.active = hasFreeGift(this.#shop?.gift ?? [], this.#record?.giftpack ?? {});
  };

  get #shop() {
    return sysData.sysLinglongTreasure.getLinglongTreasureShopByGroup(this.group);
  }

  /**
   * The button hands its number over as text.
   */
  onclickDraw(_event: unknown, times: string): Promise<void> {
    return this.onHandleLottery(Number(times));
  }

  onHandleLottery = oneAtATime(async (times: number) => {
    const coins = playerData.bag.getAmount(COIN);
    const record = this.#record;
    // Measured against the button's own number, before ten may turn into a hundred. With 7 coins
    // the button for ten leads to the packs, while the one for a single draw still works.
    if (coins < times) {
      this.onLuckBagBtnClickCB();
      return;
    }
    if (!record) return;
    // Asked before anything is sent, so a missing choice brings a tip and no request.
    if (lacksChoice(this.#prizes, record)) {
      viewManage.showTips('请先选择奖励');
      return;
    }
    // With 100 coins or more the button for ten asks for 100, with 99 for 10. The button for one
    // is never raised.
    const num = times === 10 && coins >= HUNDRED ? HUNDRED : times;
    const drawn = await drawIn(this._actId, { opt: DrawOption.draw, num });
    if (drawn) this.#reveal(drawn);
  });

  #reveal({ reward, randIds }: Drawn): void {
    // Items from rows that give more than one reward; the reward window is told of them
    // separately.
    const grandItems = new Set(
      this.#prizes.filter(row => row.reward.length > 1).flatMap(row => row.reward.map(([itemId]) => itemId)),
    );
    // The page may have been left meanwhile.
    viewManage.scheduleOnce(() => onShowRewardView(reward, grandItems), LIGHT);
    // From here on the page's own nodes are touched, which needs a page that still exists.
    if (!this.valid) return;
    this.refresh();
    // After the refresh, so that the light falls on the board as redrawn. It lasts as long as the
    // reward window is held back.
    this.board.flash(randIds, LIGHT);
  }

  // Further views

  onclickTips(): void {
    openHelpWindow(HELP_VIEW_ID.exquisite_treasure);
  }

  onclickOdds(): void {
    // Without a shop row for the group there is no help id, and the tap does nothing.
    if (this.#shop) openHelpWindow(this.#shop.helpId);
  }

  /** Packs with coins lie behind another tab, if there is one; the lucky bags have some, too. */
  onLuckBagBtnClickCB(): void {
    // Climbs from parent to parent until a node has the tabbed view; it ends up empty if the page
    // isn't inside one.
    let around = this.node.parent;
    while (around && !around.getComponent(ActivityEverydayView)) around = around.parent;
    const panel = around?.getComponent(ActivityEverydayView);
    // The lucky bags open in two cases: there is no tabbed view around, or it reports that it
    // couldn't switch to the packs.
    if (!panel?.onclickModelType(GREATVALUE_PACKAGE)) this.onclickLuckyBags();
  }

  onclickLuckyBags(): void {
    viewManage.open('view/activity/activity_exquisite_treasure/activity_exquisite_lucky_bag', view =>
      view.init(this._actId),
    );
  }
}
