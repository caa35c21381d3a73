/*
 * Runs the flying messages and the marquee on a built scene, stepping time by hand and reading
 * what the labels show. Each test builds its own nodes on a stage that is started anew.
 */
import { beforeEach, expect, test } from 'vitest';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { putTables } from '#state/testing/stage';
import { builtNode, frames, seconds } from '#tests/ui-scene';
import { startUiStage } from '#tests/ui-stage';
import { CommonDanmu } from './common-danmu';
import { CommonMarquee } from './common-marquee';

const faces = [1, 2, 3].map(id => ({ id, picture: 'emoji/fox', name: '' }));

beforeEach(async () => {
  await startUiStage();
  putTables({
    sysChat: {
      getFaceRefs: (type: number) => faces.slice(type),
      getFaceUrl: () => 'emoji/fox',
      getFaceType: (id: number) => id,
    },
  });
});

test('messages fly one after the other and are gone behind the edge', async () => {
  const lanes = await builtNode('view/home/common/common_danmu');
  const danmu = lanes.getComponent(CommonDanmu)!;
  // Children that are there before the first message are not messages, so `flying` skips them.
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
  // The first to enter is the first to leave, and the others keep their order.
  expect(flying()).toEqual(['face', '@二', '@']);
  seconds(5);
  expect(flying()).toEqual([]);
});

test('news run through one after the other', async () => {
  const marquee = (await builtNode('view/home/common/common_marquee')).getComponent(CommonMarquee)!;
  await frames(1);
  // Both come at once, so the second has to wait for the first.
  overallEventTarget.emit('ShowMarquee', '甲');
  overallEventTarget.emit('ShowMarquee', '乙乙');
  const room = marquee.marqueeLb.node.parent!.width;
  const time = room / 30;
  // Half a second before `time` the first news still shows, half a second after it the second
  // does.
  seconds(time - 0.5);
  expect(marquee.marqueeLb.text).toBe('甲');
  seconds(1);
  expect([marquee.marqueeLb.text, marquee.marqueeRoot.active]).toEqual(['乙乙', true]);
  seconds(time);
  expect(marquee.marqueeRoot.active).toBe(false);
});
