/*
 * Shows the first places of a sprint and sells its gifts. `setData` sets the sprint; gifts are
 * drawn from the tables and the player's record, and again when that record changes. The podium
 * needs the server's ranking as well, so it is drawn both from `setData` and when the answer
 * comes, and does nothing until both are there. After a purchase the gift's row updates the count
 * in the shared record and draws itself again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ActivityRow } from '#features/activities/rows';
import { showPrice } from '#features/shop/goods/price-tag';
import type { RankEntry } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { rechargeType } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { PlayerRankItem } from '#ui/common/ranks/player-rank-item';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { conditionOf } from './activity-rank-promote-data';
import type { SprintGiftRow, SprintGroupRow } from './rows';

/**
 * The value of `buyMax` for a gift that can be bought without end.
 */
const NO_LIMIT = -1;

/** By `dayLimit`. */
const limits = ['不限购：', '每日限购：', '活动限购：'];

/** A gift that a sprint sells. */
export class ActivityRankPromoteGiftItem extends Component {
  titTxt = ref(Label);
  limintTxt = ref(Label);
  priceTxt = ref(Label);
  getBtn = ref(Node);
  sellOver = ref(Node);
  contentItem = ref(Node);
  /** Of a host that has a currency of its own. */
  spr_price = ref(Sprite);
  buyNum = 0;
  maxNum = 0;
  vo: SprintGiftRow | null = null;
  cid = 0;

  /**
   * Without a record of the activity the row is left as it was, because the number bought is not
   * known.
   */
  setData(gift: SprintGiftRow, activityId: number): void {
    this.cid = activityId;
    const state = playerData.actRankPromote.getActMsgVo(activityId);
    if (!state) return;
    const { id, name, rewards, buyMax, dayLimit, price } = gift;
    this.vo = gift;
    this.buyNum = state.giftTimes[id] ?? 0;
    this.maxNum = buyMax;
    // The first test is needed: any count is at least -1, so an unlimited gift would otherwise
    // count as sold out.
    const isSoldOut = buyMax !== NO_LIMIT && this.buyNum >= buyMax;
    PropItem.showItems(this.contentItem, rewards);
    this.titTxt.text = name;
    this.getBtn.active = !isSoldOut;
    this.sellOver.active = isSoldOut;
    const hasLimit = buyMax !== NO_LIMIT && !isSoldOut;
    // With `dayLimit` 1, `buyMax` 1 and none bought it reads `每日限购：0/1`. Unlimited and sold out
    // gifts show no text.
    this.limintTxt.text = hasLimit ? `${limits[dayLimit]}${this.buyNum}/${buyMax}` : '';
    showPrice({ canMoney: 1, amount: price, itemId: 0 }, this.priceTxt, this.spr_price);
  }

  onClickGet(): void {
    const { vo } = this;
    if (!vo) return;
    // Checked again at the tap, against the number that the row last read from the record.
    if (vo.buyMax !== NO_LIMIT && this.buyNum >= vo.buyMax) {
      viewManage.showTips('超过最多可购买数量');
      return;
    }
    // Kept from before the purchase, since the row may show another gift by the time the callback
    // runs.
    const { cid, buyNum } = this;
    playerData.shop.shopBuyByValue(vo.id, rechargeType.activityRank, vo.price, () => {
      const { giftTimes } = playerData.actRankPromote.getActMsgVo(cid) ?? {};
      // The new record may have come already.
      if (giftTimes) giftTimes[vo.id] = Math.max(giftTimes[vo.id] ?? 0, buyNum + 1);
      // The record is updated in any case; the row is drawn again only if it still exists and
      // still shows this gift.
      if (this.valid && this.vo === vo) this.setData(vo, cid);
    });
  }
}

/** The first three of a sprint, and its gifts. */
export class ActivityRankPromoteGift extends Component {
  content = ref(RowList);
  top_players = refs(PlayerRankItem);
  /** What a seat takes that is free. */
  labels_rank = refs(Label);
  info: SprintGroupRow | null = null;
  aInfo: ActivityRow | null = null;
  /** By rank, once they are known. */
  _playerShowDic: Record<string, RankEntry> | null = null;

  override onLoad(): void {
    overallEventTarget.on('ActivityRecordChange', this.#showGifts, this);
  }

  override onEnable(): void {
    // Does nothing while no sprint is set.
    void this.askPlayers();
  }

  setData(group: SprintGroupRow, activity: ActivityRow): void {
    this.info = group;
    this.aInfo = activity;
    this.#showGifts(activity.id);
    this.#showPodium();
  }

  /**
   * Runs for changes of any activity's record, so those of others are ignored.
   */
  #showGifts = (activityId: number): void => {
    const { info, aInfo } = this;
    if (!info || activityId !== aInfo?.id) return;
    // Until the record is known the list stays empty, since the rows could not tell what is sold
    // out. The event fills it later.
    const isKnown = playerData.actRankPromote.getActMsgVo(activityId) !== undefined;
    const gifts = isKnown ? sysData.sysActRankPromote.getRankPromoteGift(info.id) : undefined;
    this.content.showRows(gifts ?? [], ActivityRankPromoteGiftItem, (item, gift) =>
      item.setData(gift, activityId),
    );
  };

  /** Who has the first places. */
  async askPlayers(): Promise<void> {
    if (!this.aInfo) return;
    const reply = await gameApi.activityApi.onRankGet(this.aInfo.id, 0, this.top_players.length);
    // The page may have been destroyed while the answer was on its way.
    if (!reply || !this.valid) return;
    // `valueStr` holds the rank, counted from 1, and becomes the key. A place that nobody has is
    // simply absent, and later ones do not move up.
    const entries = (reply.list ?? []).map(entry => [entry.valueStr, entry]);
    this._playerShowDic = Object.fromEntries(entries);
    this.#showPodium();
  }

  #showPodium(): void {
    const { info, _playerShowDic: players } = this;
    if (!info || !players) return;
    const label = `${sysData.sysActivity.getSysRankConf(info.rank)?.txt ?? ''}：`;
    for (const [i, seat] of this.top_players.entries()) {
      // Seat 0 looks for key 1, and so on. A seat without an entry is still passed on, so that it
      // is drawn as free.
      const entry = players[i + 1];
      seat.setData(i, entry, label);
      const award = sysData.sysActRankPromote.getRankRewardByRank(info.id, i + 1);
      const hint = this.labels_rank[i]!;
      // The condition is shown only on a free seat whose place has an award.
      hint.node.active = !entry && !!award;
      if (award) hint.text = `上榜条件：\n${conditionOf(award)}`;
    }
  }
}
