import { runActivity } from '#debug/sample-data';
import type { PrizeDrawRecord } from '#features/prize-draws/rows';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';

const PANEL = 2_000_001;

/** What somebody has drawn and bought so far. */
export const drawRecord = (choices: Record<number, number>): PrizeDrawRecord => ({
  areaDay: 1,
  totalNum: 63,
  times: 35,
  selectRewards: choices,
  getRewards: [3001, 3002, 1401],
  giftpack: { 30001: 1, 14101: 1, 14103: 3 },
});

/** Opens the page where players find it: below the tabs of the day, which leave it less room. */
export function showInPanel(page: ViewObject, actId: number, known: object): void {
  page.node.destroy();
  for (const id of [PANEL, actId]) runActivity(id);
  playerData.actAlchemyData[actId] = known;
  viewManage.shortLoad(DRD.viewObject.activityEveryday, async panel => {
    panel.init(PANEL);
    await panel.show();
    panel.changeToSubActivity(actId);
  });
}
