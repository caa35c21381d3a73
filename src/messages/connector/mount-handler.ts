import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** Halos: the server calls them mounts. */
export const mountHandler = handler('connector.mountHandler', {
  onMountWear: route({ id: uint32(1) }),
  onMountDisboard: route(),
  onMountInfo: route(),
  onUpgradeOne: route(),
  onUpgradeAll: route(),
  onMountRefine: route(),
  onMountRefineAll: route(),
  onMountEnhancement: route({ id: uint32(1), num: uint32(2) }),
  onUpgradeAdvMount: route({ id: uint32(1) }),
  onMountUnlock: route({ id: uint32(1) }),
  onSetMountSkill: route({ id: uint32(1) }),
  onSkillLevelUp: route(),
});
