/*
 * Shows the result of a draw in the common reward window, with points told apart from the prizes
 * and a button for another draw by ad. `setData` sorts and displays a reply, and `#drawAgain` asks
 * the panel for the next one and feeds it back into `setData`. Pool and panel are optional, and
 * without them the ad button stays hidden.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { ItemType } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { RewardView } from '#ui/common/rewards/reward-view';
import { celebrate } from '#ui/views/celebrate';
import { watchVideo } from '#ui/widgets/video';
import type { PoolRow } from './rows';
import { SummonDrawCode } from './summon-api';
import { specialOf } from './summon-result-view';
import { DRAW_AD, type SummonSysView } from './summon-sys-view';

/** Seconds before pets are presented. */
const PAUSE = 0.5;

const isPet = (itemId: number) => sysData.sysItem.getItemCfg(itemId)?.type === ItemType.ItemTypeCompanion;
const qualityOf = ({ itemId = 0 }: ItemChange) => sysData.sysItem.qualityOf(itemId);

/** What a draw has brought, as a list with the best first. */
export class SummonRewardView extends RewardView {
  adSummon = ref(Label);
  adBtn = ref(Node);
  #pool: PoolRow | null = null;
  #panel: SummonSysView | null = null;

  override setData(
    rewards: readonly ItemChange[],
    flag?: boolean,
    title?: string,
    flag2?: boolean,
    pool: PoolRow | null = null,
    panel: SummonSysView | null = null,
    isAd = false,
  ): void {
    this.#pool = pool;
    this.#panel = panel;
    const [score] = pool?.baseReward?.[0] ?? [0];
    const points = rewards.find(({ itemId }) => itemId === score)?.amount ?? 0;
    // `filter` makes a new array, so the sort does not disturb the caller's rewards. Prizes of
    // equal quality keep the order in which they came.
    const cards = rewards
      .filter(({ itemId }) => itemId !== score)
      .sort((a, b) => qualityOf(b) - qualityOf(a));
    super.setData(cards, flag, title, flag2);
    this.setDesc(points > 0 ? `${sysData.sysItem.getItemCfg(score)?.name}+${points}` : '');
    const left = pool ? playerData.summonData.adsLeft(pool) : 0;
    this.adSummon.text = `${left}/${pool?.ad ?? 0}`;
    this.adBtn.active = isAd && left > 0;
    // `specialOf` also returns whole skills of high quality, so they are filtered out here and
    // pets alone are presented.
    const special = cards.flatMap(({ itemId = 0, amount = 0 }) => specialOf({ itemId, amount }) ?? []);
    celebrate(special.filter(isPet), PAUSE);
  }

  onclickAdSummon(): void {
    watchVideo(DRAW_AD, () => this.#drawAgain());
  }

  async #drawAgain(): Promise<void> {
    // Both are read before the wait, so the reply is shown for the pool it was asked for even if
    // `setData` has changed the fields meanwhile.
    const [pool, panel] = [this.#pool, this.#panel];
    const reply = pool && (await panel?.getSummonResult(1, SummonDrawCode.ad, pool));
    if (!reply) return;
    // If the window is gone when the reply comes, the panel presents the prizes instead, so that
    // they are still seen.
    if (this.valid) this.setData(reply.rewards ?? [], false, '', false, pool, panel);
    else panel?.present(pool, 1, reply, SummonDrawCode.ad);
    tellRed(RedPointType.summonNew);
  }
}
