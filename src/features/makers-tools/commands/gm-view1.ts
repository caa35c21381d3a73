/*
 * Sends a typed command name and its raw parameter text to the server through `setGm` and tells
 * the outcome in a tip. The fight command goes further: its answer is parsed as a record, loaded
 * as a field and run as a duel. The callback of the duel opens the result view, whose replay runs
 * the same record again.
 */
import { runDuel } from '#battle/field/duel';
import type { FF } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import type { FightRecord } from '#messages/records/fight-record';
import { CCLog } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';

/** Its answer is a fight to be shown. */
const FIGHT = 'fightMonsterRecord';

/** Any command, with its parameters as they are typed. */
export class GMView1 extends ViewObject {
  id = ref(EditBox);
  num = ref(EditBox);

  async onclickADD(): Promise<void> {
    const method = this.id.text;
    const { code, data } = await gameApi.boxApi.setGm(method, this.num.text);
    if (code !== MsgCode.OK) {
      viewManage.showTips('添加失败');
      return;
    }
    viewManage.showTips('请重新登陆刷新数据');
    if (method !== FIGHT) return;
    CCLog('GM cmd:', data.result);
    // `result` is itself JSON text inside the answer, so it needs a parse of its own.
    await this.testFF(JSON.parse(data.result ?? '{}') as FightRecord);
  }

  /**
   * A replay comes back here with the same record, so each run asks `ffManage` to load it anew.
   */
  async testFF(record: FightRecord): Promise<void> {
    const field: FF = await ffManage.load(record);
    runDuel(field, '决斗中...', () => this.showResult(record));
    const screen = field.node.getComponentInChildren(ArenaFightView);
    // A fight without an end has no result to show.
    if (screen) screen.timeOverCb = () => field.node.destroy();
  }

  showResult(record: FightRecord): void {
    viewManage.open(DRD.viewObject.playerDuelResult, view => {
      view.replay = () => this.testFF(record);
      view.initView(record);
    });
  }
}
