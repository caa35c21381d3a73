import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { pick, setLayer, setSprite } from '#state/utils';

interface DanmuEntry {
  /** A text, or the number of a face between two "@". */
  text: string;
}

const FACE = /^@(.*\d.*)@$/s;
/** Design units, by the type of the face. */
const faceWidths: Record<number, number> = { 2: 102 };
const FACE_WIDTH = 154;

/** Short messages that fly across the screen, one after the other. */
export class CommonDanmu extends Component {
  /** The lanes; only their heights count. */
  shotingPoints = refs(Node);
  danmuTextItem = ref(Prefab);
  danmuFaceItem = ref(Prefab);
  _danmuQueue: DanmuEntry[] = [];
  /** Design units a second. */
  _speed = 200;
  /** What has left last in each lane, and its width. */
  readonly #latest = new Map<Node, { node: Node; width: number }>();

  /** One message leaves each `interval` seconds. */
  init(interval: number, speed: number): void {
    this._speed = speed;
    this.schedule(this.#release, interval);
  }

  addDanmu(entry: DanmuEntry): void {
    this._danmuQueue.push(entry);
  }

  checkDanmuQueue(): void {
    const entry = this._danmuQueue.shift();
    if (entry) void this.shotingDanmu(entry);
  }

  async shotingDanmu({ text }: DanmuEntry): Promise<void> {
    const face = FACE.exec(text)?.[1]?.replace(/\D/g, '');
    const node = instantiate(face ? this.danmuFaceItem : this.danmuTextItem);
    setLayer(node, this.node);
    node.active = false;
    this.node.addChild(node);
    const width = face ? await showFace(node, Number(face)) : showText(node, text);
    if (node.ending) return;
    const lane = this.#chooseLane();
    this.#latest.set(lane, { node, width });
    const distance = this.node.width + width;
    node.setPosition(distance / 2, lane.y);
    node.active = true;
    tween(node)
      .by(distance / this._speed, { x: -distance })
      .call(() => node.destroy())
      .start();
  }

  /** Any, but where there is a choice none in which the message would cover the one before it. */
  #chooseLane(): Node {
    const isFree = (lane: Node) => {
      const latest = this.#latest.get(lane);
      return !latest?.node.valid || latest.node.x + latest.width / 2 <= this.node.width / 2;
    };
    const free = this.shotingPoints.filter(isFree);
    return pick(free) ?? pick(this.shotingPoints)!;
  }

  #release = (): void => this.checkDanmuQueue();
}

/** Both answer the width. */
function showText(node: Node, text: string): number {
  const label = node.getComponentInChildren(Label);
  if (!label) return 0;
  label.text = text;
  label.layoutNow();
  return label.node.width;
}

async function showFace(node: Node, face: number): Promise<number> {
  const { sysChat } = sysData;
  const picture = sysChat.getFaceUrl(face);
  if (picture) await setSprite(node.getComponentInChildren(Sprite), DRD.icon.faceIcon + picture);
  return faceWidths[sysChat.getFaceType(face) ?? 0] ?? FACE_WIDTH;
}
