/*
 * Fills one fighter's panel from a server record: head, level, name, health as bar and percentage,
 * and the fight score where there is a label for it. Missing name, level or health fields fall
 * back to defaults, so a sparse record still draws.
 */
import { Component } from '#engine/component';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { WildBossPlayer } from '#messages/records/wild-boss';
import { playerData } from '#state/player-data';
import { scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

/** One of those who fight a boss: the player himself, or its owner. */
export class WildBossPlayerInfoItem extends Component {
  commonHead = ref(CommonHead);
  level = ref(Label);
  hpPercent = ref(Label);
  nick = ref(Label);
  fight = optional(Label);
  hpBar = ref(ProgressBar);

  updatePlayerInfo({ showInfo = {}, life = 0, lifeTot = 1 }: WildBossPlayer): void {
    const { id, head, skins, role_type, name = '', level = 1, fightScore } = showInfo;
    // A fraction for the bar, times 100 for the text: life 92000 of 100000 gives 0.92 and 92.00%.
    const share = life / lifeTot;
    this.commonHead.cutBattle = true;
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type);
    this.level.text = String(level);
    this.hpPercent.text = `${(100 * share).toFixed(2)}%`;
    this.hpBar.progress = share;
    this.nick.text = name;
    if (this.fight) this.fight.text = scoreText(fightScore);
  }
}
