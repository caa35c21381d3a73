/*
 * Has the server turn a skill's pieces into the skill, then takes the answer over into the
 * client's state. A skill that cannot be activated ends in a hint, and an empty reply changes
 * nothing. Otherwise stars, levels and bag are updated and the new skill is shown.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

/** Makes a skill of its pieces, or tells that there are too few. */
export async function onPiecesActive(row: SkillRow): Promise<void> {
  if (!sysData.sysSkill.getCanActive(row)) {
    viewManage.showTips('该技能暂未获得！');
    return;
  }
  const reply = await gameApi.ask(GameRoute.connector_skillNewHandler_activeByPiece, { id: row.Id }, true);
  if (!reply) return;
  const { skillIdStar, skillIdLvs, consumeItems } = reply;
  playerData.skill.updateSkillInfo(skillIdStar, skillIdLvs);
  // Not awaited, so the reward view opens without waiting for the bag.
  void playerData.bag.resultData(consumeItems);
  showNewSkill(row);
}

function showNewSkill({ item = 0 }: SkillRow): void {
  viewManage.open(DRD.viewObject.skillGetRewardView, view => view.init(item));
}
