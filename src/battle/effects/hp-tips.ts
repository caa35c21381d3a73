import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { changeNumToK } from '#state/utils';
import { type TextStyleName, textStyles } from '#ui/theme';
import { IconType, NumType } from './tip-kinds';

/** By `IconType`. */
const icons: readonly [word: string, style: TextStyleName][] = [
  ['暴击', 'hitRed'],
  ['恢复', 'hitGreen'],
  ['持续', 'hitViolet'],
  ['冰冻', 'hitBlue'],
  ['免疫', 'hitGreen'],
  ['闪避', 'hitWhite'],
  ['反击', 'hitWhite'],
  ['连击', 'hitOrange'],
  ['破甲', 'hitOrange'],
  ['眩晕', 'hitYellow'],
  ['驱散', 'hitViolet'],
  ['穿透', 'hitOrange'],
  ['反弹', 'hitViolet'],
  ['碎盾', 'hitBlue'],
  ['暴击', 'hitRed'],
  ['宠物', 'hitBlue'],
  ['召唤', 'hitBlue'],
];

/** By `NumType`, with the height of the letters: what comes every second is small. */
const fonts: readonly [style: TextStyleName, size: number][] = [
  ['hitWhite', 24],
  ['hitYellow', 24],
  ['hitBlue', 20],
  ['hitGreen', 24],
  ['hitOrange', 24],
  ['hitRed', 26],
  ['hitViolet', 20],
  ['hitOwn', 24],
];

/** Of the letters of a word: alone, and beside its number. */
const WORD = 34;
const WORD_BESIDE = 0.7;

const { bj, lj, sb, fj, ys, hl } = IconType;
const large: readonly IconType[] = [bj, lj, sb, fj, ys, hl];
const LARGE = 1.5;

/** How far a number rises. */
const RISE = 220;

/** A number or a word that jumps out of a unit. */
export class HpTips extends Component {
  words = ref(Node);
  icon = ref(Label);
  num = ref(Label);

  /** So far beside its place, for numbers that would hide one another. */
  lean(way: number): void {
    this.words.x = way;
  }

  /** The value is negative for damage. */
  showTips(icon: IconType, num: NumType, done: () => void, timeScale: number, value: number): void {
    const [word, style] = icons[icon] ?? ['', 'hitWhite'];
    const [font, height] = fonts[num] ?? ['hitWhite', WORD / WORD_BESIDE];
    this.icon.node.active = word !== '';
    this.icon.text = word;
    Object.assign(this.icon, textStyles[style], { size: height * WORD_BESIDE });
    this.num.node.active = num !== NumType.none;
    this.num.text = (value < 0 ? '-' : '+') + changeNumToK(Math.abs(value), 1);
    Object.assign(this.num, textStyles[font], { size: height });
    const size = large.includes(icon) ? LARGE : 1;
    this.node.setScale(size, size, size);
    this.run(timeScale, done);
  }

  /** Pops up, stands for a moment, and rises as it fades. The faster the fight, the shorter the movements. */
  run(timeScale: number, done: () => void): void {
    const { node } = this;
    const size = node.scaleX;
    const rest = size - 0.1;
    stopTweens(node);
    node.opacity = 255;
    node.setScale(0.1, 0.1, size);
    tween(node)
      .to(0.1 / timeScale, { scale: size + 0.5 })
      .to(0.2 / timeScale, { scale: rest })
      .delay(0.25)
      .by(0.3 / timeScale, { y: RISE })
      .start();
    tween(node)
      .delay(0.4 / timeScale)
      .to(0.9, { opacity: 0 })
      .call(done)
      .start();
  }
}
