/*
 * Hands out nodes for shots and takes them back, with one pool for each kind. A node is built from
 * its prefab only when its pool has none, and a reused one keeps its old state until initBullet()
 * is called.
 */
import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import { NodePool } from '#engine/pools';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { TFBulletType } from './skills';

/** Shots that wait to be fired again. */
export class TFBulletMgr extends Component {
  static instance: TFBulletMgr | null = null;
  pfBullet = ref(Prefab);
  pfCannonBall = ref(Prefab);
  pfSaw = ref(Prefab);
  pfLaser = ref(Prefab);
  pfBomb = ref(Prefab);
  pools: NodePool[] = [];

  override onLoad(): void {
    TFBulletMgr.instance = this;
    this.pools = Object.values(TFBulletType).map(() => new NodePool());
  }

  override onDestroy(): void {
    // Another manager may have registered itself by now, and its entry must stay.
    if (TFBulletMgr.instance === this) TFBulletMgr.instance = null;
    for (const pool of this.pools) pool.clear();
    this.pools = [];
  }

  get(kind: TFBulletType = TFBulletType.Bullet): Node {
    // The order has to be that of TFBulletType: index 2 is the saw in both.
    const prefabs = [this.pfBullet, this.pfCannonBall, this.pfSaw, this.pfLaser, this.pfBomb];
    return this.pools[kind]!.get() ?? instantiate(prefabs[kind]!);
  }

  put(node: Node, kind: TFBulletType = TFBulletType.Bullet): void {
    this.pools[kind]?.put(node);
  }
}
