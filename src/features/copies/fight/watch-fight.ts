import { BattleResult, type FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import type { Vec3 } from '#engine/vec3';
import type { FightRecord } from '#messages/records/fight-record';
import { CCLog } from '#startup/cc-log';
import { viewManage } from '#ui/views/view-manage';
import { CopyFightView } from './copy-fight-view';

/** Seconds: until they fight, and from the end to its result. */
const BEFORE = 1.6;
const AFTER = 3;

interface Watching {
  title: string;
  /** That it may last. */
  seconds: number;
  path?: string;
  /** The field is there, and nobody has moved yet. */
  loaded?(field: FF, view: CopyFightView): void;
  /** The player has watched to the end; `from` is where the first enemy stood. */
  ended?(field: FF, view: CopyFightView, from: Vec3): Promise<void>;
}

/**
 * Shows a fight that the server has decided. Resolves when the field is gone, also when the player did not wait for the
 * end, or not even for the beginning.
 */
export async function watchFight(record: FightRecord, watching: Watching): Promise<void> {
  if (!viewManage.errands.mayOpen()) return;
  const { title, seconds, path = 'fight/jarFight', loaded, ended } = watching;
  const viewOf = ({ node }: FF) => node.getComponentInChildren(CopyFightView)!;
  const show = (field: FF) => {
    const view = viewOf(field);
    const [boss] = field.B;
    if (boss) field.bindHpView(boss, view.bossHpView);
    view.bossHpView.node.active = !!boss;
    view.init(title, seconds);
    loaded?.(field, view);
  };
  const field = await ffManage.load(record, 0, show, path);
  const view = viewOf(field);
  const [boss] = field.B;
  const from = boss && { ...boss.node.worldPosition };
  view.ff = field;
  view.isStartTime = false;
  return new Promise(resolve => {
    const end = async (place?: Vec3) => {
      if (field.node.ending) return;
      if (place) await ended?.(field, view, place);
      field.node.destroy();
      resolve();
    };
    view.jumpCb = () => void end();
    view.timeOverCb = () => void end();
    field.finishCallback = result => {
      field.pause = true;
      CCLog('战斗结果:', result === BattleResult.win);
      field.scheduleOnce(() => void end(from), AFTER);
    };
    field.scheduleOnce(() => {
      field.pause = false;
      field.autoCamera = false;
    }, BEFORE);
  });
}
