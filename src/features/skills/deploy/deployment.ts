import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';

export const LOCKED = '通关主线解锁更多技能';

/** Whether the hero's career can use the skill; if not, the player is told. He may have learnt it for a later one. */
export function canFight(id: number): boolean {
  const row = sysData.sysSkill.findById(id);
  const isOwn = row !== undefined && sysData.sysSkill.isOwnCareer(row);
  if (!isOwn) viewManage.showTips('其他职业的技能无法上阵');
  return isOwn;
}

/** Asks the server for these slots in the current group. */
async function send(slots: readonly number[]): Promise<boolean> {
  const { skillGroupId } = playerData.skill.skilldata;
  const { code, msg } = await gameApi.skillApi.setNewSkillGroup(skillGroupId, JSON.stringify(slots));
  if (code !== MsgCode.OK) CCError(' _skillitem.add:', msg);
  return code === MsgCode.OK;
}

/** The first slot that is open and empty; -1 when the player has been told why there is none. */
function freeSlot(): number {
  const { skill } = playerData;
  const slots = skill.getSkillGroup(skill.skilldata.skillGroupId);
  const slot = slots.findIndex((id, i) => id <= 0 && sysData.sysSkill.unlockSkillPos(i + 1).type);
  if (slot < 0) viewManage.showTips(slots.includes(0) ? LOCKED : '上阵数量已达上限');
  return slot;
}

export async function deployInFreeSlot(id: number): Promise<void> {
  const { skill } = playerData;
  const { skillGroupId } = skill.skilldata;
  const slot = freeSlot();
  if (slot < 0) return;
  const slots = skill.getSkillGroup(skillGroupId).with(slot, id);
  if (await send(slots)) skill.usedSkillId(skillGroupId, id, slot);
}

export async function takeDown(id: number): Promise<void> {
  const { skill } = playerData;
  const { skillGroupId } = skill.skilldata;
  const slots = skill.getSkillGroup(skillGroupId).map(each => (each === id ? 0 : each));
  if (await send(slots)) skill.reduceSkill(skillGroupId, id);
}
