import type { Node } from '#engine/node';
import { sysData } from '#state/sys-data';
import { EntryRail } from '#ui/home/side/entry-rail';

/** Where on the home screen the function of a preview has its button; empty when it has none. */
export function pathOf(previewId: number): string {
  const { activityFunctionPreviewConfigs, activityFunctionPreviewPathConfigs } = sysData.sysActivity;
  const { animationPath = '' } = activityFunctionPreviewConfigs.get(previewId) ?? {};
  return activityFunctionPreviewPathConfigs.get(Number.parseInt(animationPath, 10))?.name ?? '';
}

function below(node: Node, name: string): Node | undefined {
  let found: Node | undefined;
  node.walk(each => {
    if (each !== node && each.name === name) found ??= each;
  });
  return found;
}

/** Buttons change their places when a side of the screen folds: any node may lie between two names of the path. */
export function nodeAt(home: Node, path: string): Node | undefined {
  return path.split('/').reduce<Node | undefined>((node, name) => node && below(node, name), home);
}

/** What stands for a button that is folded away. */
export function inSight(button: Node): Node {
  if (button.activeInScene) return button;
  for (let node = button.parent; node; node = node.parent) {
    const rail = node.getComponent(EntryRail);
    if (rail) return rail.openBtn;
  }
  return button;
}
