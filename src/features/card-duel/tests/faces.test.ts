/*
 * Drives the face picker with stubbed tables and a mocked request, choosing faces one after
 * another against a cooldown of five seconds. The stage clock and the recorded tips show whether a
 * choice was sent or refused.
 */
import { expect, test, vi } from 'vitest';
import { overallEventTarget } from '#state/overall-event-target';
import { put, putTables } from '#state/testing/stage';
import { frames } from '#tests/ui-scene';
import { startUiStage } from '#tests/ui-stage';
import { ChatFaceItem } from '#ui/common/chat/chat-face-item';
import type { CommonChatView } from '../common-chat-view';

/**
 * The table stub slices this list by type, so type 1 begins with face 2 and type 2 with face 3.
 */
const faces = [1, 2, 3].map(id => ({ id, picture: 'emoji/fox', name: '' }));

test('a face goes to the opponent, and the next one has to wait', async () => {
  const stage = await startUiStage();
  putTables({
    sysChat: { getFaceRefs: (type: number) => faces.slice(type), getFaceUrl: () => 'emoji/fox' },
    sysCard: { confConstRef: { game2ChatCD: 5 } },
  });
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
  // The picks run in order, the second inside the cooldown. The window closes both times, though
  // one request goes out.
  expect([await pick(1), await pick(2)]).toEqual([true, true]);
  expect([requestCrossEmotion.mock.calls, stage.tips]).toEqual([[[2]], ['发言CD中']]);
  stage.wait(5);
  await pick(2);
  expect(requestCrossEmotion).toHaveBeenLastCalledWith(3);
  const view = await stage.open<CommonChatView>('view/home/common/common_chat_view');
  // A battle that begins closes the picker without a choice.
  overallEventTarget.emit('MinigameCardIntoBattle');
  expect(view.node.ending).toBe(true);
});
