import { bundleOf, resources } from '#engine/bundles';
import type { Node } from '#engine/node';
import { gameApi } from '#startup/game-api';
import { instanceOf } from '#state/prefab-manage';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';

/**
 * What views show when they are only looked at, by their paths. A sample fills its view as an opener would, and may show
 * it too, where that has to come first. A prefab that is no view is in the scene by then and comes as a node.
 */
export type Samples = Record<string, (opened: never) => unknown>;

const files = import.meta.glob<Samples>(['./samples/*.ts', '../features/*/tests/*samples.ts'], {
  eager: true,
  import: 'default',
});
const samples: Samples = Object.assign({}, ...Object.values(files));

export const samplePaths = (): string[] => Object.keys(samples);

/** Paths of other bundles begin with the name of theirs: `samples/room`. */
function load(path: string) {
  if (resources.has('prefab', path)) return resources.load('prefab', path);
  const [bundle = '', ...rest] = path.split('/');
  return bundleOf(bundle).load('prefab', rest.join('/'));
}

/** Opens any prefab over the home screen, in place of what was open. */
export async function openSample(path: string): Promise<Node> {
  viewManage.closeAllView();
  // Some stay for a while.
  for (const node of viewManage.layer0.children.slice(1)) {
    node.getComponent(ViewObject)?.hide();
    node.destroy();
  }
  viewManage.layer1.destroyAllChildren();
  // Activities keep the records of their samples.
  gameApi.activityApi.requestActivityData = async () => undefined;
  const prefab = await load(path);
  if (prefab instanceof Error) throw prefab;
  const node = instanceOf(prefab);
  const view = node.getComponent(ViewObject);
  const fill = samples[path] as ((opened: ViewObject | Node) => unknown) | undefined;
  if (!view) {
    viewManage.layer1.addChild(node);
    await fill?.(node);
    return node;
  }
  view.viewManage = viewManage;
  await fill?.(view);
  if (!node.parent && !node.ending) await view.show();
  return node;
}
