import type { Node } from '#engine/node';
import { Sprite } from '#engine/ui/sprite';
import { activityKind, hasActivityDot } from '#state/activities';
import { hasDot } from '#state/dots';
import { entranceDot } from '#state/entrance-dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { Play } from '../play/bench';

/** A way in that calls the player. */
export interface Call {
  name: string;
  isRed: boolean;
  /** Texts beside the red points and arrows behind it; nothing where a look was all that it called for. */
  behind: string[] | undefined;
}

type Way = Pick<Call, 'name'> & { dot: () => boolean | 'up'; open: () => void; waits: () => boolean };

const functions: Way[] = Object.values(Functions).map(id => ({
  get name() {
    return sysData.sysFuncOpen.getFuncOpenCfg(id)?.name ?? String(id);
  },
  dot: () => sysData.sysFuncOpen.IsOpenFunction(id) && sysData.sysFuncOpen.hasScreen(id) && entranceDot(id),
  open: () => sysData.sysFuncOpen.goHome(id),
  waits: () => hasDot(id),
}));

const activities = (): Way[] =>
  [...(playerData.activityData?.activityMap.values() ?? [])]
    .filter(({ actType }) => activityKind(actType))
    .map(activity => ({
      name: sysData.sysActivity.activityConfigs.get(activity.actId)?.name ?? String(activity.actId),
      dot: () => hasActivityDot(activity),
      open: () => void playerData.activityData.activityListView?.gotoActivity(activity.actId),
      waits: () => hasActivityDot(activity),
    }));

/** Goes through every way in that has a red point or an arrow. */
export async function followCalls(play: Play): Promise<Call[]> {
  const calls: Call[] = [];
  for (const { name, dot, open, waits } of [...functions, ...activities()]) {
    const answer = dot();
    if (!answer) continue;
    open();
    await play.run(1.5);
    calls.push({ name, isRed: answer === true, behind: waits() ? marksIn(play) : undefined });
    sysData.sysFuncOpen.closeHomeTopView();
    await play.run(0.3);
  }
  return calls;
}

const isMarker = (node: Node): boolean =>
  ['kit/dot', 'kit/up'].includes(node.getComponent(Sprite)?.frame?.name ?? '') && node.activeInScene;

/** In all that lies over the home screen. */
function marksIn(play: Play): string[] {
  const found: string[] = [];
  for (const view of [...viewManage.layer0.children.slice(1), ...viewManage.layer1.children]) {
    view.walk(node => {
      if (isMarker(node)) found.push(captionOf(play, node));
    });
  }
  return found;
}

/** The nearest text. */
function captionOf(play: Play, marker: Node): string {
  for (let node = marker.parent; node; node = node.parent) {
    const text = play.text(node).trim();
    if (text) return text.slice(0, 20);
  }
  return '';
}
