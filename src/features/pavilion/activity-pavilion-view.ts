/*
 * Offers rewards for watching videos on two pages, the goods of the day and a sign-in calendar.
 * `changeView` redraws the page in front from `playerData.pavilionData`, where both kinds of leaf
 * also look up their state. A claim runs from the video to a request to the server, and only a
 * reply changes that shared data. A claimed leaf of goods then redraws itself, while a sign-in
 * emits an event that brings `changeView` back, since it changes the calendar and the button
 * together.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ClickEvent } from '#engine/ui/pressable';
import { GameRoute } from '#messages/game-route';
import { getSecondsUntilEndOfDay } from '#startup/c-util';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import {
  getServerOpenDay,
  getTimeTxt,
  openHelpWindow,
  setNodeGray,
  showCommonReward,
  showRedPoint,
} from '#state/utils';
import { RewardLeaf } from '#ui/activities/reward-leaf';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { watchVideo } from '#ui/widgets/video';
import type { CheckinRow, DailyPropsRow } from './rows';

/** Places of the advertisements. */
const GOODS_VIDEO = 1704;
const SIGN_IN_VIDEO = 1703;

/**
 * The toggles hand these numbers over as text, and `onClickToggle` turns them back.
 */
const DAY_PAGE = 0;
const SIGN_PAGE = 1;
const SIGNED = 1;

/** Something that can be had today for a video. */
export class ActivityPavilionDayItem extends RewardLeaf {
  red = ref(Node);
  #row!: DailyPropsRow;

  setData(row: DailyPropsRow): void {
    this.#row = row;
    const { pavilionData } = playerData;
    const isClaimed = pavilionData.getDayGiftState(row.id) > 0;
    // Only the first entry is shown and named, even if the goods hold more.
    const goods = row.commodity.slice(0, 1);
    const name = sysData.sysItem.getItemCfg(goods[0]?.[0] ?? 0)?.name ?? '';
    this.draw(name, goods, isClaimed ? TaskState.claimed : TaskState.claimable);
    // Of several equal leaves none stands out.
    if (!isClaimed) this.leaf.state = 'next';
    // The dot needs both: goods not yet claimed, and a page not looked at since the record came.
    this.red.active = !isClaimed && pavilionData.pavilionDayRed;
  }

