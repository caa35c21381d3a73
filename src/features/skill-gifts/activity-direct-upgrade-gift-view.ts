/*
 * Shows an activity in which the player picks a skill and then buys one gift per day for it.
 * Everything drawn comes from the activity's record: the chosen item leads to its gift rows, and
 * the bought ids and the day decide the state of each. Choosing only sends a request, and the view
 * draws itself anew when the change of the record is announced. Without a record, init draws an
 * empty page and fetches one.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import type { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { SkillGiftRow } from '#features/shop/rows';
import { settings } from '#settings';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { payMgr } from '#startup/payment/pay-mgr';
import { activityRecord, secondsLeftIn } from '#state/activities';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { rechargeType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getActivityOpenDay1, getSecond, getTimeTxt } from '#state/utils';
import { askToClose } from '#ui/activities/activity-page';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { moneyText } from '#ui/common/shop/shop-rules';
import { countToZero } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import type { ActivityDirectUGSelectSkillView } from './activity-direct-ug-select-skill-view';
import { ActivityDirectUpgradeGiftItem } from './activity-direct-upgrade-gift-item';
import { SkillCard } from './skill-choices';

/** Seconds for which a view that opened by itself stays, so that no tap meant for the home screen closes it. */
const STAYS = 2;

/** The player chooses a skill, and each day brings a gift that raises it. */
export class ActivityDirectUpgradeGiftView extends ActivityViewObject {
  countDown = ref(Label);
  noSelectState = ref(Node);
  selectState = ref(Node);
  choices = ref(RowList);
  skillPItem = ref(PropItem);
  skillName = ref(Label);
  skillDesc = ref(Label);
  previewBtn = ref(Node);
  sweepBtn = ref(Node);
  daySkillItems = ref(RowList);
  gift = ref(Node);
  buyTips = ref(Label);
  skillGiftRewardContent = ref(Node);
  buyBtn = ref(Node);
  price = ref(Label);
  soldOut = ref(Node);
  override readonly endsItself = true;
  #index = 0;
  #canClose = true;
  #choice: ActivityDirectUGSelectSkillView | null = null;

  override init(actId: number, button?: Component, opensItself = false): void {
    super.init(actId, button, opensItself);
    this.previewBtn.active = settings.hasFilms;
    // Closed by a tap at once if the player opened it, otherwise only after STAYS seconds or when
    // the record can't be fetched.
    this.#canClose = !opensItself;
    if (opensItself)
      this.scheduleOnce(() => {
        this.#canClose = true;
      }, STAYS);
    overallEventTarget.on('ActivityRecordChange', this.#recordChanged, this);
    // The next gift can be bought.
    overallEventTarget.on('updateDayAlarmClock', () => this.#recordChanged(actId), this);
    // Then comes the box, even if the next run of the activity has begun by then.
    const end = getSecond() + secondsLeftIn(actId);
    // The end is a fixed point in time: if it lies at second 1500, the label shows 300 seconds
    // left at second 1200.
    countToZero(
      this.countDown,
      () => end - getSecond(),
      left => `倒计时：${getTimeTxt(left)}`,
      () => askToClose(this),
    );
    this.#recordChanged(actId);
    // Without a record neither the choice nor the gifts are active until the answer arrives.
    if (!this.#record) void this.#fetchRecord();
  }

  override onDestroy(): void {
    // The window for choosing calls back into this view, so it must not outlive it.
    this.#choice?.close();
  }

  async #fetchRecord(): Promise<void> {
    if (await gameApi.activityApi.requestActivityData(this._activityId)) return;
    CCError('请求技能直升礼包活动数据异常');
    // There is nothing to look at after a failure, so the player needn't wait until he can leave.
    this.#canClose = true;
  }

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.SKILL_GIFT, this._activityId);
  }

