/*
 * Plays the chat as a user would, against a game server that the test can reach into. `open`
 * starts the game, enters a channel and brings in bob, a second player who speaks straight to the
 * server and shows what others hear. The tests tap, type and drag, let game time pass with
 * play.run, and then compare the records of the view, its drawn rows and what bob heard. Faults
 * are planned just before the request they are meant to hit, so the order of those lines matters.
 */
import { expect, onTestFinished, test } from 'vitest';
import { ArenaFightView } from '#battle/ui/arena-fight-view';
import { game } from '#engine/game';
import { FightCard } from '#features/chat/cards/fight-card';
import { ChatItem } from '#features/chat/screen/chat-item';
import { ChatTimeItem } from '#features/chat/screen/chat-time-item';
import { ChatInputMode, type ChatView } from '#features/chat/screen/chat-view';
import { TalkItem } from '#features/chat/screen/talk-item';
import { refused } from '#host/answer';
import { host } from '#host/current';
import type { Recorder } from '#host/services';
import { contextOf } from '#server/context';
import { sayIn } from '#server/people/chat';
import { townsfolkOf } from '#server/people/townsfolk';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { cardText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { startPlay } from '#tests/play/bench';
import { lift, press } from '#tests/play/screen';
import { ChatFaceItem } from '#ui/common/chat/chat-face-item';
import { ChatEnterItem } from '#ui/home/info/chat-bar';
import { viewManage } from '#ui/views/view-manage';

const { WORLD, SINGLE, CROSS, TEAM, IN_TEAM } = ChannelType;
const { TeamCopy } = CommonTeamType;

/** A grown player in the chat. */
async function open(channel: string) {
  const play = await startPlay();
  // The level is changed on the server's side, so the game has to be reloaded before the client
  // knows of it.
  play.player.info.level = 60;
  await play.reload();
  await play.tap(game.scene.getComponentInChildren(ChatEnterItem)!.chatRow, 0.5);
  await play.tap(`chatView/${channel}`, 0.5);
  const view = viewManage.getViewByName('ChatView') as ChatView;
  const bob = new Friend(play, 'bob');
  bob.player.info.level = 60;
  // Goes past bob's screen directly to the server; toPlayerId matters for private talk and stays 0
  // elsewhere.
  const say = (type: number, content: string, toPlayerId = 0) =>
    bob.ask('area.areaHandler.chat', { type, content, toPlayerId, voice: '' });
  const write = async (text: string) => {
    // Waits out the pause between two messages. Without it the second of two quick calls would get
    // the tip '发言CD中' instead of being sent.
    await play.run(4);
    await play.type(view.editBox, text);
    await play.tap('chatView/发送', 0.5);
  };
  return { play, view, bob, say, write };
}

/**
 * Only rows that are active in the scene count, so an index here need not be the same as one in
 * view.messages.records.
 */
const items = (view: ChatView) =>
  view.scrollViewChat.node.getComponentsInChildren(ChatItem).filter(({ node }) => node.activeInScene);
/**
 * Reads the record and not the row, and gives undefined while the channel is empty.
 */
const last = (view: ChatView) => view.messages.records.at(-1)?.content;

test('two players talk in the world, and words that nobody got say so', async () => {
  const { play, view, bob, say, write } = await open('世界');
  // The tag has to reach bob exactly as typed, neither stripped nor escaped.
  await write('大家好<b>');
  expect(bob.heard('onChat').at(-1)).toMatchObject({ content: '大家好<b>', fromId: play.player.id });
  say(WORLD, '你好呀');
  await play.run(0.5);
  // Picks out the two sentences, because townsfolk may talk in the same channel. Two hits mean
  // that the player's own message is listed once.
  const both = view.messages.records.filter(({ content }) => content === '大家好<b>' || content === '你好呀');
  expect(both).toHaveLength(2);
  expect(game.scene.getComponentInChildren(ChatEnterItem)!.chatLab.text).toContain('你好呀');

  play.server.faults.plan('area.areaHandler.chat', { refuse: 520 });
  await write('听得见吗');
  // A refused message stays in the list and its row shows the unsent mark.
  expect([last(view), items(view).some(({ unsent }) => unsent?.active)]).toEqual(['听得见吗', true]);

  // Said, but the answer was lost: after the next login the channel tells the truth.
  play.server.faults.plan('area.areaHandler.chat', 'cut');
  await write('还在吗');
  await play.run(3);
  // The copy shown while sending and the one the server kept must end up as a single record.
  expect(view.messages.records.filter(({ content }) => content === '还在吗')).toHaveLength(1);

  const chooseFace = () => play.tap(view.faces.node.getComponentInChildren(ChatFaceItem)!, 0.3);
  view.faces.open();
  // Together with the 3 seconds above this makes 4, enough for the pause after the last message.
  await play.run(1);
  await chooseFace();
  // A face travels as its id between two @ signs, and a successful choice closes the panel.
  expect([last(view), view.faces.node.active]).toEqual([expect.stringMatching(/^@\d+@$/), false]);
  view.faces.open();
  await play.run(0.3);
  await chooseFace();
  // The second choice comes too soon, so nothing is sent and the panel stays open.
  expect([play.text('tipsNode'), view.faces.node.active], 'he can choose again').toEqual(['发言CD中', true]);
});

test('whoever changes tabs quickly sees his own words once', async () => {
  const { play, view, write } = await open('世界');
  await write('有人吗');
  // With the answer held back, requests for records overlap with the changes of channel that
  // follow.
  play.server.faults.plan('area.areaHandler.getChatRecord', { delay: 400 });
  // Nothing is awaited between the changes, so answers for channels already left can still be
  // under way when the last one is opened.
  for (const channel of [CROSS, WORLD, CROSS, WORLD]) view.updateChannel(channel);
  await play.run(2);
  expect(view.messages.records.filter(({ content }) => content === '有人吗')).toHaveLength(1);
});

test('a neighbour answers, and what was read is no longer new', async () => {
  const { play, view, write, say } = await open('私聊');
  const [neighbour] = townsfolkOf(contextOf(play.player), play.player);
  view.talks.onClickFriendChat({ showInfo: { id: neighbour!.id, name: neighbour!.info.name } });
  await play.run(0.3);
  await write('你好');
  // Two records are needed: the player's greeting and the answer to it.
  await play.until(() => view.messages.records.length > 1, 'he answers');
  // The answer came while its talk was open, so it counts as read.
  expect(playerData.chatData.checkPriveChatRedPoint()).toBe(false);
  say(SINGLE, '有空吗', play.player.id);
  await play.run(0.5);
  // bob's message belongs to another talk: the open one keeps its 2 records, and the red point
  // reports the new one.
  expect([view.messages.records.length, playerData.chatData.checkPriveChatRedPoint()]).toEqual([2, true]);
  view.onClickBtn(null, '7');
  await play.run(0.5);
  const talks = view.scrollViewSingle.node.getComponentsInChildren(TalkItem);
  // The talk with the latest message stands first.
  expect(talks.map(({ lastLab }) => lastLab.text)[0]).toBe('有空吗');
  await play.tap(talks[0]!.node, 0.5);
  // Opening the talk is what clears the red point.
  expect([last(view), playerData.chatData.checkPriveChatRedPoint()]).toEqual(['有空吗', false]);
});

test('nothing is lost or overtaken while the chat asks how red packets stand', async () => {
  const { play, view, bob, say } = await open('世界');
  // Holds back the answer on how the packets stand, which opens a gap for other messages to slip
  // into.
  const slow = () => play.server.faults.plan('area.areaHandler.redpacketList', { delay: 1000 });
  const said = (count: number) => view.messages.records.slice(-count).map(({ content }) => content);
  const packet = cardText(ChatMsgType.RED_PACKET, { redPacketData: { id: 1, cfgId: 1, playerId: 5 } });
  slow();
  // sayIn speaks on the server itself, so the packet card needs no purchase or gift before it.
  sayIn(contextOf(bob.player), WORLD, bob.player, packet);
  say(WORLD, '快来抢');
  await play.run(2);
  // The plain message arrived while the packet was still being asked about, yet it must stay
  // behind it.
  expect(said(2)).toEqual([expect.stringContaining('redPacketData'), '快来抢']);

  slow();
  // Loads the open channel afresh, so that the next two messages fall into the time of waiting.
  view.updateChannel(WORLD, undefined, true);
  await play.run(0.3);
  view.speech.say('来了');
  await play.run(0.1);
  say(WORLD, '晚了');
  await play.run(2);
  // The player's own words and bob's both survive the reload, in the order in which they were
  // said.
  expect(said(3)).toEqual(['快来抢', '来了', '晚了']);
});

test('who has written while the connection was lost is not missed', async () => {
  const { play, view, say } = await open('世界');
  const { id } = play.player;
  view.close();
  // bob has to write between the loss and the return of the connection, so that no push can reach
  // the player.
  gameApi.gameSocket?.disconnect();
  await play.run(0.1);
  say(SINGLE, '在吗', id);
  gameApi.gameSocket?.tryReconnect();
  await play.run(2);
  // The chat view is closed all the while, so the message must be noticed without it.
  expect(playerData.chatData.checkPriveChatRedPoint()).toBe(true);
});

test('a card goes where its kind may go', async () => {
  const { play, view, bob } = await open('世界');
  view.close();
  const data = { lv: 2, teamId: 3, num: 1, maxNum: 3 };
  let isShared = false;
  sysData.sysChat.openShareModeChatView(ChatMsgType.COPY_INVITE, { data }, CROSS, () => {
    isShared = true;
  });
  await play.run(0.5);
  await play.tap('chatView/发送', 0.5);
  // The card may not go to this channel: bob hears nothing there, and the callback has not run.
  expect([isShared, bob.heard('onChat').filter(({ type }) => type === CROSS)]).toEqual([false, []]);
  // The pending card survives the change of channel and can be sent from the next one.
  await play.tap('chatView/组队', 0.5);
  await play.tap('chatView/发送', 0.5);
  expect(isShared).toBe(true);
  expect(bob.heard('onChat').at(-1)).toMatchObject({
    type: TEAM,
    content: cardText(ChatMsgType.COPY_INVITE, { data }),
  });

  // Without a guild it is offered where it can go.
  const skills = { data: [1101], name: '甲', soluType: 1 };
  sysData.sysChat.openShareModeChatView(ChatMsgType.SOLUTION, skills);
  // Longer than the pause after the last card, which would otherwise hold this one back.
  await play.run(5);
  await play.tap('chatView/发送', 0.5);
  expect(bob.heard('onChat').at(-1)).toMatchObject({ type: WORLD, fromId: play.player.id });
});

test('a duel that somebody has shared can be seen again', async () => {
  const { play, view, bob, say } = await open('世界');
  // bob fights the player, and the record's time goes into the card that points to this duel.
  const { record } = bob.ask('area.arenaHandler.detailFight', { targetId: play.player.id });
  const shared = { battleType: 1, dtMill: record!.dtMill, targetId: bob.player.id };
  say(WORLD, cardText(ChatMsgType.BATTLE, { data: shared }));
  await play.run(1);
  const card = items(view).at(-1)!.node.getComponentInChildren(FightCard)!;
  // bob stands first because he began the fight.
  expect([card.nicks.map(({ text }) => text), card.playButton.active]).toEqual([
    [bob.player.info.name, play.player.info.name],
    true,
  ]);
  await play.tap(card.playButton, 0.5);
  const fight = () => game.scene.getComponentInChildren(ArenaFightView);
  // Waits for the callback that skips the fight, since it is called by hand below.
  await play.until(() => !!fight()?.jumpCb, 'the fight is shown');
  // Said while the fight covers the chat, to see that the chat keeps listening.
  say(WORLD, '精彩');
  await play.run(0.5);
  fight()!.jumpCb?.();
  await play.run(0.5);
  // Skipping removes the fight and brings back the chat, with the message that came meanwhile.
  expect([fight(), view.node.activeInScene, last(view)]).toEqual([null, true, '精彩']);
});

test('who reads earlier messages stays there, and sees when they were written', async () => {
  const { play, view, say } = await open('世界');
  // Two pairs, each a second apart, with 1798 seconds between them, then 30 messages from 30
  // seconds ago down to 1. That is enough to make the list scroll.
  const ages = [5400, 5399, 3601, 3600, ...Array.from({ length: 30 }, (_, i) => 30 - i)];
  const now = getSecond();
  view.messages.updateChatInfoList(
    ages.map(age => ({ type: WORLD, content: `${age}，`.repeat(9), dtMill: now - age })),
  );
  await play.run(0.5);
  const { scrollViewChat: scroll } = view;
  // A freshly filled list rests at its end, with the newest message in sight.
  expect(scroll.offset.y).toBeCloseTo(scroll.maxOffset.y, 0);
  await play.drag(scroll, 0, -900);
  await play.drag(scroll, 0, -900);
  // While the list still glides its offset changes by itself, and the comparison below would fail
  // for that reason.
  await play.until(() => !scroll.isAutoScrolling(), 'the list rests');
  const before = scroll.offset.y;
  say(WORLD, '新消息');
  await play.run(0.5);
  // The message is added to the records without moving the reader by even a pixel.
  expect([scroll.offset.y, last(view)]).toEqual([before, '新消息']);
  scroll.scrollToTop();
  await play.run(0.3);
  const times = view.node.getComponentsInChildren(ChatTimeItem).filter(({ node }) => node.activeInScene);
  expect(times).toHaveLength(2);
});

test('the channel of a team comes and goes with it', async () => {
  const { play, view, write } = await open('世界');
  gameApi.teamApi.reqCreateTeam(0, TeamCopy);
  await play.run(0.5);
  await play.tap('chatView/副本队伍', 0.5);
  // The number of a team's channel is IN_TEAM plus the kind of team, which is why the check after
  // leaving compares with IN_TEAM.
  expect(view.curChannel).toBe(IN_TEAM + TeamCopy);
  await write('出发');
  expect(view.messages.records.map(({ content }) => content)).toEqual(['出发']);
  // Team talk takes another route than area.areaHandler.chat, so the fault has to be planned for
  // this one.
  play.server.faults.plan('cross.crossTeamHandler.broadcastTeam', { refuse: 520 });
  await write('等等我');
  // Others have no such mark.
  expect(items(view).flatMap(({ unsent }) => unsent?.active ?? [])).toEqual([false, true]);
  gameApi.teamApi.reqExitTeam(0, TeamCopy);
  await play.run(0.5);
  // Leaving the team moves the player out of its channel and takes the button away.
  expect([view.curChannel > IN_TEAM, play.find('chatView/副本队伍')]).toEqual([false, undefined]);
});

test('what a player says aloud is heard by those for whom it is meant', async () => {
  // A plain tone stands for speech.
  const talk = Int16Array.from({ length: 18_000 }, (_, i) => 9000 * Math.sin(i / 5));
  let samples = talk;
  let isAllowed = false;
  // `samples` and `isAllowed` are read at each call, so the test changes what is recorded and
  // permitted by assigning to them.
  const recorder: Recorder = {
    isOffered: async () => true,
    allow: async () => (isAllowed ? { ok: true, value: {} } : refused('')),
    start: async () => ({ ok: true, value: { stop: async () => ({ ok: true, value: samples }) } }),
  };
  const { play, view, bob } = await open('世界');
  // Without a recorder in the host the button is not offered.
  expect(view.speakKeyImg.active).toBe(false);
  view.close();
  Object.assign(host, { recorder });
  // The host is shared, so the recorder is removed even when the test fails.
  onTestFinished(() => void Object.assign(host, { recorder: undefined }));
  // Each call returns a newly opened view; the one before has to be closed first.
  const chat = async () => {
    await play.tap(game.scene.getComponentInChildren(ChatEnterItem)!.chatRow, 0.5);
    await play.tap('chatView/世界', 0.5);
    return viewManage.getViewByName('ChatView') as ChatView;
  };

  // Refused, the button goes.
  const first = await chat();
  await play.tap(first.speakKeyImg, 0.2);
  expect([first.speakKeyImg.active, first.rightDownType]).toEqual([false, ChatInputMode.CHAT]);
  first.close();
  isAllowed = true;
  const second = await chat();
  await play.tap(second.speakKeyImg, 0.2);
  expect(second.rightDownType).toBe(ChatInputMode.SPEAK);

  const heard = () => bob.heard('onChat').filter(({ fromId, voice }) => fromId === play.player.id && voice);
  // Presses the button for a second after waiting out the pause between messages; `up` is how far
  // the finger moves upwards meanwhile.
  const hold = async (up = 0) => {
    await play.run(4);
    await play.drag(second.speakBtn, 0, up, 1);
    await play.run(0.3);
  };
  await hold();
  // A voice message has no text, and its voice begins with the length in seconds, here 3, before a
  // comma.
  expect(heard()).toMatchObject([{ content: '', voice: expect.stringMatching(/^3,/) }]);
  // Letting go far above the button drops the recording.
  await hold(400);
  samples = talk.slice(0, 2000);
  await hold();
  // Neither the dropped recording nor the one of 2000 samples, which is too short, was sent.
  expect(heard()).toHaveLength(1);
  samples = new Int16Array(200_000);
  const finger = press(second.speakBtn);
  await play.run(10.5);
  // The finger is still down: the long recording went out by itself, as 10 seconds.
  expect(heard().map(({ voice = '' }) => voice.split(',')[0])).toEqual(['3', '10']);
  lift(finger.x, finger.y);

  // A tap plays it to its end, and another channel ends it at once.
  const own = items(second).at(-2)!;
  expect(own.audioDuration.text).toBe('3″');
  await play.tap(own.tapVoice, 1);
  expect(audioManage.isVoicePlaying).toBe(true);
  await play.run(2);
  // After 1 + 2 seconds the message of 3 seconds has ended without a second tap.
  expect(audioManage.isVoicePlaying).toBe(false);
  await play.tap(own.tapVoice, 1);
  second.updateChannel(CROSS);
  expect(audioManage.isVoicePlaying).toBe(false);

  samples = talk;
  play.server.faults.plan('area.areaHandler.chat', { refuse: 520 });
  await hold();
  // Townsfolk talk there, too.
  const said = items(second).filter(({ unsent }) => unsent);
  expect(said.at(-1)!.unsent!.active).toBe(true);
  // Now the server keeps the message, but its answer does not arrive.
  play.server.faults.plan('area.areaHandler.chat', 'cut');
  await hold();
  await play.run(3);
  // After the new login the refused recording is gone, and the one whose answer was lost is there
  // once.
  expect(second.messages.records.filter(({ voice }) => voice)).toHaveLength(1);

  // A length without sound counts as expired, while text that yields no voice cannot be played.
  // The last one also tries a very long string.
  for (const [voice, tip] of [
    ['7', '语音已过期'],
    ...['3,AAAA', '<b>', '9'.repeat(100_000)].map(text => [text, '这条语音无法播放'] as const),
  ] as const) {
    sayIn(contextOf(bob.player), CROSS, bob.player, '', bob.player, { voice });
    await play.run(3);
    await play.tap(items(second).at(-1)!.tapVoice, 0.1);
    expect([audioManage.isVoicePlaying, play.find(tip)]).toEqual([false, expect.anything()]);
  }
});

test('hostile words and names harm nobody', async () => {
  const { play, view, bob } = await open('世界');
  // Markup left open, control and direction characters, great length, half of a surrogate pair,
  // the word null, and a card whose body is null.
  const tricks = [
    '<color=#f00>',
    '\u0000\u202e甲',
    '长'.repeat(5000),
    '\ud83d',
    'null',
    '{"type":7,"buyData":null}',
  ];
  for (const trick of tricks) {
    // The name is set before speaking, so each trick is tried as sender and as text at once.
    bob.player.info.name = trick;
    sayIn(contextOf(bob.player), WORLD, bob.player, trick, bob.player);
    // The same text also goes into the fields that a packet card shows.
    const packet = { cfgId: 1, name: trick, head: trick, gets: [{ name: trick }] };
    sayIn(
      contextOf(bob.player),
      WORLD,
      bob.player,
      cardText(ChatMsgType.RED_PACKET, { redPacketData: packet }),
    );
    const mail = { msgId: -1, strlist: [trick] };
    sayIn(contextOf(bob.player), WORLD, bob.player, cardText(ChatMsgType.GVG_NOTICE, { gvgData: mail }));
    await play.run(0.2);
  }
  // Without this an empty list would let the loop below pass without checking a single row.
  expect(items(view).length).toBeGreaterThan(0);
  // Even the name and text of 5000 letters must wrap or be cut instead of widening a row.
  for (const { node } of items(view)) expect(node.width).toBeLessThan(600);
});
