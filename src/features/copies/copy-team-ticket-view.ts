/*
 * Shows the tickets still to be had for one of two copies, and fetches them. `fbType` selects the
 * copy, and all else is read afresh from the player's data and the tables at each redraw. A free
 * ticket is requested directly, while a further one needs a video watched first. Both ways end by
 * running `callback` and then showing the rewards, and both stop quietly if no result comes back.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { watchVideo } from '#ui/widgets/video';
import type { TicketsLeft } from './copy-data';
import { ticketForVideo } from './ticket-videos';

const { Day0_copySingleAd, Day0_copySingleItem, Day0_copyTeamItem, Day0_copyTypeTeam } = CycleOperType;

/** Where its videos are shown. */
const VIDEO = 1003;

/** Tickets of the copies that give a free one each day, and further ones for videos. */
export class CopyTeamTicketView extends ViewObject {
  comItem = ref(PropItem);
  nodeGet = ref(Node);
  nodeAd = ref(Node);
  nodeGot = ref(Node);
  /** Runs after each ticket. */
  callback: (() => void) | null = null;
  /**
   * Selects the tickets, the table row and both counters. The tests compare with `team` alone, so
   * a third kind added to this type would be treated as `yyfx`.
   */
  fbType: typeof FbId.team | typeof FbId.yyfx = FbId.team;

  /** Each ticket is counted, and a new day brings others. */
  override onLoad(): void {
    overallEventTarget.on('CycleTimeChange', this.updateUI, this);
  }

  /** The copy first, in `fbType`. */
  setData(callback: () => void): void {
    this.callback = callback;
    this.updateUI();
  }

  get #left(): TicketsLeft {
    const { copyData } = playerData;
    return this.fbType === FbId.team ? copyData.getCopyTeamAddTicket() : copyData.getCopyYyfxAddTicket();
  }

  /**
   * Exactly one button state fits counts from 0 up, and free tickets go first: with 2 free and 3
   * for videos only `nodeGet` shows, with an amount of 2. With 0 and 3 it is `nodeAd`, and the
   * amount stays at 1 rather than 0.
   */
  updateUI(): void {
    const { free, ad } = this.#left;
    this.nodeGet.active = free > 0;
    this.nodeAd.active = free === 0 && ad > 0;
    this.nodeGot.active = free === 0 && ad === 0;
    const itemId = sysData.sysCopy.getCopyRefById(this.fbType)?.item ?? 0;
    this.comItem.setData({ itemId, amount: Math.max(1, free) });
  }

  override refresh(): void {
    this.updateUI();
  }

  override canBeRefilled(): boolean {
    return true;
  }

  async btnGetClick(): Promise<void> {
    const { fbType } = this;
    const reply = replyOf(await gameApi.copyApi.getCopyItemGet(fbType));
    if (!reply) return;
    // The reply carries the new count itself, so it replaces a local sum; without one the counter
    // is set to 0.
    playerData.cycle.updateData(this.getDay0_copyType1(), reply.newCount ?? 0);
    this.callback?.();
    showCommonReward(reply.rewards ?? []);
  }

  btnAdClick(): void {
    // Without a row the limit is 0, so even a count of 0 reaches it and no video starts. With a
    // limit of 2, counts 0 and 1 still lead to a video.
    const { advertisementCound = 0 } = sysData.sysCopy.getCopyRefById(this.fbType) ?? {};
    if (playerData.cycle.getCysNum(this.getDay0_copyType()) >= advertisementCound)
      this.viewManage.showTips('今日广告次数已用完');
    else watchVideo(VIDEO, () => this.#hasWatched());
  }

  async #hasWatched(): Promise<void> {
    this.viewManage.showTips('广告观看完成');
    const rewards = await ticketForVideo(this.fbType);
    if (!rewards) return;
    this.callback?.();
    // The view may have gone during the wait, hence `valid` comes before the node is read. It
    // closes only if the last redraw found nothing left to fetch.
    if (this.valid && this.nodeGot.active) this.close();
    showCommonReward(rewards);
  }

  /** Counts the videos. */
  getDay0_copyType(): number {
    return this.fbType === FbId.team ? Day0_copyTypeTeam : Day0_copySingleAd;
  }

  /** Counts the free tickets. */
  getDay0_copyType1(): number {
    return this.fbType === FbId.team ? Day0_copyTeamItem : Day0_copySingleItem;
  }
}
