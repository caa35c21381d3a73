import { endListening } from '#engine/emitter';
import { CCLog } from '#startup/cc-log';
import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent, type ViewObject } from '#ui/views/view-object';
import { BossFault } from '../faults';
import type { WildBossRow } from '../rows';

const tips: Readonly<Record<number, string>> = {
  [BossFault.unknown]: '没有怪物配置',
  [BossFault.full]: '争夺人数已满，无法进入',
  [BossFault.fallen]: 'BOSS复活中',
  [BossFault.inside]: '重复进入场景',
};

const news = ['WildBossEnter', 'WildBossFight', 'WildBossQuit', 'WildBossUpdate'] as const;
const listener = {};

/** Others come and fight while the view is on its way: what this returns tells it of them. */
function hearMeanwhile(): () => void {
  endListening(listener);
  const heard: (() => void)[] = [];
  const hear = <Type extends (typeof news)[number]>(type: Type) =>
    overallEventTarget.on(
      type,
      (...told) => heard.push(() => overallEventTarget.emit(type, ...told)),
      listener,
    );
  for (const type of news) hear(type);
  return () => {
    endListening(listener);
    for (const tell of heard) tell();
  };
}

/** To where the boss is fought, in place of the view that the player comes from. Answers why he could not go in. */
export async function enterBoss(
  row: WildBossRow,
  from: ViewObject | null = null,
  left: () => void = () => {},
): Promise<number | undefined> {
  const tellMeanwhile = hearMeanwhile();
  const result = await gameApi.bossApi.crosswildBossHandlerenter(row.id, 0);
  const room = replyOf(result);
  if (!room) {
    endListening(listener);
    const { errorCode = 0 } = result.data ?? {};
    CCLog('进入失败 : ', result);
    if (outcomeOf(result) === 'refused' && tips[errorCode]) viewManage.showTips(tips[errorCode]);
    // The server has not heard that he left the last one.
    if (errorCode === BossFault.inside) void gameApi.bossApi.crosswildBossHandlerquit();
    return errorCode;
  }
  const shown = await viewManage.shortLoad(DRD.viewObject.wildboss_mine, view => {
    view.setEventCallback(event => event === ViewEvent.close && left());
    view.show(from);
    view.init(row, { ...room, players: room.players ?? [] });
    tellMeanwhile();
  });
  if (!shown) {
    endListening(listener);
    // Who stays there unseen could go to no other boss.
    void gameApi.bossApi.crosswildBossHandlerquit();
    left();
  }
  return undefined;
}
