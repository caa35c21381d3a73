/*
 * Draws a first charge gift from the record kept in the role data. After the view is opened, one
 * of its two refresh methods has to be called: it fixes the mode, and the mode decides which
 * record, panel and labels are used. Gift, rewards, price and clock all follow from that record.
 * Claims and news come back through `ActivityShouChongRefresh`, on which the view redraws its days
 * or, for a follow-up offer, closes when the record is gone.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { showPrice, worthOf } from '#features/shop/goods/price-tag';
import type { GiftRow } from '#features/shop/rows';
import { explainSkill } from '#features/skills/explain-skill';
import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { type ItemPair, ItemType } from '#state/public-def/items';
import { GiftType } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getSecond, showCommonReward } from '#state/utils';
import { roleData } from '#ui/home/role-data';
import { countDown, stopClock } from '#ui/kit/count-down';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { buyGift, giftOf, ownRewards, timeLeftOf } from '../offers';
import { DayState, dayStateOf, FirstChargeDay } from './first-charge-day';
import { FirstChargeShowcase, PET_GIFT } from './showcase';

export const FirstChargeMode = { Normal: 0, Advanced: 1 } as const;
export type FirstChargeMode = (typeof FirstChargeMode)[keyof typeof FirstChargeMode];

/** Seconds for which a view that came by itself cannot be closed by a slip. */
const STAYS = 2;
/** Where the claimed days begin in the record. */
const CLAIMED_DAYS = 3;
/** All three days are claimed. */
const FINISHED = 6;

/**
 * An item without a configuration row counts as no skill, since its type is then undefined.
 */
const isSkill = ([itemId]: ItemPair) => sysData.sysItem.getItemCfg(itemId)?.type === ItemType.ItemTypeSkill;

/** The first charge with the rewards of its three days, or one of the offers that follow it. */
export class ActivityFirstCharge extends HalfFullScreenView {
  title = ref(Label);
  firstPanel = ref(Node);
  advancedPanel = ref(Node);
  showcase = ref(FirstChargeShowcase);
  days = refs(FirstChargeDay);
  buyBtn = ref(Node);
  discount = ref(Node);
  discountTxt = ref(Label);
  countdown = ref(Node);
  timeTxt = ref(Label);
  timeTxtEx = ref(Label);
  priceTxt = ref(Label);
  dy_icon = ref(Sprite);
  priceTxtEx = ref(Label);
  dy_iconEx = ref(Sprite);
  rewardsEx = ref(Node);
  skillBtn = ref(Node);

  /** Set by those who open the view without having been asked. */
  isDelayClosed = false;
  #mode: FirstChargeMode = FirstChargeMode.Normal;
  #loadedAt = 0;
  /**
   * -1 until a pet gift is shown; the skill button counts an id as present only above 0.
   */
  #petId = -1;
  #skillItem = -1;

