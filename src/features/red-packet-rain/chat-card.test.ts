import { beforeEach, expect, test, vi } from 'vitest';
import { cardOfType, isGrey } from '#features/chat/tests/built-card';
import { type Ports, usePorts } from '#startup/connection/ports';
import { gameApi } from '#startup/game-api';
import { ChatMsgType } from '#state/public-def/chat';
import { put } from '#state/testing/stage';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import { ChatRedPacketRainItem } from './chat-card';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
  usePorts({ showTips: (text: string) => void stage.tips.push(text) } as Ports);
});

test('a rain of red packets is asked for once, and is over with its round', async () => {
  const records = new Map<number, object>();
  const actRedPacketRainData = {
    getActRedPacketRainData: (id: number) => records.get(id),
    setActRedPacketRainData: (id: number, record: object) => void records.set(id, record),
    getRedPacketRainCurrRound: () => 2,
    checkCurrRoundIsGaming: () => false,
  };
  put({ actRedPacketRainData });
  // At first the server knows no such activity; the answer is changed after the first tap.
  const requestActivityData = vi.fn<() => Promise<object | undefined>>().mockResolvedValue(undefined);
  Object.assign(gameApi, { activityApi: { requestActivityData } });
  const card = await cardOfType(ChatRedPacketRainItem, {
    type: ChatMsgType.HONGBAO_ACT,
    data: { activityId: 4 },
  });
  await card.onclickJoin();
  requestActivityData.mockResolvedValue({});
  await card.onclickJoin();
  await card.onclickJoin();
  expect(stage.tips).toEqual(['活动已结束', '本轮红包雨已结束', '本轮红包雨已结束']);
  // The first tap stores nothing, so the second asks again. The third finds the stored record and
  // makes no request.
  expect(requestActivityData).toHaveBeenCalledTimes(2);
  expect(isGrey(card.joinBtn)).toBe(true);
});
