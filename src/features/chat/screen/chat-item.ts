/*
 * Draws one message: init finds the speaker, fills in his head, name and title, and then shows
 * either a card panel or the bubble with a text, a face or a voice. It can run again with another
 * message, so each step also sets or hides what the earlier one may have left. Ornament effects
 * load late and are dropped if the row has changed by then. While a voice plays, update makes its
 * sign flash.
 */
import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { Widget } from '#engine/ui/widget';
import type { ChatRecord } from '#messages/records/chat';
import type { PlayerShow } from '#messages/records/player-show';
import { CCError } from '#startup/cc-log';
import { type ChatCard, cardOf, faceOf, plainText } from '#state/chat-cards';
import { voiceOf } from '#state/chat-voice';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import type { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { isSameServer, setSprite } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { chatLineOf } from '#ui/home/info/chat-line';
import { CardPanel } from '../cards/card-panel';
import { cardFiles } from '../cards/cards';
import { FaceType } from '../rows';
import { senderOf } from '../senders';
import type { VoicePlayer } from '../voice-player';
import { type BubbleLook, bubbleLookOf, NONE } from './bubble-look';
import type { ChatView } from './chat-view';
import { textOfNotice } from './item-height';

/** Design units. */
const LONGEST_LINE = 380;
/**
 * The height of the row is worked out by getChatItemHeight, so a change of either size has to
 * agree with it.
 */
const STICKER = 100;
const FACE = 62;

/** The longer a voice message, the broader is its bubble. */
const SHORTEST_VOICE = 90;
/**
 * A voice of 10 seconds is 90 + 14 × 10 = 230 wide.
 */
const EACH_SECOND = 14;
/** Seconds between two flashes of one that plays. */
const FLASH = 0.6;

const sexes = ['emoji/male-sign', 'emoji/female-sign'] as const;

/** A message with its speaker: a text, a face, a voice or a card. */
export class ChatItem extends Component {
  commonHead = ref(CommonHead);
  nameLab = ref(Label);
  sexImg = ref(Sprite);
  playerTitle = ref(Label);
  serverName = ref(Label);
  bubble = ref(Node);
  bgicon = ref(Sprite);
  pattern1 = ref(Sprite);
  pattern2 = ref(Sprite);
  descLab = ref(Label);
  faceImg = ref(Sprite);
  /** What a voice message shows. */
  recordLayout = ref(Node);
  recordSign = ref(Sprite);
  audioDuration = ref(Label);
  tapVoice = ref(Node);
  cards = ref(Node);
  /** Only own messages can fail to arrive. */
  unsent = optional(Node);
  data: ChatRecord | null = null;
  /**
   * One panel for each card prefab, by its uuid, made when first needed and then kept hidden for
   * later messages.
   */
  readonly #panels = new Map<string, Node>();
  #voices: VoicePlayer | null = null;

  init(record: ChatRecord, view: ChatView): void {
    this.data = record;
    this.#voices = view.voices;
    const sender = senderOf(record);
    this.#showSender(sender);
    const card = cardOf(record.content);
    // A card whose type has no file, or whose prefab the view does not hold, goes on to #say and
    // appears as text.
    const file = card && cardFiles[card.type as ChatMsgType];
    const prefab = file && view.cardPrefabs.find(({ name }) => name === file);
    this.bubble.active = !prefab;
    this.cards.active = !!prefab;
    if (prefab) this.#showCard(prefab, card as ChatCard, record, view);
    else this.#say(record, sender, card);
    if (this.unsent) this.unsent.active = view.messages.isUnsent(record);
  }

  #showSender({
    id,
    name = '系统',
    head,
    skins,
    role_type = 0,
    sex = 0,
    serverId = 0,
    serverName,
  }: PlayerShow): void {
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type || 1, true, serverId);
    this.nameLab.text = plainText(name);
    // Sex counts from 1: 1 finds the male sign, 2 the female one. 0 looks at index -1, finds
    // nothing and hides the picture.
    const sign = sexes[sex - 1];
    this.sexImg.node.active = sign !== undefined;
    if (sign) void setSprite(this.sexImg, sign);
    const title = playerData.getTittle(skins)?.name ?? '';
    this.playerTitle.text = title;
    // The parent goes with the label, so that nothing around an empty title stays visible.
    this.playerTitle.node.parent!.active = title !== '';
    // Only speakers from another server get one. Without a name the number serves: server 12
    // becomes 12服.
    this.serverName.text = serverId && !isSameServer(serverId) ? (serverName ?? `${serverId}服`) : '';
  }

  // A text, a face or a voice, in the bubble that the speaker has chosen

  #say(record: ChatRecord, sender: PlayerShow, card: ReturnType<typeof cardOf>): void {
    const { content = '', voice } = record;
    const look = this.getPlayerChatBubble(sender);
    const face = faceOf(content);
    // A card or a face in the content wins over the voice. So exactly one of voice, text and face
    // is visible below.
    const isVoice = !!voice && !card && face === undefined;
    this.recordLayout.active = this.tapVoice.active = isVoice;
    this.descLab.node.active = face === undefined && !isVoice;
    this.faceImg.node.active = face !== undefined;
    if (face !== undefined) {
      const isSmall = sysData.sysChat.getFaceType(face) === FaceType.small;
      this.faceImg.node.setSize(isSmall ? FACE : STICKER, isSmall ? FACE : STICKER);
      void setSprite(this.faceImg, DRD.icon.faceIcon + sysData.sysChat.getFaceUrl(face));
    } else if (isVoice) {
      // A voice whose length cannot be read counts as 0 seconds: no number, and the shortest
      // bubble.
      const { seconds = 0 } = voiceOf(voice) ?? {};
      this.audioDuration.text = seconds ? `${seconds}″` : '';
      this.audioDuration.color = this.recordSign.color = look.fontColor;
      this.recordLayout.width = SHORTEST_VOICE + EACH_SECOND * seconds;
    } else {
      // A card that lands here shows its notice, or else the line that the home screen would have
      // for it, or else nothing.
      const text = card ? (textOfNotice(card) ?? chatLineOf(record)?.body) : plainText(content);
      this.descLab.text = text ?? '';
      this.descLab.color = look.fontColor;
      this.descLab.wrapWithin(LONGEST_LINE);
    }
    void setSprite(this.bgicon, DRD.icon.aspect + look.chatBg);
    this.bgicon.node.setScale(look.needFilp ? -1 : 1, 1);
    this.#decorate(look);
  }

  onClickVoice(): void {
    if (this.data) this.#voices?.tap(this.data);
  }

  override update(): void {
    // Dim in the first half of each 0.6 seconds: at 12.1 the remainder is 0.1 and the sign is dim,
    // at 12.4 it is 0.4 and the sign is bright. Once the voice stops, the next frame restores full
    // opacity.
    const isDim = this.#voices?.isPlaying(this.data) && game.time % FLASH < FLASH / 2;
    this.recordSign.node.opacity = isDim ? 80 : 255;
  }

  getPlayerChatBubble(sender: PlayerShow): BubbleLook {
    return bubbleLookOf(sender);
  }

  #decorate({ pattern, effect, pos: [first, second], needFilpPattern }: BubbleLook): void {
    for (const [i, ornament] of [this.pattern1, this.pattern2].entries()) {
      const picture = pattern[i]!;
      ornament.node.active = picture !== NONE;
      // Effects of the earlier look hang below the ornament and would otherwise pile up.
      ornament.node.destroyAllChildren();
      ornament.node.setScale(needFilpPattern ? -1 : 1, 1);
      if (picture !== NONE) void setSprite(ornament, DRD.icon.aspect + picture);
    }
    const [left, right] = [this.pattern1, this.pattern2].map(({ node }) => node.getComponent(Widget));
    if (left && first) Object.assign(left, { left: first[0], bottom: first[1] });
    if (right && second) Object.assign(right, { right: second[0], bottom: second[1] });
    void this.loadChatBubbleEffect(effect);
  }

  /** Without a first one there is no second one either. */
  async loadChatBubbleEffect(effects: readonly [first: string, second: string]): Promise<void> {
    // Has to come before the check for NONE: a look without effects must also outdate a load that
    // is still on its way for the earlier one.
    const isWanted = beginLoad(this.bubble);
    if (effects[0] === NONE) return;
    for (const [i, { node }] of [this.pattern1, this.pattern2].entries()) {
      if (effects[i] === NONE) continue;
      const effect = await ChatItem.loadPatterEffect(DRD.spine.bubbleAni + effects[i]);
      // During the wait the row may have been destroyed or given another message, or its ornament
      // hidden. The effect then has no place and is destroyed, not left without a parent.
      if (effect && this.valid && isWanted() && node.active) node.addChild(effect);
      else effect?.destroy();
    }
  }

  /** Nothing when there is no such effect. */
  static async loadPatterEffect(path: string): Promise<Node | undefined> {
    // A failed load comes back as an Error instead of being thrown, so the bubble simply stays
    // without the effect.
    const prefab = await resources.load('prefab', path);
    if (!(prefab instanceof Error)) return instanceOf(prefab);
    CCError(prefab.message, path);
    return undefined;
  }

  // Cards

  #showCard(prefab: Prefab, card: ChatCard, record: ChatRecord, view: ChatView): void {
    const panel = this.#panels.get(prefab.uuid) ?? instantiate(prefab);
    this.#panels.set(prefab.uuid, panel);
    if (!panel.parent) this.cards.addChild(panel);
    for (const each of this.#panels.values()) each.active = each === panel;
    // The prefab was picked by the card's type, a link that TypeScript cannot follow, hence the
    // casts.
    (panel.getComponent(CardPanel) as CardPanel<ChatMsgType> | null)?.draw(card as never, record, view);
  }
}
