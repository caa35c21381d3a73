/*
 * Turns the two aura maps of the run into a row of signs and explains the one that is tapped. At
 * the start the display leaves its refresh with the game as buffUpdateCB, and each call draws one
 * sign for each key of each map. A sign keeps only its key and side; a tap hands both back to the
 * display, which reads the amount from the maps at that moment.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { openness } from '../run/damage';
import type { TDGameCtrl } from '../run/td-game-ctrl';
import { run } from '../run/td-game-data';
import { TDBuffAttrKey } from './buffs/td-buff';

/** By their keys, from 1. */
const names = ['攻击', '生命', '攻速', '防御', '暴击', '爆伤', '技能加伤', 'boss加伤', '移速'];

const Target = { allies: 0, enemies: 1 } as const;

/** The auras of the stage as signs, each explained by a tap. */
export class TDBuffDisplay extends Component {
  buffItem = ref(Prefab);
  tdBuffLayout = ref(Node);
  buffTips = ref(Node);
  buffName = ref(Label);
  buffDesc = ref(RichText);

  override start(): void {
    const game = run()?.tdGameCtrl;
    if (game) game.buffUpdateCB = this.refresh;
    this.buffTips.active = false;
  }

  /**
   * The position in this array is the side, so the order must agree with Target: 0 for allies, 1
   * for enemies.
   */
  #maps() {
    const { myBuffs, myBuffs2 } = run().tdGameCtrl ?? ({} as Partial<TDGameCtrl>);
    return [myBuffs, myBuffs2];
  }

  refresh = (): void => {
    // The keys are sorted as numbers, since a plain sort would put 10 before 2.
    const entries = this.#maps().flatMap((map, target) =>
      [...(map?.keys() ?? [])].sort((a, b) => a - b).map(key => ({ key, target })),
    );
    showRows(this.tdBuffLayout, this.buffItem, entries, TDBuffItem, (item, { key, target }) => {
      item.init(key, target);
      item.onclickCallback = this.#explain;
    });
  };

  #explain = (key: number, target: number): void => {
    const value = this.#maps()[target]?.get(key) ?? 0;
    const name = names[key - 1] ?? '';
    const isDefence = key === TDBuffAttrKey.DEFENCE;
    // Apart from defence, 1000 stands for one percent: 25000 reads 25.00%.
    const amount = isDefence ? String(value) : `${(value / 1000).toFixed(2)}%`;
    const hurt = isDefence ? `,敌人受到的伤害增加 ${(openness(value) * 100).toFixed(2)}%` : '';
    this.buffName.text = name;
    this.buffDesc.text = `${target === Target.allies ? '提升友军' : '降低敌人'}${amount}${name}${hurt}`;
    this.buffTips.active = true;
  };

  hideBuffTips(): void {
    this.buffTips.active = false;
  }
}

export class TDBuffItem extends Component {
  icon = ref(Sprite);
  onclickCallback: ((key: number, target: number) => void) | null = null;
  #key = 0;
  #target = 0;

  init(key: number, target: number): void {
    this.#key = key;
    this.#target = target;
    // Keys begin at 1 and rows at 0, hence the step back.
    const icon = sysData.sysTowerDefend.tdAttrInfoConfig[key - 1]?.icon;
    if (icon) void setSprite(this.icon, DRD.icon.skillicon + icon);
  }

  onclickBuff(): void {
    this.onclickCallback?.(this.#key, this.#target);
  }
}
