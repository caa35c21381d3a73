import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { changeNumToK } from '#state/utils';
import { MonsterKind, type TDMonsterCtrl } from './td-monster-ctrl';

/** As many show at a time; the oldest gives way. */
const MOST = 12;
const SECONDS = 0.7;
const RISE = 60;

/** What hits are worth, where it matters: the critical ones, and all against bosses and elites. */
export class TDHurtTexts extends Component {
  hurtText = ref(Prefab);
  #next = 0;

  show({ node: { x, y }, height, type }: TDMonsterCtrl, damage: number, isCritical: boolean): void {
    if (type === MonsterKind.usual && !isCritical) return;
    const text = this.node.children[this.#next] ?? instantiate(this.hurtText);
    if (!text.parent) this.node.addChild(text);
    this.#next = (this.#next + 1) % MOST;
    text.getComponentInChildren(Label)!.text = `-${changeNumToK(damage, 1)}`;
    stopTweens(text);
    text.setPosition(x, y + height / 2);
    text.setScale(isCritical ? 1.2 : 0.9);
    text.opacity = 255;
    tween(text)
      .to(SECONDS, { y: y + height / 2 + RISE, opacity: 0 }, 'quadIn')
      .start();
  }
}
