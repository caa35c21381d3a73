/*
 * Carries joining from the preview to the reward. `joinPets` opens the preview with a confirm
 * callback; on agreement that runs `ask` through `usePets`, and `joined` books the answer. The bag
 * has to be up to date before the list, the line-up and the red dots are worked out again.
 */
import type { ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { MsgCode, type Result } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { DisplayItem } from '#state/utils';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import type { Companion } from '../companion';
import { repairLineUp, usePets } from '../line-up';

/** There is nothing to join; the row knows where more come from. */
const NOTHING = 100_002;

type Joined = Result<{ costList?: ItemChange[]; reward?: ItemChange[] }>;

export function tellNothingToJoin(): void {
  // A missing row or an empty jump becomes 0.
  const jump = Number(sysData.sysWindowTips.getWindTipsCfg(NOTHING)?.jump ?? 0);
  confirmByTips(NOTHING, () => sysData.sysFuncOpen.goHome(jump));
}

/** Shows what joining brings; when the player agrees, `ask` asks for it. */
export function joinPets(
  cost: readonly DisplayItem[],
  result: readonly DisplayItem[],
  ask: () => Promise<Joined>,
  page: Companion | null,
): void {
  // An item without an amount counts as one: `{ itemId: 5 }` becomes [5, 1].
  const used = cost.map(({ itemId, amount = 1 }): ItemPair => [itemId, amount]);
  const confirm = () => void usePets(used, async () => joined(await ask(), page));
  viewManage.open(DRD.viewObject.petOneKeySynView, view => view.init(cost, result, confirm));
}

async function joined({ code, data, msg }: Joined, page: Companion | null): Promise<void> {
  const { bag } = playerData;
  // On a refusal the bag, the page and the line-up stay untouched.
  if (code !== MsgCode.OK) {
    CCError('合成失败', msg);
    return;
  }
  const { costList, reward } = data;
  void bag.resultData(costList);
  await bag.resultData(reward);
  showCommonReward(reward ?? []);
  // The page may have been closed while the requests ran, and callers without a page pass null.
  if (page?.valid) page.flushPetScrollView();
  await repairLineUp();
  tellRed(RedPointType.pet);
}
