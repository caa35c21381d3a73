/*
 * Checks what a player wants to say, puts it into a channel or a private talk, and gives the
 * records back. The chat service tests in turn whether the channel is open, whether the player is
 * too fast and whether the content fits; for a private talk the partner is tested too. Only then
 * does the line go out, through sayIn or tell, and features hear of it if it calls for help. Cards
 * are taken apart and written anew on the way, so what others receive is built here and not copied
 * from the request. Townsfolk add gossip and answers of their own.
 */
import { type Context, type Feature, refuse, serve } from '#server/feature';
import { isBlocked, saidIn, sayIn, talksOf, talkWith, tell } from '#server/people/chat';
import { awaitAnswer, startChatter } from '#server/people/chatter';
import { shareFight } from '#server/people/shared-fights';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { ErrorCodes } from '#startup/error-utils';
import { cardOf, cardText, faceOf, plainText } from '#state/chat-cards';
import { isRecording } from '#state/chat-voice';
import { BuyShareType, ChannelType, ChatMsgType } from '#state/public-def/chat';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { TaskConditionType } from '#state/public-def/tasks';

/** Characters. Cards hold more than anybody would type. */
const LONGEST = 100;
/**
 * Measured on the content as it was sent, while LONGEST applies to a text after plainText and
 * trim.
 */
const LONGEST_CARD = 2000;

/** Lines that a player can say in a channel within so many seconds. */
const MOST = 5;
const WITHIN = 10;

/** Of the solutions that players share: a group of skills. */
const SKILLS = 1;

/** What players can post; all other cards come from the server. */
const postable: ReadonlySet<number> = new Set([
  ChatMsgType.BATTLE,
  ChatMsgType.ASK_HELP,
  ChatMsgType.COPY_INVITE,
  ChatMsgType.SOLUTION,
  ChatMsgType.HOLY_EQUIP,
  ChatMsgType.GUILD_ASSIST,
  ChatMsgType.FISHING,
  ChatMsgType.TEAM_CHALLENGE,
  ChatMsgType.GUILD_INVATE,
  ChatMsgType.SOUL_SPRITE,
  ChatMsgType.FISHING_SHARE,
]);

/** Channels that players speak in, with the function that opens them. */
const open: Readonly<Partial<Record<number, FunctionOpenId>>> = {
  [ChannelType.WORLD]: Functions.WORLD_CHAT,
  [ChannelType.SINGLE]: Functions.PRIVATE_CHAT,
  [ChannelType.CROSS]: Functions.CROSS_CHAT,
  [ChannelType.TEAM]: Functions.TEAM_CHAT,
  [ChannelType.FAMILY]: Functions.CHAT,
  [ChannelType.TEAM_CHALLENGE]: Functions.CHAT,
};

/** The chat itself comes first. */
function checkOpen({ info }: Player, channel: number): void {
  // A channel that is not in the table is refused. NEWS is one of them, which is why the chat
  // service leaves out this check for it.
  const own = open[channel] ?? refuse('nobody can speak there', ErrorCodes.invalid_input);
  for (const id of [Functions.CHAT, own]) {
    const row = tables.FunctionOpenRef.find(({ refId }) => refId === id);
    // Only the level condition is looked at. A function with no row, or with no such condition,
    // gets level 0 and holds nobody back.
    const [, level = 0] = row?.open?.find(([kind]) => kind === TaskConditionType.value_playerLevel) ?? [];
    if ((info.level ?? 1) < level) refuse('not yet');
  }
}

/** As others may see it: a text, a face, or a card with nothing in it but what belongs there; no word beside a voice. */
function checked(content: string, voice: string, player: Player, context: Context): string {
  // The empty string stands for a voice line: the chat service sees it and attaches the recording.
  // A typed text cannot be mistaken for one, since an empty text is refused further down.
  if (voice)
    return content || !isRecording(voice) ? refuse('no fitting recording', ErrorCodes.invalid_input) : '';
  if (faceOf(content) !== undefined) return content;
  const card = cardOf(content);
  if (!card) {
    // Trimmed before it is measured, so blanks alone count as empty and blanks at the ends do not
    // use up the limit. A text of 100 characters passes, one of 101 does not.
    const text = plainText(content).trim();
    return text === '' || text.length > LONGEST ? refuse('no fitting text', ErrorCodes.invalid_input) : text;
  }
  if (!postable.has(card.type) || content.length > LONGEST_CARD) refuse('no card of players');
  if (card.type === ChatMsgType.BATTLE && card.data) shareFight(player, card.data, context);
  const { type, ...body } = card;
  // Only an explicit false refuses. A feature that has no proof for this type yields undefined and
  // has no say, but a single false from one feature is enough.
  if (context.features.some(({ provesCard }) => provesCard?.[type]?.(player, body) === false))
    refuse('the card is not true');
  return cardText(type as ChatMsgType, body);
}

