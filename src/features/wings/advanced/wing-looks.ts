/*
 * Fits advanced wings to the `LookKind` shape that the shared screens work with. What a wing gives
 * at a level comes from the tables in `sysData.sysWing`, what the player has from
 * `playerData.wingData`, and changes are asked for through `gameApi`. Wearing a wing and using a
 * skill store the reply themselves, while raising leaves that to `learn` and `learnSkill`.
 * `looksOf` gives the same owned shape for another player, read from a message.
 */
import { drawWorn } from '#features/advanced-looks/draw';
import { type LookKind, type LooksOwned, skillOf } from '#features/advanced-looks/looks';
import { LookType } from '#features/wings/rows';
import { GameRoute } from '#messages/game-route';
import type { WingInfo } from '#messages/records/wing';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

/** What another player shows of his advanced wings. */
export const looksOf = ({
  skin = 0,
  wingSkillId = 0,
  skill_lv = 0,
  wingAdvDetail = {},
}: WingInfo): LooksOwned => ({
  // A wing that the message does not list counts as level 0.
  levelOf: id => wingAdvDetail[id] ?? 0,
  worn: skin,
  used: wingSkillId,
  skillLevel: skill_lv,
});

/** Advanced wings, for the screens that they share with halos and artifacts. */
export const wingLooks: LookKind = {
  entrance: EquipButton.Wing,
  raising: '升级',
  inUse: '正在使用该技能！',
  looks: () => sysData.sysWing.getWingSkinByType(LookType.advanced),
  stepOf(id, level) {
    // Level 0 is shown with the row of level 1, so a wing has attributes to show before its first
    // level.
    const row = sysData.sysWing.getAdvanceCfgByLv(id, Math.max(1, level));
    return row && { attr: row.magicList, gift: row.lvGift, skill: skillOf(row.characteristicSkills) };
  },
  topLevel: id => sysData.sysWing.getAdvanceMaxLevel(id),
  // The price stands in the row that the step leads to: at level 4 it is read from row 5. Without
  // such a row there is no price.
  priceOf: (id, level) => sysData.sysWing.getAdvanceCfgByLv(id, level + 1)?.consumeItem,
  // Passes over the present level, and turns a negative result into 0.
  gainOf: (id, _, to) => Math.max(0, Math.round(sysData.sysWing.addAdvancedLvFight(id, to))),
  draw: drawWorn('wing'),
  lookOfItem: itemId => sysData.sysWing.getAdvanceWingIdByItem(itemId),

  owned() {
    const { wingData } = playerData;
    return {
      levelOf: id => wingData.getAdvanceLvById(id),
      worn: wingData.useNormalId,
      used: wingData.wingSkillId,
      skillLevel: wingData.getIllusionSkillLv(),
    };
  },
  canRaise: id => playerData.wingData.getAdvancedRedPoint(id),
  async wear(id) {
    const reply = await gameApi.ask(GameRoute.connector_wingHandler_onUseWingSkin, { skin: id });
    if (!reply) return undefined;
    // A reply with no skin or skin 0 means that the wing was taken off, and the tip follows the
    // same test.
    playerData.wingData.updateNormalWingSkin(reply.skin ?? 0);
    viewManage.showTips(reply.skin ? '穿戴成功' : '卸下成功');
    return reply;
  },
  async useSkill(id) {
    const reply = await gameApi.ask(GameRoute.connector_wingHandler_onSetWingSkill, { id });
    if (!reply) return undefined;
    playerData.wingData.updateAdvSkillWing(reply.id ?? 0);
    viewManage.showTips('使用技能成功');
    return reply;
  },
  async raise(id) {
    const reply = await gameApi.askOnce(GameRoute.connector_wingHandler_onWingLevel, { id });
    // Only reshapes the reply; the new level reaches the player data through `learn`.
    return reply && { id, level: reply.lv ?? 0, costList: reply.costList ?? [], reward: reply.reward ?? [] };
  },
  learn(id, level) {
    playerData.wingData.updateAdvWingInfo(id, level);
    overallEventTarget.emit('WingEquipUpgrade');
  },

  skillStep(level) {
    const { sysSkill, sysWing } = sysData;
    const skill = sysSkill.findById(sysWing.getSpskillCfg(Math.max(1, level))?.buffid ?? 0);
    // The text is that of the present level and the price that of the next: level 3 reads rows 3
    // and 4, while level 0 reads row 1 for both.
    return skill && { skill, text: skill.txt ?? '', price: sysWing.getSpskillCfg(level + 1)?.consumeItem };
  },
  topSkillLevel: () => sysData.sysWing.windSpskillLv.length,
  canRaiseSkill: () => playerData.wingData.getWingSpSkillRedPoint(),
  raiseSkill: () => gameApi.askOnce(GameRoute.connector_wingHandler_onSkillLevelUp, {}),
  learnSkill(level) {
    playerData.wingData.wingData.skill_lv = level;
  },
};
