import type { Node } from '#engine/node';
import type { IconType, NumType } from './tip-kinds';

/** What floats over the units of a fight: numbers, words and short effects. */
export interface HpTipsCache {
  /** `place` puts the number over its unit. The value is negative for damage and positive for healing. */
  showTips(
    parent: Node | null,
    place: (tip: Node) => void,
    icon: IconType,
    num: NumType,
    timeScale: number,
    value: number,
  ): void;
  showAddHp(unit: Node, effect: number): void;
  showEffect(unit: Node, name: string): void;
}

const nothing = () => {};

/** Shows nothing until the screen of the fight plugs its own in. */
export let hpTipsCache: HpTipsCache = { showTips: nothing, showAddHp: nothing, showEffect: nothing };

export function useHpTips(next: HpTipsCache): void {
  hpTipsCache = next;
}
