/*
 * Loads the standby screen when asked, keeps one copy of it under `sysNode`, found by its name,
 * and has it refresh its figures.
 */
import { resources } from '#engine/bundles';
import type { Component } from '#engine/component';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { instanceOf } from '#state/prefab-manage';
import { viewManage } from '../../views/view-manage';

const NAME = 'System_Standby';

interface Standby extends Component {
  updateInfo(): void;
}

/** Saves power while the player looks away. Over an open view nothing happens. */
export async function showSystemStandby(): Promise<void> {
  const { layer0, sysNode } = viewManage;
  if (layer0.children.length > 1) return;
  const prefab = await resources.load('prefab', DRD.viewObject.systemStandby);
  if (prefab instanceof Error) {
    CCError('systemStandby:', prefab);
    return;
  }
  // Loading takes time, and `sysNode` may have begun to end meanwhile.
  if (sysNode.ending) return;
  // Looked up after the wait, so of two overlapping calls the second finds the node of the first.
  if (!sysNode.child(NAME)) {
    const node = instanceOf(prefab);
    node.name = NAME;
    viewManage.setSysNodeParent(node);
  }
  const screen = sysNode.child(NAME)!.components.find(part => 'updateInfo' in part) as Standby | undefined;
  screen?.updateInfo();
}
