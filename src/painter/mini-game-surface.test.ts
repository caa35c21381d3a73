import '#host/fill-gaps';
import { CanvasTextMetrics } from 'pixi.js';
import { expect, test, vi } from 'vitest';
import { application } from '#engine/application';
import { AudioClip } from '#engine/asset';
import '#engine/components';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { AudioSource } from '#engine/sound';
import { EditBox } from '#engine/ui/edit-box';
import { weChatHost } from '#host/wechat';
import { weChatStandIn } from '#tests/hosts/wechat';
import { miniGameSurface } from './mini-game-surface';

function start() {
  const standIn = weChatStandIn();
  const host = weChatHost(standIn.api);
  // Even a known path comes as a promise, so no sound reaches the host within the call that plays
  // it.
  const pathOf = async (source: string) => `bundles/${source}`;
  const surface = miniGameSurface({ stage: host.stage!, size: () => host.device.info(), pathOf });
  const scene = game.loadScene('test');
  const add = (x: number, y: number) => {
    const node = new Node('node');
    node.setSize(100, 100);
    node.setPosition(x, y);
    scene.addChild(node);
    return node;
  };
  return { ...standIn, surface, add };
}

test('the canvas has as many pixels as are seen, and touches reach what lies under the finger', () => {
  const { surface, touch, add } = start();
  // 780 pixels for 390 units make a ratio of 2, and 1688 pixels stand for 844 units.
  expect([surface.canvas.width, surface.canvas.height]).toEqual([780, 1688]);
  // 390 screen units show the design width of 750. The game ends above the phone's round corners.
  const scale = 750 / 390;
  const heard: string[] = [];
  // Touches count y from the top, nodes from the bottom: a finger at 100 lands at 810 - 100 = 710.
  const node = add(50 * scale, (810 - 100) * scale);
  for (const event of ['touch-start', 'touch-end', 'touch-cancel'] as const) {
    node.on(event, ({ x, y }) => heard.push(`${event} ${Math.round(x / scale)} ${Math.round(y / scale)}`));
  }
  touch('start', 50, 100);
  touch('end', 60, 110);
  // The node is about 52 screen units wide, so a touch 250 units beside it must not be heard.
  touch('start', 300, 100);
  expect(heard).toEqual(['touch-start 50 710', 'touch-end 60 700']);
});

test('texts have room above and below their line, though the host tells only how wide they are', () => {
  start();
  // 20 × 0.98 = 19.6 above the line and 20 × 0.28 = 5.6 below.
  const { ascent, descent } = CanvasTextMetrics.measureFont('bold 20px sans-serif');
  expect([ascent, descent]).toEqual([expect.closeTo(19.6), expect.closeTo(5.6)]);
});

test('the host’s keyboard writes into the box that the player has touched last', () => {
  const { add, type, endTyping, enter, manners } = start();
  const [first, second] = [add(100, 100), add(300, 100)].map(node => node.addComponent(EditBox));
  game.step(0.01);
  first!.text = '冒险';
  first!.maxLength = 3;
  first!.edit();
  expect(manners.optionsOf('showKeyboard')[0]).toMatchObject({ defaultValue: '冒险', maxLength: 3 });
  // Four characters against a limit of three: the box keeps the first three, whatever the host's
  // keyboard shows.
  type('冒险者们');
  second!.edit();
  type('甲');
  endTyping('甲乙');
  expect([first!.text, second!.text, first!.editing, second!.editing]).toEqual([
    '冒险者',
    '甲乙',
    false,
    false,
  ]);
  const entered: string[] = [];
  // Reads the text during the event, which proves that it is in place before listeners hear of it.
  second!.node.on('text-entered', () => entered.push(second!.text));
  second!.edit();
  enter('乙');
  expect([entered, second!.editing]).toEqual([['乙'], false]);
});

test('music goes on when the player comes back or a call is over, unless it was paused', async () => {
  const { add, manners, endInterruption } = start();
  const music = add(0, 0).addComponent(AudioSource, { loop: true });
  music.clip = new AudioClip('song', 'resources/sound/song.wav', 60);
  music.play();
  const played = () => manners.optionsOf('playSound').length;
  // The host is asked to play only once the path has come, hence the wait.
  await vi.waitFor(() => expect(played()).toBe(1));
  application.emit('show');
  expect(played()).toBe(2);
  endInterruption();
  expect(played()).toBe(3);
  // A paused sound still gets the call to go on, but its own flag keeps it from playing.
  music.pause();
  application.emit('show');
  endInterruption();
  expect(played()).toBe(3);
  music.stop();
  application.emit('show');
  expect(played()).toBe(3);
});

test('a sound stopped before its file has come stays silent', async () => {
  const { add, manners } = start();
  const source = add(0, 0).addComponent(AudioSource);
  const clip = new AudioClip('tap', 'resources/sound/tap.wav', 1);
  source.playOneShot(clip);
  await vi.waitFor(() => expect(manners.optionsOf('playSound')).toHaveLength(1));
  expect(manners.optionsOf('playSound')).toEqual([{ src: 'bundles/resources/sound/tap.wav' }]);
  source.playOneShot(clip);
  // Nothing is awaited since the second play, so its path cannot have come before the node goes.
  source.node.destroy();
  game.step(0.01);
  // Waiting for a count of 1 would succeed at once; only a pause gives an unwanted second sound
  // time to show up.
  await new Promise(resolve => setTimeout(resolve, 10));
  expect(manners.optionsOf('playSound')).toHaveLength(1);
});
