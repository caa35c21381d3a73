import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { ElfFigure } from '../fight/elf-figure';
import type { AdjoinAdd } from '../state/tf-fight-term-mgr';

/** What the player sees of a fairy. */
export class ElfLook extends Component {
  figure = ref(ElfFigure);
  nodeLaunch = ref(Node);
  nodeHitPoint = ref(Node);
  nodeSpeedUp = ref(Node);
  nodeMergeTips = ref(Node);
  /** One for each merge level. */
  levelStars = refs(Node);
  /** What its neighbours give it: health, speed, attack. */
  gifts = refs(Node);

  showLevel(level: number): void {
    this.figure.level = level;
    for (const [i, star] of this.levelStars.entries()) star.active = i < level;
  }

  showGifts({ hpPercent, atkSpdPercent, atkPercent }: AdjoinAdd): void {
    for (const [i, value] of [hpPercent, atkSpdPercent, atkPercent].entries())
      this.gifts[i]!.active = value > 0;
  }
}
