/*
 * Shows a short banner over a run, picks its parts by the type given to `init`, and closes itself.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { audioManage } from '#state/audio-manage';
import { sysData } from '#state/sys-data';
import { timeConvert } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';

export const TDGameTipsType = { BOSS_COMING: 0, WARNING: 1, BOSS_WARNING: 2 } as const;
export type TDGameTipsType = (typeof TDGameTipsType)[keyof typeof TDGameTipsType];

/**
 * How long the banner stays.
 */
const SECONDS = 1;

/** For a moment: a boss comes, or the run is in danger. */
export class TDGameTips extends ViewObject {
  bossTips = ref(Node);
  timeNode = ref(Node);
  time = ref(Label);
  gameTips = ref(Label);
  count = ref(RichText);

  init(type: TDGameTipsType, seconds: number, count: number): void {
    const { BOSS_COMING, WARNING } = TDGameTipsType;
    const { monsterMax } = sysData.sysTowerDefend.tdMainConfig;
    // A coming boss shows `bossTips` with the time, WARNING shows `gameTips` with the count, and
    // BOSS_WARNING shows `gameTips` with the time.
    this.bossTips.active = type === BOSS_COMING;
    this.gameTips.node.active = type !== BOSS_COMING;
    this.timeNode.active = type !== WARNING;
    this.count.node.active = type === WARNING;
    // The texts are filled whatever the type, as the parts not wanted are hidden; the time stands
    // still at the value given.
    this.time.text = timeConvert(seconds, false);
    this.gameTips.text = type === WARNING ? '警告！' : '警告！必须击退首领';
    this.count.text = `<outline color=#52211C width=2> 怪物数量过多 <color=#afef5b>${count}</color>/${monsterMax}</outline>`;
    if (type === BOSS_COMING) audioManage.playOneShot('sound/sound_25');
    this.scheduleOnce(() => this.close(), SECONDS);
  }
}
