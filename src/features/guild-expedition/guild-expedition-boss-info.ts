/*
 * Fills the panel of the current boss and counts down to the end of its hours. init reads the
 * monster, its buff and the times from the shared expedition data and calls update at once; from
 * then on update works from the stored end time. When that time has come, it tells the view and
 * asks for new main info.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeDate, setSprite } from '#state/utils';
import type { GuildExpeditionView } from './guild-expedition-view';

/** Who the boss of the day is, what it can do, and for how long it is there. */
export class GuildExpeditionBossInfo extends Component {
  bossName = ref(Label);
  bossIcon = ref(Sprite);
  bossPb = ref(ProgressBar);
  bossEffect = ref(Label);
  bossTimer = ref(Label);
  _endTime = 0;
  _totalTime = 0;
  _view: GuildExpeditionView | null = null;

  init(view: GuildExpeditionView): void {
    const data = playerData.guild.guildExpeditionData;
    const [[id, level] = [0, 0]] = data.getCurrMonsterCamp().Monstercamp ?? [];
    const monster = sysData.sysMonster.findMonsterById(id);
    this._view = view;
    this.bossEffect.text = sysData.sysSkill.findBuffById(data.getCurrMonsterBuffId())?.text ?? '';
    this.bossName.text = `Lv.${level}领主·${monster?.name ?? ''}`;
    this.bossIcon.node.active = !!monster;
    if (monster) void setSprite(this.bossIcon, DRD.icon.bossIcon + monster.icon);
    const { startTime = 0, endTime = 0 } = data.getNearGuildExpeditionOpenTime() ?? {};
    this._endTime = endTime;
    this._totalTime = endTime - startTime;
    this.update();
  }

  override update(): void {
    // Zero means that no countdown runs: no times were known, or the end has been told already.
    if (this._endTime <= 0) return;
    const left = Math.max(0, this._endTime - getSecond());
    const { hourTimeStr, minuteTimeStr, secondTimeStr } = getTimeDate(left);
    this.bossTimer.text = `挑战结束时间：${hourTimeStr}:${minuteTimeStr}:${secondTimeStr}`;
    // The share of time left: with hours from 1,000 to 5,000, second 4,000 gives 1,000 / 4,000 =
    // 0.25.
    this.bossPb.progress = left / this._totalTime;
    if (left > 0) return;
    // Cleared before the view is told, so later updates return early and the end is told once per
    // init.
    this._endTime = 0;
    this._view?.guildExpeditionEnd();
    void playerData.guild.guildExpeditionData.updateGeMainInfo();
  }
}
