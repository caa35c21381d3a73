import type { FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import type { FightRecord } from '#messages/records/fight-record';

/** Seconds: for the players to see who stands there, and who has won. */
const BEFORE = 1.6;
const AFTER = 3;

/** Shows a fight that the server has decided; `ended` runs once, however it comes to its end. */
export async function showDuel(record: FightRecord, title: string, ended: () => void): Promise<void> {
  const field = await ffManage.load(record);
  const end = () => endFight(field, ended);
  const screen = field.node.getComponentInChildren(ArenaFightView);
  if (screen) {
    screen.changeTitle(title);
    screen.jumpCb = end;
    screen.timeOverCb = end;
  }
  field.finishCallback = () => field.scheduleOnce(end, AFTER);
  await field.wait(BEFORE);
  field.pause = false;
  field.autoCamera = false;
}

function endFight(field: FF, ended: () => void): void {
  if (field.node.ending) return;
  field.node.destroy();
  ended();
}
