/*
 * Shows one side of a duel: who it is, how much health and shield are left, and which buffs are
 * running. One of setData, setMine or setMonster introduces the fighter; flush and showBuffs then
 * bring the changing parts up to date. The drawing of bars and buff items is left to shared
 * helpers.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import type { FighterRecord } from '#messages/records/fight-record';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { scoreText, setSprite } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import type { Buff } from '../buffs/buff';
import { fillBuffBar } from './buff-item';
import { showHealth, showShield } from './life-bars';
import type { Life, LifeDisplay } from './unit-hud';

/** One of two fighters in large print. */
export class PVPHpBar extends Component implements LifeDisplay {
  /** The head of a monster, and that of anybody else. */
  hIcon = ref(Sprite);
  commonHead = ref(CommonHead);
  /** Fight score. */
  pZdl = ref(Label);
  pLevel = ref(Label);
  pName = ref(Label);
  /** Shields. */
  hdBar = ref(ProgressBar);
  hpBar = ref(ProgressBar);
  bars = ref(Node);
  /** The bars of the fighter on the right shrink towards that side. */
  mirrored = false;
  /** What was lost with the last blows. */
  lost = ref(Sprite);
  buffBar = ref(Node);
  buffTips = ref(Node);
  #template: Node | null = null;

  override onLoad(): void {
    // The first child is only a pattern for copies and stays hidden. showBuffs does nothing until
    // it has been found here, or if the bar has no child.
    this.#template = this.buffBar.children[0] ?? null;
    if (this.#template) this.#template.active = false;
    // Only the bars are mirrored; names and numbers lie outside this call and are not turned by
    // it.
    if (this.mirrored) this.bars.setScale(-1, 1, 1);
  }

  setData(fighter: FighterRecord): void {
    const { fightScore, level, name } = fighter;
    this.commonHead.initFighter(fighter);
    // Windows would open unseen under the fight.
    this.commonHead.clicktype = false;
    this.#introduce(fightScore, level, name);
  }

  setMine(): void {
    const role = playerData.role?._roleData;
    this.commonHead.init(
      playerData.getPlayerId(),
      role?.head,
      playerData.getHeadF(role?.equipSkinSet),
      role?.roleType,
      false,
    );
    // The name is set here as well because #introduce runs only when the attributes are there;
    // until then the score is hidden and the level is left as it was.
    this.pName.text = role?.name ?? '';
    this.pZdl.node.active = !!playerData.attr;
    if (playerData.attr) this.#introduce(playerData.attr.getFightScore(), role?.level, role?.name);
  }

  setMonster({ icon, name = '' }: { icon: string; name?: string }): void {
    this.commonHead.node.active = false;
    this.hIcon.node.active = true;
    void setSprite(this.hIcon, DRD.icon.headIcon + icon);
    this.pName.text = name;
    this.pLevel.text = '';
    // Monsters have no fight score.
    this.pZdl.node.parent!.active = false;
  }

  #introduce(score: string | number | undefined, level = 1, name = ''): void {
    this.pZdl.text = scoreText(score);
    this.pLevel.text = String(level);
    this.pName.text = name;
  }

  flush({ health, shield }: Life): void {
    // Both values are shares of the whole health: 2500 of 10000 arrives as 0.25. A small shield is
    // drawn longer than it is, down to a fixed shortest length.
    showHealth(this.hpBar, this.lost, health);
    showShield(this.hdBar, shield);
  }

  showBuffs(groups: readonly Buff[][]): void {
    if (this.#template) fillBuffBar(this.buffBar, this.#template, this.buffTips, groups);
  }
}