  onClickBtn(): void {
    // Checked before the video, so that nobody watches one for goods already claimed.
    if (playerData.pavilionData.getDayGiftState(this.#row.id) === 0)
      watchVideo(GOODS_VIDEO, () => this.#claim());
  }

  async #claim(): Promise<void> {
    // Kept from before the wait, because the leaf may be given another row meanwhile. The goods
    // asked for are the ones marked as claimed, and the redraw at the end uses whatever row the
    // leaf has by then.
    const row = this.#row;
    const reply = await gameApi.askOnce(GameRoute.connector_shopHandler_viewDailyGet, { id: row.id });
    if (!reply) return;
    void playerData.bag.resultData(reply.rewards);
    // Has to come before `setData`, which reads this state to draw the leaf as claimed.
    playerData.pavilionData.setDayGiftState(row.id);
    showCommonReward(reply.rewards ?? []);
    if (this.valid) this.setData(this.#row);
  }
}

/** A day of the round. */
export class ActivityPavilionSignItem extends RewardLeaf {
  node_dollar = ref(Node);

  setData({ days, gift }: CheckinRow): void {
    const { pavilionData } = playerData;
    const signed = pavilionData.getSignDay();
    // With 3 days signed and none today, day 3 is claimed, day 4 claimable and day 5 still to
    // come. After today's sign-in day 4 is claimed, and day 5 waits because today is used up.
    const isNext = days === signed + 1 && pavilionData.getCurDaySignState() !== SIGNED;
    const state = signed >= days ? TaskState.claimed : isNext ? TaskState.claimable : TaskState.running;
    this.draw(`第${days}天`, gift.slice(0, 1), state);
    this.node_dollar.active = gift[0]?.[0] === ItemIdStatic.ItemIdGoldEx;
  }
}

/** Rewards for watching videos: goods of the day, and a calendar with a gift for each sign-in. */
export class ActivityPavilionView extends HalfFullScreenView {
  node_day = ref(Node);
  scr_day = ref(RowList);
  btn_card = ref(Node);
  node_sign = ref(Node);
  scr_sign = ref(RowList);
  lastDay = ref(ActivityPavilionSignItem);
  btn_sign = ref(Node);
  label_time = ref(Label);
  #page = SIGN_PAGE;

  override onLoad(): void {
    overallEventTarget.on('UpdateActivityRecharge', this.#showCard, this);
    for (const event of ['PavilionSignChange', 'updateDayAlarmClock'] as const)
      overallEventTarget.on(event, this.changeView, this);
    // Keeps the countdown on the page of goods moving.
    this.schedule(this.#showTime, 1);
  }

  override onEnable(): void {
    this.changeView();
  }

  onClickToggle(_event: ClickEvent, page: string): void {
    this.#page = Number(page);
    this.changeView();
  }

  /**
   * Serves as listener, as answer to the toggles and on each enabling, so it sets everything that
   * differs between the pages.
   */
  changeView = (): void => {
    const { pavilionData } = playerData;
    const { sysPavilion } = sysData;
    const isDayPage = this.#page === DAY_PAGE;
    this.node_day.active = isDayPage;
    this.node_sign.active = !isDayPage;
    this.#showCard();
    // Runs before `pavilionSignRed` is cleared below, so the button keeps its dot for this look
    // and loses it at the next redraw.
    this.setSignRed();
    this.#showTime();
    // The rows still show the dot that goes with this look at them.
    if (isDayPage) {
      const goods = sysPavilion.getDayData(getServerOpenDay()) ?? [];
      this.scr_day.showRows(goods, ActivityPavilionDayItem, (item, row) => item.setData(row));
      pavilionData.pavilionDayRed = false;
    } else {
      const days = sysPavilion.getSignData(pavilionData.getSignRound()) ?? [];
      // The last day has a leaf of its own outside the list. In a round of 7 days the list gets
      // six and `lastDay` the seventh; with no days at all that leaf is hidden.
      this.scr_sign.showRows(days.slice(0, -1), ActivityPavilionSignItem, (item, row) => item.setData(row));
      const last = days.at(-1);
      this.lastDay.node.active = !!last;
      if (last) this.lastDay.setData(last);
      pavilionData.pavilionSignRed = false;
    }
  };

  #showTime = (): void => {
    this.label_time.text =
      this.#page === DAY_PAGE
        ? `下次商品刷新：${getTimeTxt(getSecondsUntilEndOfDay())}`
        : `本轮已签到：${playerData.pavilionData.getSignDay()}天`;
  };

  /** The card saves players the videos. */
  #showCard = (): void => {
    // The button stays hidden while nothing is known of the card, and also once its `effect` is 1.
    const card = playerData.activityRechargeData.getCardInfo(PRIVILEGE_CARD_ID.MONTH_CARD);
    this.btn_card.active =
      this.#page === DAY_PAGE && !playerData.isReview && card !== undefined && card.effect !== 1;
  };

  setSignRed(): void {
    this.btn_sign.active = this.#page === SIGN_PAGE;
    // After today's sign-in the button stays in sight but grey, and `onClickSign` ignores it.
    setNodeGray(this.btn_sign, playerData.pavilionData.getCurDaySignState() === SIGNED);
    showRedPoint(this.btn_sign, playerData.pavilionData.getSignRed(), 0.7);
  }

  onClickCard(): void {
    sysData.sysFuncOpen.goHome(Functions.MONTH_CARD);
  }

  onClickSign(): void {
    if (playerData.pavilionData.getCurDaySignState() === SIGNED) return;
    watchVideo(SIGN_IN_VIDEO, () => this.#sign(), 0, true);
  }

  async #sign(): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_shopHandler_viewSign, {});
    if (!reply) return;
    const { pavilionData, bag } = playerData;
    void bag.resultData(reply.rewards);
    // Both changes belong together and must precede the event, as `changeView` reads them. If only
    // the count rose from 3 to 4, day 5 would show as claimable on the same day.
    pavilionData.setCurDaySignState(SIGNED);
    pavilionData.setSignDay();
    showCommonReward(reply.rewards ?? []);
    overallEventTarget.emit('PavilionSignChange');
  }

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.activity_pavilion);
  }

  override hide(): void {
    super.hide();
    // Tells the listeners to put the dot out on closing, whichever page was in front.
    overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.PAVILION, red: false });
  }
}
