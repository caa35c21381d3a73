import { Component } from '#engine/component';
import { clipsOf } from '#engine/motion/node-animation';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import { playerData } from '#state/player-data';
import { loadUIRole, setSprite } from '#state/utils';
import { Branch } from '#ui/kit/branch';
import { Medallion } from '#ui/kit/medallion';

/** Seconds from one chapter to the next. */
const WALK = 2;

const RUN = 'run';

/** Ten chapters on their map, and the hero, who walks from one to the next. */
export class ChapterItem extends Component {
  map_bg = ref(Sprite);
  /** In their order, and the ways between them. */
  chapter_nodes = refs(Medallion);
  ways = refs(Branch);
  hero_node = ref(Node);
  /** Where the hero comes from when he enters the map. */
  zeroNode = ref(Node);
  cur_idx = 0;
  next_idx = 0;
  /** The hero is there. */
  closeCallback: (() => void) | null = null;

  override start(): void {
    for (const [i, { label }] of this.chapter_nodes.entries()) label.text = `${i + 1} - 1`;
  }

  /** Chapters count from 1 on each map. From the last one he walks onto the next map. */
  setData(from: number, to: number, picture: string): void {
    const { chapter_nodes: points, hero_node, zeroNode } = this;
    void setSprite(this.map_bg, picture);
    const isNew = from === points.length && to === 1;
    this.cur_idx = isNew ? 0 : Math.min(from, points.length);
    this.next_idx = Math.min(to, points.length);
    for (const [i, point] of points.entries()) {
      point.locked = i + 1 > this.next_idx;
      point.chosen = i + 1 === this.next_idx;
    }
    for (const [i, way] of this.ways.entries()) way.lit = i + 1 < this.next_idx;
    const start = points[this.cur_idx - 1]?.node ?? zeroNode;
    hero_node.active = true;
    hero_node.setPosition(start.x, start.y);
    void this.loadModel(points[this.next_idx - 1]!.node);
  }

  async loadModel({ x, y }: Readonly<Vec2>): Promise<void> {
    const { hero_node } = this;
    const { equipSkinSet } = playerData.role._roleData;
    const model = await loadUIRole(playerData.getNewModel(playerData.getRoleId(), equipSkinSet), hero_node);
    if (!this.valid) return;
    // Without a figure there is still a way to go.
    this.scheduleOnce(() => model?.valid && clipsOf(model)?.crossFade(RUN));
    const { x: width, y: height } = hero_node.scale;
    hero_node.setScale(hero_node.x > x ? -Math.abs(width) : Math.abs(width), height);
    tween(hero_node)
      .to(WALK, { x, y })
      .call(() => this.call_back())
      .start();
  }

  call_back(): void {
    this.hero_node.active = false;
    this.closeCallback?.();
  }
}