  /** By the items of their skills. */
  get #gifts(): ReadonlyMap<number, readonly SkillGiftRow[]> {
    // The first number of the activity's client data names the group of gifts. Without a config it
    // is 0, and a group that is not in the table gives an empty map, so no rows are drawn.
    const [group = 0] = sysData.sysActivity.activityConfigs.get(this._activityId)?.clientData ?? [];
    return sysData.sysShop.skillGiftModelMap.get(group) ?? new Map();
  }

  get #rows(): readonly SkillGiftRow[] {
    // No gifts belong to item 0, so the list is empty until a skill is chosen.
    return this.#gifts.get(this.#record?.choise ?? 0) ?? [];
  }

  get #skill(): SkillRow | undefined {
    const [skillId = 0] = sysData.sysSkill.getSkillItem(this.#record?.choise ?? 0) ?? [];
    return sysData.sysSkill.findById(skillId);
  }

  #isBought = ({ id }: SkillGiftRow): boolean => !!this.#record?.buyDays?.includes(id);

  /**
   * On the second day of the activity, days 1 and 2 are open and day 3 is still locked.
   */
  #isLocked = ({ day }: SkillGiftRow): boolean => day > getActivityOpenDay1(this._activityId);

  /**
   * Draws everything anew and moves to the first gift that is open and not yet bought. On day 3
   * with only the first gift bought, that is index 1. If none is left, findIndex gives -1, and the
   * first gift is shown instead.
   */
  #recordChanged = (actId: number): void => {
    if (actId !== this._activityId) return;
    this.#refreshSkillGiftInfo();
    const next = this.#rows.findIndex(row => !this.#isLocked(row) && !this.#isBought(row));
    this.selectSkillDayItem(Math.max(0, next));
  };

  #refreshSkillGiftInfo(): void {
    const record = this.#record;
    const { choise = 0, buyDays = [] } = record ?? {};
    // Before the answer nobody knows whether there is still something to be chosen.
    this.noSelectState.active = !!record && !choise;
    this.selectState.active = !!choise;
    if (!choise) {
      // A tap on a card doesn't choose yet: it opens the window with that skill marked.
      this.choices.showRows(this.#choices, SkillCard, (card, item) =>
        card.init(item, () => this.#choose(item)),
      );
      return;
    }
    this.skillPItem.setData({ itemId: choise, amount: 1 });
    this.skillName.text = this.#skill?.name ?? '';
    // Families count from 1, the descriptions from 0: family 2 reads desc[1].
    const family = sysData.sysHero.getRoleCareerById(playerData.getRoleId());
    this.skillDesc.text = this.#rows[0]?.desc[family - 1] ?? '';
    // The skill can be changed only as long as no gift has been bought.
    this.sweepBtn.active = buyDays.length === 0;
  }

  /** Also gifts of later days can be looked at. */
  selectSkillDayItem(index: number): void {
    this.#index = index;
    const row = this.#rows[index];
    this.gift.active = !!row;
    // Must come before the rows are drawn: showing a gift marks it as seen, and its row then loses
    // the red dot in the same pass.
    if (row) this.#showGift(row);
    this.daySkillItems.showRows(this.#rows, ActivityDirectUpgradeGiftItem, (item, each, i) => {
      const isRed = playerData.shop.checkActivityDirectUpgradeGiftDayGiftRed(this._activityId, each);
      const state = { isBought: this.#isBought(each), isLocked: this.#isLocked(each), isRed };
      item.init(each, { ...state, isSelected: i === index }, () => this.selectSkillDayItem(i));
    });
  }

  #showGift(row: SkillGiftRow): void {
    playerData.shop.saveActivityDirectUpgradeGiftDayGiftRedData(this._activityId, row.id);
    // Follows the saving, so that the dots are worked out with this gift already seen.
    tellRed(RedPointType.activity);
    this.buyTips.text = `第${row.day}天可购买`;
    PropItem.showItems(this.skillGiftRewardContent, row.rewards);
    this.price.text = moneyText(sysData.sysShop.findById(row.rechargeId)?.price);
    // A locked gift keeps its button too; onclickBuyGift then answers with the day on which it
    // opens.
    this.buyBtn.active = !this.#isBought(row);
    this.soldOut.active = this.#isBought(row);
  }

  onclickSkillPreview(): void {
    const skill = this.#skill;
    if (!skill) return;
    viewManage.open(DRD.viewObject.activitySailVideo, view => view.setSkill(skill.Id));
  }

  /** Only skills that the player's family can learn. */
  get #choices(): number[] {
    return [...this.#gifts.keys()].filter(item => sysData.sysSkill.getSkillItem(item)?.length);
  }

  onclickSweepSkill(): void {
    // Opens the window with the present skill marked.
    this.#choose(this.#record?.choise ?? 0);
  }

  #choose(first: number): void {
    viewManage.open(DRD.viewObject.activityDirecftUGSelectSkillView, view => {
      view.init(first, this.#choices, this.#chosen);
      // Kept for onDestroy, which closes the window together with this view.
      this.#choice = view;
    });
  }

  /** The new record draws everything anew. */
  #chosen = (itemId: number): void => {
    void gameApi.activityApi.requestActivityOption(this._activityId, JSON.stringify({ opt: itemId }));
  };

  onclickBuyGift(): void {
    const row = this.#rows[this.#index];
    if (!row) return;
    // Checked again at the tap, since the button is there for locked gifts as well.
    if (this.#isLocked(row)) {
      viewManage.showTips(`第${row.day}天解锁`);
      return;
    }
    // The order names the activity in typeId and the gift within it in typeIdEx; the recharge only
    // sets the price.
    const order = { type: rechargeType.skillGift, typeId: this._activityId, typeIdEx: row.id };
    payMgr.pay({ ...order, rechargeId: row.rechargeId, productName: '技能直升礼包' }, ({ code, msg }) => {
      // Success needs no step here, as the bought gift shows once the record changes.
      if (code !== MsgCode.OK) CCError('技能直升礼包', msg);
    });
  }

  onclickClose(): void {
    if (this.#canClose) this.close();
  }
}
