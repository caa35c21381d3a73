/*
 * Resets a skill on the server after the player has agreed. The counter of resets decides between
 * a free one, a paid one and a mere notice. Once the reply has reached the player's data, `done`
 * runs, so it may read the new star and level; without a reply it is not called.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';

/** Rows of the window tips. */
const FREE_RESET = 280_001;
const PAID_RESET = 280_002;

/** The skill is as it was when it came. */
export function isAtStart({ Id, star = 1 }: SkillRow): boolean {
  const { skill } = playerData;
  // "At most" also covers a skill that the player does not own, whose level is 0.
  return skill.getSkillStar(Id) <= star && skill.getSkillLV(Id) <= 1;
}

/** Gives back all that the skill has cost since it came, if the player still wants it after he has seen the price. */
export function onResetSkillStar(row: SkillRow, done: () => void): void {
  const { skillStarConsumeNum: free, skilStarConsume: prices } = sysData.sysSkill.skillConfigRef;
  const resets = playerData.cycle.getCysNum(CycleOperType.Day0_skillStarReset);
  // Prices count from the first reset after the free ones: with 1 free and 3 made, index 2 gives
  // the third price. While free ones remain, the index is negative and finds no price, so that
  // case is tested before the missing price.
  const price = prices[resets - free];
  if (isAtStart(row)) viewManage.showTips('该技能已是最低等级！');
  else if (resets < free)
    confirmByTips(FREE_RESET, () => void onRequestResetStar(row, done), { values: [free - resets] });
  else if (price === undefined) viewManage.showTips('技能重置次数不足！');
  else {
    const confirm = () => {
      // Counted only now, as the gold may have changed while the window was open.
      if (playerData.bag.getAmount(ItemIdStatic.ItemIdGold) < price) viewManage.showTips('勾玉不足');
      else void onRequestResetStar(row, done);
    };
    confirmByTips(PAID_RESET, confirm, { values: [`${price}勾玉`] });
  }
}

async function onRequestResetStar({ Id: id }: SkillRow, done: () => void): Promise<void> {
  const reply = await gameApi.ask(GameRoute.connector_skillNewHandler_starReset, { id }, true);
  if (!reply) return;
  const { bag, cycle, skill } = playerData;
  void bag.resultData(reply.rewards);
  showCommonReward(reply.rewards ?? []);
  void bag.resultData(reply.consumeItems);
  const { Day0_skillStarReset } = CycleOperType;
  cycle.countUp(Day0_skillStarReset);
  skill.updateSkillStar(reply.skillIdStar);
  skill.updateSkillLv(reply.skillIdLvs);
  done();
}
