import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode, type Result } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

/** Makes a skill of its pieces, or tells that there are too few. */
export function activateByPieces(row: SkillRow): void {
  if (!sysData.sysSkill.getCanActive(row)) {
    viewManage.showTips('该技能暂未获得！');
    return;
  }
  const take = (result: Result<ReplyOf<'connector.skillNewHandler.activeByPiece'>>): void => {
    if (result.code !== MsgCode.OK) {
      CCError('====onPiecesActive====', result.msg);
      return;
    }
    const { skillIdStar, skillIdLvs, consumeItems } = result.data;
    playerData.skill.updateSkillInfo(skillIdStar, skillIdLvs);
    void playerData.bag.resultData(consumeItems);
    showNewSkill(row);
  };
  gameApi.request(GameRoute.connector_skillNewHandler_activeByPiece, { id: row.Id }, take, true);
}

function showNewSkill({ item = 0 }: SkillRow): void {
  viewManage.shortLoad(DRD.viewObject.skillGetRewardView, view => {
    view.init(item);
    view.show();
  });
}
