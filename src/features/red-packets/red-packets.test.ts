/*
 * Tests a row of the list and a card of the chat on built view nodes, with the clock and the
 * server's answers set by the stage. `beforeEach` puts in the red packet table and its requests,
 * which the components reach through `sysData` and `gameApi`. The card test is one sequence: a
 * refusal or reply is set before the tap that uses it, while `notices` and `stage.stored` gather
 * over the whole test.
 */
import { beforeEach, expect, test } from 'vitest';
import type { RedPacketRecord } from '#messages/records/red-packet';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { NOON, putTables } from '#state/testing/stage';
import { builtNode, frames, seconds } from '#tests/ui-scene';
import { PLAYER, startUiStage, type UiStage } from '#tests/ui-stage';
import { readTables } from '../../../tools/tables/read-tables';
import { ChatRedPacketItem } from './chat-red-packet-item';
import { RedPacketApi } from './red-packet-api';
import { RedPacketDetails } from './red-packet-details';
import { RedPacketItem2 } from './red-packet-item-2';
import { SysRedPacket } from './sys-red-packet';

const GET = 'area.areaHandler.redpacketGet';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
  putTables({ sysRed: new SysRedPacket(readTables()) });
  Object.assign(gameApi, { redPackApi: new RedPacketApi() });
});

/**
 * Two shares, from somebody else, to be opened (status 3), ending the given seconds after `NOON`.
 */
const packet = (seconds: number): RedPacketRecord => ({
  id: 5,
  cfgId: 1,
  playerId: 99,
  status: 3,
  total: 2,
  invalidDt: NOON + seconds,
});

test('a packet in the list counts down, and hides its time at the end', async () => {
  const row = (await builtNode('view/red_packet/red_packet_item')).getComponent(RedPacketItem2)!;
  const tick = () => {
    // The clock and the scheduler are moved separately: the first decides what is left, the second
    // lets the tick run.
    stage.wait(1);
    seconds(1.01);
    return row.timelabel.node.active && row.timelabel.text;
  };
  row.init(packet(90));
  expect([row.timelabel.text, tick()]).toEqual(['00:01:30', '00:01:28']);
  // One second has passed, so 1 is left of the 2, and the next tick finds 0 and hides the label.
  row.init(packet(2));
  expect([row.timelabel.text, tick()]).toEqual(['00:00:01', false]);
});

test('a card takes a share, or says why there is none', async () => {
  const notices: string[] = [];
  overallEventTarget.on('UpdateRedPoint', () => notices.push('red'), stage);
  const card = (await builtNode('view/chat/cards/red_packet')).getComponent(ChatRedPacketItem)!;
  const marks = () => card.redPacketStatusList.map(({ active }) => active);
  // Ends at `NOON` itself, which is already too late, so no request goes out.
  card.init(packet(0));
  await card.onclickRedPacket();
  expect([marks(), stage.requests]).toEqual([[false, true], []]);
  card.init({ ...packet(9), playerId: PLAYER });
  expect(marks()).toEqual([true, false]);
  card.init(packet(9));
  stage.refuse(GET, ErrorCodes.red_packets_enough);
  await card.onclickRedPacket();
  expect(stage.tips).toEqual(['已过期', '今日红包领取已达上限']);

  // Others were quicker: he sees who.
  stage.refuse(GET, ErrorCodes.red_packet_gone);
  const gets = [1, 2].map(playerId => ({ playerId, name: '甲', amount: 3 }));
  stage.reply('area.areaHandler.redpacketRead', { info: { ...packet(9), gets } });
  await card.onclickRedPacket();
  await frames(5);
  const details = stage.manager.node.getComponentInChildren(RedPacketDetails)!;
  expect([marks(), details.count.text, details.prize.node.active]).toEqual([
    ...[[true, false], '已领取 2/2', false],
  ]);
  // Reading a packet neither moves the dot nor credits anything.
  expect([notices, stage.stored]).toEqual([[], []]);

  const own = { playerId: PLAYER, name: '星野', amount: 7 };
  const { rewardItem } = sysData.sysRed.findById(1)!;
  stage.reply(GET, { info: { ...packet(9), gets: [own] } });
  await card.onclickRedPacket();
  expect([marks(), notices, stage.stored]).toEqual([[true, false], ['red'], [[rewardItem, 7]]]);
  overallEventTarget.offOwner(stage);
});