  /**
   * News replaces or deletes the records in the role data, so a reference kept here could be
   * stale. Each access therefore looks the record up again.
   */
  get #record(): readonly number[] | undefined {
    const { shouchong, shouchongex } = roleData();
    return this.#mode === FirstChargeMode.Normal ? shouchong : shouchongex;
  }

  get #gift(): GiftRow | undefined {
    return giftOf(this.#record?.[0]);
  }

  override getViewName(): string {
    return this.#mode === FirstChargeMode.Normal ? 'ActivityFirstCharge' : 'ActivitySecondChargeEx';
  }

  override onLoad(): void {
    this.#loadedAt = getSecond();
    // Days count from 1 and the handler takes them as text, so the cell at index 0 claims day "1".
    for (const [i, day] of this.days.entries())
      day.claim = () => this.onClickRewardBtnCB(null, String(i + 1));
    this.showcase.item.setClickHandler(() => this.onClickEquipCB());
    overallEventTarget.on('ActivityShouChongRefresh', this.#offersChanged, this);
  }

  /**
   * A finished record holds the gift id, time, bought flag and three claimed days, as in [10001,
   * time, 1, 1, 2, 3] with its 6 entries. It is dropped only when the view goes, so the last claim
   * can still be seen as done. The deletion comes before the dot and the event, so that those they
   * wake find no record.
   */
  override onDestroy(): void {
    const role = roleData();
    if (this.#mode !== FirstChargeMode.Normal || (role.shouchong?.length ?? 0) < FINISHED) return;
    delete role.shouchong;
    tellRed(RedPointType.shouchong);
    overallEventTarget.emit('ActivityShouChongRefresh');
  }

  /**
   * With the delay set, a view loaded at second 100 ignores calls at 100 and 101 and closes from
   * 102 on. Without it, each call closes at once.
   */
  override close(): void {
    if (!this.isDelayClosed || getSecond() - this.#loadedAt >= STAYS) super.close();
  }

  // The first charge

  refreshShouChong(): void {
    // The mode has to be set before the gift is read, because it selects the record that names the
    // gift.
    this.#setMode(FirstChargeMode.Normal);
    const gift = this.#gift;
    if (!gift) return;
    for (const [i, { items }] of this.days.entries()) {
      PropItem.showItems(items, ownRewards(gift, i + 1), true, true, (cell, _, place) => {
        if (i === 0 && place === 0) cell.getComponent(PropItem)!.setClickHandler(() => this.onClickEquipCB());
      });
    }
    this.#showPrice(gift, this.priceTxt, this.dy_icon);
    // In this place tokens, too, stand behind a sign.
    if (this.dy_icon.node.active) this.priceTxt.text = `￥${this.priceTxt.text}`;
    if (gift.type === GiftType.discountedFirstCharge) this.discountTxt.text = worthOf(String(gift.valueText));
    void this.showcase.showPiece(gift, true);
    // A bought record has no running offer, only days to claim, so no clock is started that would
    // close the view at its end.
    if (this.#record?.[2] !== 1) this.#startCountdown(this.timeTxt);
    this.#refreshDays();
  }

  /**
   * Runs on the first draw and again on each change of the offers. Without a record or gift it
   * leaves the last drawn state as it is, and the check of `valid` keeps it from touching a view
   * that is gone.
   */
  #refreshDays(): void {
    const [record, gift] = [this.#record, this.#gift];
    if (!record || !gift || !this.valid) return;
    const isOffered = record[2] !== 1;
    this.buyBtn.active = isOffered;
    this.countdown.active = isOffered;
    this.discount.active = isOffered && gift.type === GiftType.discountedFirstCharge;
    // Needed when the purchase happens while the view is open and the clock is already running.
    if (!isOffered) stopClock(this.timeTxt);
    const descriptions = sysData.sysShop.shopConRef.firstRechargeCondition1Desc;
    const states = this.days.map((_, i) => dayStateOf(record, i + 1));
    for (const [i, day] of this.days.entries()) day.show(i + 1, states[i]!, descriptions[i] ?? '');
    // Gathers the rewards of unclaimed days, so that the button explains a skill still to come.
    // With days 1 and 2 claimed only day 3 is searched; if it holds no skill, the one found before
    // stays.
    const left = states.flatMap((state, i) => (state === DayState.claimed ? [] : ownRewards(gift, i + 1)));
    this.#skillItem = left.find(isSkill)?.[0] ?? this.#skillItem;
    this.skillBtn.active = this.#skillItem > 0;
  }

  /**
   * Asks the server first and touches bag and record only after a reply. Without one it logs the
   * day and leaves the state as it was.
   */
  async onClickRewardBtnCB(_event: unknown, day: string): Promise<void> {
    if (this.#mode !== FirstChargeMode.Normal) return;
    const uid = Number(day);
    const reply = await gameApi.askOnce(GameRoute.connector_giftPackHandler_requestShouchongReward, { uid });
    if (!reply) {
      CCError('ActivityFirstCharge.onClickRewardBtnCB:', day);
      return;
    }
    void playerData.bag.resultData(reply.rewards);
    // News of the offers may have brought a new record meanwhile.
    const record = roleData().shouchong;
    // The search starts at index 3 because the fields before it hold numbers too: in [10001, time,
    // 1] the bought flag would pass for day 1. The check also keeps a day from being entered
    // twice, which would bring the record to its finished length too early.
    if (record && !record.includes(uid, CLAIMED_DAYS)) record.push(uid);
    showCommonReward(reply.rewards ?? []);
    tellRed(RedPointType.shouchong);
    // This also reaches the view itself, which then redraws its days with the new entry.
    overallEventTarget.emit('ActivityShouChongRefresh');
  }

  // The offers that follow it

  refreshShouChongEx(): void {
    this.#setMode(FirstChargeMode.Advanced);
    const gift = this.#gift;
    if (!gift) return;
    const rewards = ownRewards(gift);
    PropItem.showItems(this.rewardsEx, rewards);
    // Takes the last skill among the rewards, whereas the three days take the first one that is
    // unclaimed.
    this.#skillItem = rewards.findLast(isSkill)?.[0] ?? this.#skillItem;
    this.#showPrice(gift, this.priceTxtEx, this.dy_iconEx);
    // The pet has its own layout, and its id is kept for the skill button. For a piece nothing
    // here waits until the model has loaded.
    if (gift.id === PET_GIFT) this.#petId = this.showcase.showPet(gift);
    else void this.showcase.showPiece(gift, false);
    this.skillBtn.active = this.#petId > 0 || this.#skillItem > 0;
    this.#startCountdown(this.timeTxtEx);
  }

  // Both

  #setMode(mode: FirstChargeMode): void {
    this.#mode = mode;
    this.title.text = mode === FirstChargeMode.Normal ? '首充好礼' : '进阶首充';
    this.firstPanel.active = mode === FirstChargeMode.Normal;
    this.advancedPanel.active = mode === FirstChargeMode.Advanced;
  }

  #showPrice({ price }: GiftRow, label: Label, icon: Sprite): void {
    showPrice({ canMoney: 1, amount: price[0] ?? 0, itemId: 0 }, label, icon);
  }

  /**
   * The time left is computed from the current record: an offer begun at 1000 that lasts 3600
   * seconds has 3000 left at 1600. A gift without a row counts as 0.
   */
  #startCountdown(label: Label): void {
    countDown(
      label,
      () => timeLeftOf(this.#record ?? []) ?? 0,
      '',
      () => {
        this.#closeAtEnd();
        overallEventTarget.emit('ActivityShouChongRefresh');
      },
    );
  }

  /** There is nothing left to offer. A view that came by itself just now follows as soon as it can be closed. */
  #closeAtEnd(): void {
    // If the offer ends one second after loading, `close` refuses this call; the one scheduled
    // below comes two seconds later, when three have passed, and goes through.
    this.close();
    this.scheduleOnce(() => this.close(), STAYS);
  }

  /** Something was bought or claimed, here or elsewhere. */
  #offersChanged = (): void => {
    // A follow-up offer has no days to redraw. What matters is whether its record is gone, as
    // after its purchase, when `takeGift` deletes it.
    if (this.#mode === FirstChargeMode.Normal) this.#refreshDays();
    else if (!this.#record) this.#closeAtEnd();
  };

  onBuyClickCB(): void {
    if (this.#gift) buyGift(this.#gift, '首充礼包', 'PageType.Task ActivityFirstCharge.onBuyClickCB:');
  }

  /** Shows the piece as it will be. */
  onClickEquipCB(): void {
    const [itemId = 0] = this.#gift?.rewards[0]?.[0] ?? [];
    // The first two numbers of the item's effect are the equipment id and its skin. If no
    // equipment has that id, nothing opens.
    const [equipId = 0, skin_sort = 0] = sysData.sysItem.getItemCfg(itemId)?.effect ?? [];
    const row = sysData.sysEquip.findById(equipId);
    if (!row) return;
    const { quality, lv: level, atk = 0, hp = 0, def = 0, spd = 0 } = row;
    // Later entries win: with atk 50 and a pair [1, 80] in `row.attr`, attribute 1 becomes 80.
    // Base values that the row lacks count as 0.
    const attr = { 1: atk, 2: hp, 3: def, 4: spd, ...Object.fromEntries(row.attr ?? []) };
    this.viewManage.open(DRD.viewObject.equipPopView, view =>
      view.init({ equip_id: equipId, id: 0, quality, level, slot: 0, skin_sort, attr }),
    );
  }

  /**
   * A pet takes precedence; the skill item is explained only when no pet has the kept id.
   */
  onClickSkill(): void {
    const pet = sysData.sysPet.findById(this.#petId);
    if (pet) {
      this.viewManage.open(DRD.viewObject.petDetails, view => view.initOtherView(pet, 0));
    } else if (this.#skillItem > 0) explainSkill(this.#skillItem);
  }

  onClickCodexBtnCB(): void {
    sysData.sysFuncOpen.goHome(Functions.DRESS_BOOK);
  }
}
