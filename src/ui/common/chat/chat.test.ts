import { beforeEach, expect, test, vi } from 'vitest';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { put, putTables } from '#state/testing/stage';
import { builtNode, frames, seconds } from '#tests/ui-scene';
import { startUiStage, type UiStage } from '#tests/ui-stage';
import { ChatFaceItem } from './chat-face-item';
import type { CommonChatView } from './common-chat-view';
import { CommonDanmu } from './common-danmu';
import { CommonMarquee } from './common-marquee';

const faces = [1, 2, 3].map(id => ({ id, picture: 'emoji/fox', name: '' }));
let stage: UiStage;

beforeEach(async () => {
  stage = await startUiStage();
  putTables({
    sysChat: {
      getFaceRefs: (type: number) => faces.slice(type),
      getFaceUrl: () => 'emoji/fox',
      getFaceType: (id: number) => id,
    },
    sysCard: { confConstRef: { game2ChatCD: 5 } },
  });
});

test('a face goes to the opponent, and the next one has to wait', async () => {
  const requestCrossEmotion = vi.fn(async () => {});
  put({ minigameCardData: { chatCdTime: 0, requestCrossEmotion } });
  const pick = async (type: number) => {
    const view = await stage.open<CommonChatView>('view/home/common/common_chat_view');
    await frames(1);
    view.onClickFaceType(null, String(type));
    expect(view.faceBtnSelectBgNode.map(({ active }) => active)).toEqual([type === 1, type === 2]);
    view.faceContent.children[0]!.getComponent(ChatFaceItem)!.onClick();
    return view.node.ending;
  };
  expect([await pick(1), await pick(2)]).toEqual([true, true]);
  expect([requestCrossEmotion.mock.calls, stage.tips]).toEqual([[[2]], ['发言CD中']]);
  stage.wait(5);
  await pick(2);
  expect(requestCrossEmotion).toHaveBeenLastCalledWith(3);
  const view = await stage.open<CommonChatView>('view/home/common/common_chat_view');
  overallEventTarget.emit('MinigameCardIntoBattle');
  expect(view.node.ending).toBe(true);
});

test('messages fly one after the other and are gone behind the edge', async () => {
  const lanes = await builtNode('view/home/common/common_danmu');
  const danmu = lanes.getComponent(CommonDanmu)!;
  const before = lanes.children.length;
  const flying = () =>
    lanes.children.slice(before).map(node => node.getComponentInChildren(Label)?.text ?? 'face');
  danmu.init(1, 200);
  for (const text of ['一', '@7@', '@二', '@']) danmu.addDanmu({ text });
  seconds(0.9);
  expect(flying()).toEqual([]);
  seconds(0.2);
  const [first] = lanes.children.slice(before);
  expect(flying()).toEqual(['一']);
  expect(danmu.shotingPoints.map(({ y }) => y)).toContain(first!.y);
  expect(first!.x).toBeGreaterThan(lanes.width / 2 - 20);
  seconds(1);
  await frames(3);
  seconds(2);
  expect(flying()).toEqual(['一', 'face', '@二', '@']);
  seconds(1);
  expect(flying()).toEqual(['face', '@二', '@']);
  seconds(5);
  expect(flying()).toEqual([]);
});

test('news run through one after the other', async () => {
  const marquee = (await builtNode('view/home/common/common_marquee')).getComponent(CommonMarquee)!;
  await frames(1);
  overallEventTarget.emit('ShowMarquee', '甲');
  overallEventTarget.emit('ShowMarquee', '乙乙');
  const room = marquee.marqueeLb.node.parent!.width;
  const time = room / 30;
  seconds(time - 0.5);
  expect(marquee.marqueeLb.text).toBe('甲');
  seconds(1);
  expect([marquee.marqueeLb.text, marquee.marqueeRoot.active]).toEqual(['乙乙', true]);
  seconds(time);
  expect(marquee.marqueeRoot.active).toBe(false);
});