/**
 * Tells the features of ASK_HELP cards that carry data; every other line ends at the first return.
 * The friend is the partner of a private talk and undefined when the call went to a channel.
 */
function callForHelp(player: Player, line: string, friend: Player | undefined, context: Context): void {
  const card = cardOf(line);
  if (card?.type !== ChatMsgType.ASK_HELP || !card.data) return;
  for (const feature of context.features) feature.calledForHelp?.(player, card.data, friend, context);
}

/** The purchase, with who has made it. */
function purchase(content: string, player: Player): string {
  const card = cardOf(content);
  if (card?.type !== ChatMsgType.BUY || !card.buyData) refuse('no news', ErrorCodes.invalid_input);
  // Only the type, id and extData are taken from the request. Name, head and role come from the
  // player, so the news names whoever has sent it.
  const { type, id, extData } = card.buyData;
  const { name, head, roleType: role_type } = player.info;
  return cardText(ChatMsgType.BUY, { buyData: { name, head, role_type, type, id, extData } });
}

/** What somebody fights with. */
function solution({ skills }: Player): string | undefined {
  // If the chosen group is missing or empty the result is undefined, not a card without skills.
  const ids = skills.groups[skills.group] ?? [];
  const data = { ids, name: '我的方案', soluType: SKILLS };
  return ids.length > 0 ? cardText(ChatMsgType.SOLUTION, { data }) : undefined;
}

/** What townsfolk have bought. */
const purchases = [
  { type: BuyShareType.FIRST_RECHAGE, id: 1 },
  { type: BuyShareType.WAR_ORDER, id: 500_001 },
  { type: BuyShareType.FUND, id: 10_001 },
] as const;

/**
 * The id picks the purchase, so the same person tells of the same one each time: id 7 gives 7 % 3
 * = 1, the WAR_ORDER entry.
 */
function boughtBy({ id, info }: Player): string {
  const { name, head, roleType: role_type } = info;
  return cardText(ChatMsgType.BUY, {
    buyData: { name, head, role_type, ...purchases[id % purchases.length] },
  });
}

/** What people say to each other. */
export default {
  entered: (player, context) => startChatter(context, player),
  gossip: [
    { channel: ChannelType.WORLD, text: solution },
    { channel: ChannelType.NEWS, text: boughtBy },
  ],
  services: [
    serve('area.areaHandler.chat', (player, { type, content, toPlayerId, voice }, context) => {
      if (type !== ChannelType.NEWS) checkOpen(player, type);
      // With no talk found between the two, this is undefined and the test for haste below lets
      // the line pass.
      const said =
        type === ChannelType.SINGLE ? talkWith(player, toPlayerId)?.said : saidIn(context, type, player);
      // The edge lies outside: at a time of 100 only lines later than 90 count. A line without
      // dtMill counts as 0 and so as long past.
      const own = said?.filter(
        ({ fromId, dtMill = 0 }) => fromId === player.id && dtMill > context.now - WITHIN,
      );
      // With four lines of his own in the window a fifth still passes; the sixth is refused.
      if (own && own.length >= MOST) refuse('too much at once', ErrorCodes.operate_too_fast);
      const line =
        type === ChannelType.NEWS ? purchase(content, player) : checked(content, voice, player, context);
      const more = line === '' ? { voice } : {};
      if (type !== ChannelType.SINGLE) {
        sayIn(context, type, player, line, player, more);
        callForHelp(player, line, undefined, context);
        return {};
      }
      const partner = context.players.find(toPlayerId);
      if (!partner || partner === player) refuse('nobody to talk to', ErrorCodes.invalid_input);
      if (isBlocked(partner, player)) refuse('is not listened to', ErrorCodes.blocked);
      // The line is told before awaitAnswer is called, so that a townsman's answer follows what it
      // answers.
      tell(context, player, partner, line, more);
      callForHelp(player, line, partner, context);
      if (isTownsman(partner)) awaitAnswer(context, partner, player);
      return {};
    }),
    serve('area.areaHandler.getChatRecord', (player, { type, startPos, endPos, targetId }, context) => {
      const talk = type === ChannelType.SINGLE ? talkWith(player, targetId) : undefined;
      // Asking for any part of a private talk marks the whole of it as read.
      if (talk) talk.unread = 0;
      // With 25 lines, positions 1 to 10 become slice(-10, 25), and 11 to 20 become slice(-20,
      // 15). A startPos of 0 is treated as 1. A private talk that does not exist gives an empty
      // list.
      const said = type === ChannelType.SINGLE ? (talk?.said ?? []) : saidIn(context, type, player);
      // Positions count from 1 for the newest, which stands last.
      return { records: said.slice(-endPos, said.length - Math.max(startPos, 1) + 1) };
    }),
    serve('area.areaHandler.getPrivateChat', (player, _, context) => ({ list: talksOf(context, player) })),
  ],
} satisfies Feature;
