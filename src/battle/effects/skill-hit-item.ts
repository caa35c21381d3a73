import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { colors } from '#ui/theme';
import type { FSkillData } from '../units/casts/f-skill-data';
import type { SkillHitNews } from '../units/casts/skill-news';
import { pulse } from './pulse';
import type { SkillHit } from './skill-hit';

/** Seconds without a hit after which a row leaves. */
const STAYS = 1;

/** Each row further from the last is that much smaller, and fainter. */
const SHRINK = 0.75;
const FADE = 50;
/** Height of the place that rows come ever closer to. */
const TOP = 250;

/** The damage of one skill since it began to hit. */
export class SkillHitItem extends Component {
  skillName = ref(Label);
  hitNum = ref(Label);
  /** Stands beside the total. */
  word = ref(Label);
  layout = ref(Node);
  skillData: FSkillData | null = null;
  hp = 0;
  /** Since the last hit. */
  time = 0;
  skillHit: SkillHit | null = null;
  /** Sliding out. */
  isMove = false;

  hit({ skillData, hp }: SkillHitNews): void {
    this.show();
    if (skillData !== this.skillData) this.#begin(skillData);
    if (hp > 0) this.hp += hp;
    if (this.hp <= 0) return;
    this.word.node.active = true;
    this.hitNum.text = changeNumToK(this.hp, 1);
    pulse(this.hitNum.node);
  }

  #begin(skill: FSkillData): void {
    const { name, equipQualityId = 1 } = skill.__skill;
    this.skillData = skill;
    this.hp = 0;
    this.skillName.text = name;
    this.skillName.color = sysData.sysEquip?.quality_color?.[equipQualityId - 1]?.colour ?? colors.text;
    this.hitNum.text = '';
    this.word.node.active = false;
  }

  /** Moves to the place of its rank: the last row is the largest. */
  reset(): void {
    const { parent } = this.node;
    if (this.isMove || !parent) return;
    const rank = parent.children.length - this.node.siblingIndex - 1;
    const scale = SHRINK ** rank;
    tween(this.layout)
      .to(0.1, { position: { x: 0, y: TOP * (1 - scale), z: 0 }, scale })
      .start();
    tween(this.node)
      .to(0.1, { opacity: Math.max(0, 255 - FADE * rank) })
      .start();
  }

  override update(dt: number): void {
    this.time += dt;
    if (this.time >= STAYS) this.moveOut();
  }

  moveOut(): void {
    if (this.isMove) return;
    this.isMove = true;
    tween(this.layout)
      .by(0.3, { x: -300 })
      .call(() => {
        if (this.skillData) this.skillHit?.delete(this.skillData);
        this.node.destroy();
      })
      .start();
  }

  /** Also brings back a row that is on its way out. */
  show(): void {
    this.time = 0;
    this.isMove = false;
    this.node.active = true;
    stopTweens(this.layout);
    this.layout.setPosition(0, 0, 0);
  }
}
