import { sysData } from '#state/sys-data';
import { TDGameScheduledTask } from '../run/td-game-scheduled-task';
import { openInRun } from '../views/open';

const CROWD = 99;
/** Far more than anybody deals with. */
const LASTING = 1e15;

/** A run with as many monsters as it takes, and three pets on each seat. */
export default async function crowdedRun(): Promise<void> {
  const { sysPet, sysTowerDefend } = sysData;
  const view = await new Promise<Parameters<Parameters<typeof openInRun<'towerDefendMainView'>>[1]>[0]>(
    resolve => openInRun('towerDefendMainView', resolve),
  );
  view.show();
  view.init(sysTowerDefend.tdChapterConfig[0]!, 0);
  const { tdGameCtrl: field } = view;
  for (const type of [1, 2, 3, 4, 5, 6, 7, 8, 9, 10]) {
    for (let i = 0; i < 3; i++) field.addHero(field.node, sysPet.findById(11_006 + type * 100)!);
  }
  const [row] = field.towerDefendWaveConfig;
  for (let i = 0; i < CROWD; i++) {
    const id = 1 + (i % 10);
    const monster = (await TDGameScheduledTask.loadRes(id))!;
    monster.init(field, row!, id, 1);
    Object.assign(monster, { hp: LASTING, maxHp: LASTING });
    field.addMonster(monster, row!);
    field.holds.release('start');
    monster.update((i * 30) / CROWD);
  }
  // No wave comes, nobody loses.
  field.isBossTime = true;
}
