/*
 * Keeps one node per prefab path and puts it on the layer its class names. The first opening loads
 * the prefab and calls back later; further ones reuse the node and call back before open returns.
 * Removing a screen only hides or detaches it, so its node lives on until destroyAll.
 */
import { resources } from '#engine/bundles';
import { Node } from '#engine/node';
import { Widget } from '#engine/ui/widget';
import { CCError } from '#startup/cc-log';
import { instanceOf } from '#state/prefab-manage';
import { type BaseUI, LayerType } from './base-ui';

type ScreenClass = typeof BaseUI;

/** Opens screens by their class, each once, on layers of its own. */
export class UIManager {
  readonly layerNameToNode = new Map<LayerType, Node>();
  readonly prefabToNode = new Map<string, Node>();

  constructor(readonly root: Node) {
    for (const name of Object.values(LayerType)) {
      const layer = new Node(name);
      layer.layer = root.layer;
      root.addChild(layer);
      layer.addComponent(Widget, { left: 0, right: 0, top: 0, bottom: 0 });
      this.layerNameToNode.set(name, layer);
    }
  }

  open({ prefabPath, layerType }: ScreenClass, _argument: unknown, opened: (node: Node) => void): void {
    if (!prefabPath) throw new Error('prefabPath must be not empty');
    const known = this.prefabToNode.get(prefabPath);
    if (!known) {
      void this.#load(prefabPath, layerType, opened);
      return;
    }
    known.active = true;
    // Only a detached screen needs its layer again; a hidden one has kept its place.
    if (!known.parent) this.layerNameToNode.get(layerType)?.addChild(known);
    opened(known);
  }

  /** The screen is remembered either way. */
  remove({ prefabPath }: ScreenClass, detach = false): void {
    const node = this.prefabToNode.get(prefabPath);
    if (!node) return;
    if (detach) node.removeFromParent();
    else node.active = false;
  }

  destroyAll(): void {
    // Detached screens hang under no layer, so they have to be destroyed one by one from the map.
    for (const node of this.prefabToNode.values()) node.destroy();
    this.prefabToNode.clear();
  }

  async #load(path: string, layerType: LayerType, opened: (node: Node) => void): Promise<void> {
    const prefab = await resources.load('prefab', path);
    if (prefab instanceof Error) {
      CCError('screen:', prefab);
      return;
    }
    // The root may end during loading. The prefab is then released and nobody is called back.
    if (this.root.ending) {
      resources.release(prefab);
      return;
    }
    // Asked for twice while it was on its way.
    const node = this.prefabToNode.get(path) ?? instanceOf(prefab);
    // Of two openings under way, the first to arrive makes and stores the node; the second finds
    // it, and both callers get the same one.
    if (!this.prefabToNode.has(path)) {
      this.layerNameToNode.get(layerType)?.addChild(node);
      this.prefabToNode.set(path, node);
    }
    opened(node);
  }
}
