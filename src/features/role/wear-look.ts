import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';

const { weapon, cloth, weaponEx, clothEx, role } = SkinType;

/** What would hide a look of the kind, and is taken off for it. */
const hiding: { [Kind in SkinType]?: readonly SkinType[] } = {
  [weapon]: [weaponEx, role],
  [cloth]: [clothEx, role],
  [weaponEx]: [weapon, role],
  [clothEx]: [cloth, role],
  [role]: [weapon, weaponEx, cloth, clothEx],
};

/** Puts on a look of the wardrobe, or with 0 the usual one. False when the server refuses. */
export async function wearLook(type: SkinType, id: number): Promise<boolean> {
  const others = hiding[type] ?? [];
  const worn = { [type]: id, ...Object.fromEntries(others.map(other => [other, 0])) };
  const { code, msg } = await gameApi.boxApi.skinSortSet(worn);
  if (code !== MsgCode.OK) {
    CCWarn('穿戴失败:', worn, msg);
    return false;
  }
  playerData.role.setSkillType(worn);
  overallEventTarget.emit('SkinSetChange');
  return true;
}
