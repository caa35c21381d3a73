import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';

/** Seconds after which the panel goes by itself. */
const READING = 5;

/** Above 0 the player gains more, as he is behind; below 0 less. */
export function worldLevel(): { level: number; effect: number } {
  const playerLevel = playerData.role?._roleData.level ?? 0;
  const { level, effect = 0 } = sysData.sysWorldLevel.getWorldLevelEffect(getServerOpenDay(), playerLevel);
  return { level, effect };
}

/** Tells how far the server has come, and whether that helps the player or holds him back. */
export class WorldLevelView extends Component {
  worldLevel = ref(Label);
  worldEffect = ref(Label);

  init(): void {
    this.node.active = true;
    this.unschedule(this.onclickClose);
    this.scheduleOnce(this.onclickClose, READING);
    const { level, effect } = worldLevel();
    this.worldLevel.text = `当前世界等级：${level}`;
    this.worldEffect.text = `当前效果：${effect > 0 ? '加成' : effect < 0 ? '平衡' : '无'}`;
  }

  onclickClose = (): void => {
    this.node.active = false;
  };
}
