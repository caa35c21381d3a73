import { drawWorn } from '#features/advanced-looks/draw';
import { type LookKind, type LooksOwned, type Raised, skillOf } from '#features/advanced-looks/looks';
import { GameRoute } from '#messages/game-route';
import type { MountShow } from '#messages/records/mount';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { showFirstUse } from './first-use';
import { starsOf } from './values';

const raised = (reply: ReplyOf<'connector.mountHandler.onMountUnlock'> | undefined): Raised | undefined =>
  reply && {
    id: reply.id ?? 0,
    level: reply.iLv ?? 0,
    costList: reply.costList ?? [],
    reward: reply.reward ?? [],
  };

/** What somebody shows of his halos. */
export const looksOf = (halo: MountShow, worn: number): LooksOwned => ({
  levelOf: id => starsOf(halo, id),
  worn,
  used: halo.use_id_skill ?? 0,
  skillLevel: halo.skill_lv ?? 0,
});

/** Advanced halos, for the screens that they share with artifacts and wings. */
export const haloLooks: LookKind = {
  entrance: EquipButton.Halo,
  raising: '升级',
  inUse: '正在使用该技能！',
  looks: () => sysData.sysHalo.getAdvancedHaloList(),
  stepOf(id, level) {
    const row = sysData.sysHalo.getAdvanceCfgByLv(id, level);
    return row && { attr: row.magicList, gift: row.lvGift, skill: skillOf(row.characteristicSkills) };
  },
  topLevel: id => sysData.sysHalo.getAdvanceMaxLevel(id),
  priceOf(id, level) {
    const { sysHalo } = sysData;
    if (level > 0) return sysHalo.getAdvanceCfgByLv(id, level)?.consumeItem;
    const item = sysHalo.getHaloAppearanceById(id)?.unlockItem;
    return item ? [item, 1] : undefined;
  },
  gainOf: (id, from, to) => sysData.sysHalo.addAdvancedLvTotalFight(id, from, to),
  draw: drawWorn('mount'),
  lookOfItem: itemId => sysData.sysHalo.getAdvanceHaloIdByItem(itemId),

  owned: () => looksOf(playerData.haloData.sHaloData, playerData.haloData.sHaloData.use_m_id ?? 0),
  canRaise: id => playerData.haloData.getAdvancedRedPoint(id),
  wear,
  async useSkill(id) {
    const reply = await gameApi.haloApi.requestSetSkill(id);
    if (reply) playerData.haloData.updateAdvSkillHalo(reply.id ?? 0);
    return reply;
  },
  async raise(id, level) {
    const { haloApi } = gameApi;
    return raised(await (level > 0 ? haloApi.requestUpgradeAdvance(id) : haloApi.requestAdvanceUnlock(id)));
  },
  learn: (id, level) => playerData.haloData.updateAdvHaloInfo(id, level),
  firstUnlocked: showFirstUse,

  skillStep(level) {
    const { sysHalo, sysSkill } = sysData;
    const row = sysHalo.getSpskillCfg(level);
    const skill = row && sysSkill.findById(row.buffid);
    return skill && { skill, text: skill.txt ?? '', price: row.consumeItem };
  },
  topSkillLevel: () => sysData.sysHalo.getSpSkillMaxLv(),
  canRaiseSkill: () => playerData.haloData.getHaloSpSkillRedPoint(),
  raiseSkill: () => gameApi.askOnce(GameRoute.connector_mountHandler_onSkillLevelUp, {}),
  learnSkill: level => playerData.haloData.updateIllusionSkillLv(level),
};

/** Shows a halo under the hero, or none for 0. Nothing when the server refuses. */
export async function wear(id: number): Promise<object | undefined> {
  const { haloApi } = gameApi;
  const reply = await (id ? haloApi.requestPutOn(id) : haloApi.requestTakeOff());
  if (reply) playerData.haloData.updateNormalUseId(reply.id ?? 0);
  return reply;
}
