import { resources } from '#engine/bundles';
import type { Node } from '#engine/node';
import { BatchPool } from '#engine/pools';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { instanceOf } from '#state/prefab-manage';
import { effectSize } from './effect-size';
import { HpTips } from './hp-tips';
import { destroyAfter, placeUnder, resize } from './placing';
import type { IconType, NumType } from './tip-kinds';

/** Made at once, and whenever none is free. */
const BATCH = 10;

/** What floats over the units of all fights: numbers and words, which wait here to be used again, and short effects. */
class HpTipsCache {
  pool: BatchPool<Node> | null = null;

  /** The first ones come with their prefab. */
  getHpTips(callback: (tip: Node) => void): void {
    if (this.pool) callback(this.pool.alloc());
    else void this.#load(callback);
  }

  async #load(callback: (tip: Node) => void): Promise<void> {
    const prefab = await resources.load('prefab', 'view/home/battle/hp_item');
    if (prefab instanceof Error) {
      CCError('战斗中飘字的缓冲池 : ', prefab);
      return;
    }
    this.pool ??= new BatchPool(
      () => instanceOf(prefab),
      BATCH,
      tip => tip.destroy(),
    );
    callback(this.pool.alloc());
  }

  fireHpTips(tip: Node): void {
    if (!tip.ending) this.pool?.giveBack(tip);
  }

  /** `place` puts the number over its unit. The value is negative for damage and positive for healing. */
  showTips(
    parent: Node | null,
    place: (tip: Node) => void,
    icon: IconType,
    num: NumType,
    timeScale: number,
    value: number,
  ): void {
    if (!parent) return;
    this.getHpTips(tip => {
      if (parent.ending) {
        this.fireHpTips(tip);
        return;
      }
      place(tip);
      placeUnder(parent, tip);
      const done = () => {
        tip.removeFromParent();
        this.fireHpTips(tip);
      };
      tip.getComponent(HpTips)!.showTips(icon, num, done, timeScale, value);
    });
  }

  /** After a restart, which lets go of all that was loaded. */
  clear(): void {
    this.pool?.destroy();
    this.pool = null;
  }

  showAddHp(unit: Node, effect: number): void {
    void this.showEffect(unit, effect === 1 ? 'fx_buff_8' : 'fx_buff_9');
  }

  /** The same effect never plays twice at a time on one unit. */
  async showEffect(unit: Node, name: string): Promise<void> {
    if (unit.child(name)) return;
    const prefab = await resources.load('prefab', DRD.effect.buffPath + name);
    if (prefab instanceof Error) {
      CCError('buff特效 : ', prefab);
      return;
    }
    if (unit.ending || unit.child(name)) return;
    const effect = instanceOf(prefab);
    resize(effect, effectSize(unit));
    effect.setPosition(0, 0.4, 0.4);
    placeUnder(unit, effect);
    destroyAfter(effect, 1);
  }
}

export const hpTipsCache = new HpTipsCache();
