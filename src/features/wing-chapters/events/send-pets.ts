import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';

/** False when they were too few or too many to be sent at all. */
export async function sendPets(
  place: readonly [chapterId: number, nodeId: number, index: number, eventId: number],
  pets: readonly number[],
  count: number,
): Promise<boolean> {
  if (pets.length !== count) {
    viewManage.showTips(`需要选择${count}个才能派遣`);
    return false;
  }
  await playerData.wingLevelData.settleEvent(...place, { select: pets });
  return true;
}
