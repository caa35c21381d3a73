/*
 * Lets two players meet on one server, each in a browser context of his own, and checks that what
 * one does in the chat reaches the other: a text, a recorded voice and a red packet. Both accounts
 * are written to the players' file before the site starts, and the steps build on each other in
 * one long test.
 */
import { expect, test } from 'vitest';
import { HandClock } from '../../server/hand-clock';
import { GameServer } from '../../server/server';
import { file } from '../../server/storage';
import { Friend } from '../../server/testing/friend';
import { startSite } from './page';

/** The townsfolk have no such red packet to give away. */
const PACKET = '传奇红包';
const LEVEL = 60;

/**
 * Runs before the site's own server starts on the same file, so this temporary one is closed at
 * the end.
 */
const { openGame } = startSite(players => {
  const clock = new HandClock(Date.now());
  const server = new GameServer({ clock: clock.server, storage: file(players) });
  for (const name of ['ann', 'bob']) {
    const friend = new Friend({ server, clock }, name);
    Object.assign(friend.player.info, { name, level: LEVEL });
    // The first week is over, whose sign-in would open over the chat.
    const days = Object.fromEntries(Array.from({ length: 7 }, (_, day) => [day, 2]));
    Object.assign(friend.player, { firstDays: { days, last: 0 } });
    friend.leave();
  }
  server.close();
});

test('two players in two browsers talk and speak, and one opens the red packet of the other', async () => {
  const open = (account: string) => openGame({ width: 375, height: 667, account });
  const [ann, bob] = await Promise.all([open('ann'), open('bob')]);
  for (const player of [ann, bob]) {
    await player.tapFor('chatRow', 'chatView/世界');
    await player.tapFor('chatView/世界', 'chatView/editBox');
  }
  await ann.type('chatView/editBox', '有人在吗');
  await ann.tapFor('chatView/发送', 'scrollViewChat/有人在吗');
  await bob.placeOf('scrollViewChat/有人在吗');

  await bob.tapFor('chatView/speakKeyImg', 'chatView/speakBtn');
  // Two seconds of holding make a recording long enough for `loudestSound`, which passes over
  // sounds shorter than one, and long enough to catch a beep of the fake microphone.
  await bob.hold('chatView/speakBtn', 'chatView/speakNotifications', 2000);
  const voice = 'scrollViewChat/audioDuration';
  await ann.placeOf(voice);
  // Not awaited yet: `start` must be replaced before the tap plays the voice, and the promise
  // settles only afterwards.
  const loudest = ann.page.evaluate(loudestSound);
  await ann.tap(voice);
  expect(await loudest).toBeGreaterThan(0.1);

  const card = `scrollViewChat/${PACKET}`;
  await ann.tapFor('chatView/红包', `redPacketView/${PACKET}`);
  await ann.tapFor(`redPacketView/${PACKET}`, 'redPacket_unopened/发红包');
  await ann.tapFor('redPacket_unopened/发红包', card);
  await bob.tapFor(card, 'redPacket_details/bob');
  await bob.keepScreenshot('red-packet');
  // The sender's own card now leads to the details too, with the name of the one who opened it.
  await ann.tapFor(card, 'redPacket_details/bob');
}, 120_000);

/** Of the next sound of a second or more, which must be no music: from 0 to 1. */
function loudestSound(): Promise<number> {
  // Replaced on the prototype, so it catches sounds from whichever audio context plays them. The
  // sound still starts as usual; looping ones count as music.
  const sounds = AudioBufferSourceNode.prototype;
  const { start } = sounds;
  return new Promise(resolve => {
    sounds.start = function (...when) {
      start.apply(this, when);
      const { buffer, loop } = this;
      if (buffer && buffer.duration >= 1 && !loop)
        resolve(buffer.getChannelData(0).reduce((most, value) => Math.max(most, value)));
    };
  });
}
