import { application } from '#engine/application';
import { bundleOf } from '#engine/bundles';
import type { Node } from '#engine/node';
import { NodePool } from '#engine/pools';
import { instantiate, type Prefab } from '#engine/prefab';
import { BUNDLE } from '../board/grid-place-helper';
import type { ComingMonster } from '../state/tf-game-data';
import { TFBullet } from './tf-bullet';
import type { TFFightMgr } from './tf-fight-mgr';
import { TFMonster } from './tf-monster';

/** They come above and below the gate in turns, ever further away from it. */
const SLOTS = 10;
const SLOT = 30;

/** Those on the field, and those that wait to be used again. */
export class Monsters {
  nodes: Node[] = [];
  /** The last id that was given. */
  #monsterAddId = 0;
  #bornIndex = 0;
  readonly #poolMonsters = new Map<string, NodePool>();
  readonly #prefabs = new Map<string, Prefab>();

  constructor(readonly fight: TFFightMgr) {}

  get all(): readonly TFMonster[] {
    return this.nodes.map(node => node.getComponent(TFMonster)!);
  }

  /** False when one of the models is missing. */
  async load(models: ReadonlySet<string>): Promise<boolean> {
    const missing = [...models].filter(model => !this.#prefabs.has(model));
    const paths = missing.map(model => `monster/${model}`);
    const loaded = await bundleOf(BUNDLE).loadAll('prefab', paths);
    if (loaded instanceof Error) return false;
    for (const [i, model] of missing.entries()) this.#prefabs.set(model, loaded[i]!);
    return true;
  }

  /** Ids count anew with each wave. */
  restart(): void {
    this.removeAllMonster();
    this.#monsterAddId = 0;
    this.#bornIndex = 0;
  }

  add({ ref: row, extra }: ComingMonster): void {
    const { marks, nodeBornPos, nodeField } = this.fight;
    const side = this.#bornIndex % 2 === 0 ? -1 : 1;
    const away = SLOT * (this.#bornIndex + application.random()) * side;
    this.#bornIndex = (this.#bornIndex + 1) % SLOTS;
    const node = this.#poolOf(row.model).get() ?? instantiate(this.#prefabs.get(row.model)!);
    node.setPosition(nodeBornPos.x + 10 - 40 * application.random(), nodeBornPos.y + away);
    this.#monsterAddId++;
    node.getComponent(TFMonster)!.initMonster(this.#monsterAddId, row, extra, marks.getInfoBar());
    nodeField.addChild(node);
    this.nodes.push(node);
  }

  put(monster: TFMonster): void {
    monster.leave();
    this.nodes = this.nodes.filter(node => node !== monster.node);
    this.#poolOf(monster.ref!.model).put(monster.node);
  }

  /** With the shots that are on their way to them. */
  removeAllMonster(): void {
    for (const monster of this.all) this.put(monster);
    for (const shot of this.fight.nodeField.getComponentsInChildren(TFBullet)) shot.recycle();
  }

  clear(): void {
    for (const pool of this.#poolMonsters.values()) pool.clear();
  }

  #poolOf(model: string): NodePool {
    const pool = this.#poolMonsters.get(model) ?? new NodePool();
    this.#poolMonsters.set(model, pool);
    return pool;
  }
}
