import { application } from '#engine/application';
import { Component } from '#engine/component';
import type { ChatRecord } from '#messages/records/chat';
import { CCError } from '#startup/cc-log';
import { cardOf, faceOf, plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { __GuildPosType } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { MapFigure } from '#ui/walk/map-figure';
import type { WalkGround } from '#ui/walk/walk-ground';

/** Seconds that a line of the chat stays over his head. */
const CHAT = 5;

/** Seconds between two walks of somebody who goes by himself, and how far he strolls. */
const PAUSE = [6, 12] as const;
const STROLL = { x: 220, y: 90 };

const between = (low: number, high: number): number => low + application.random() * (high - low);

/** A member on the grounds of his guild: what belongs to the guild about a hero who walks there. */
export class GuildSprite extends Component {
  /** Design units a second. */
  static readonly MV_SPEED = 260;
  /** He walks about by himself while nobody steers him. */
  AI_MOVE = false;
  /** Seconds until he does so next. */
  lastTime = between(...PAUSE);
  playerid = 0;
  ground: WalkGround | null = null;

  get figure(): MapFigure {
    return this.getComponent(MapFigure)!;
  }

  override onLoad(): void {
    this.figure.speed = GuildSprite.MV_SPEED;
  }

  setRoleName(name: string, playerId: number): void {
    this.playerid = playerId;
    this.figure._setRoleName(name, playerId);
    // All have the same here.
    if (this.figure.flag) this.figure.flag.node.active = false;
    void this.#showPost();
  }

  /** What he is may have changed. */
  async #showPost(): Promise<void> {
    const record = await playerData.guild.initselfdata();
    if (!this.valid) return;
    if (!record) CCError('公会参数错误');
    this.setPos(record?.memberList?.find(({ uid }) => uid === this.playerid)?.pos ?? 0);
  }

  /** Ordinary members need no word for it, nor does who is in no guild. */
  setPos(pos: number): void {
    const hasPost = pos > 0 && pos !== __GuildPosType.cy;
    this.figure.showRank(hasPost ? (sysData.sysGuild.findPosById(pos)?.title ?? '') : '');
  }

  /** A text or a face, but no cards. */
  showChat({ content = '' }: ChatRecord): void {
    const face = faceOf(content);
    const picture = face === undefined ? '' : sysData.sysChat.getFaceUrl(face);
    if (picture) this.figure.speech.showFace(DRD.icon.faceIcon + picture, CHAT);
    else if (content && face === undefined && !cardOf(content) && !content.startsWith('{'))
      this.figure.speech.say(plainText(content), CHAT);
  }

  override update(dt: number): void {
    if (!this.AI_MOVE || this.figure.isWalking) return;
    this.lastTime -= dt;
    if (this.lastTime > 0) return;
    this.lastTime = Math.floor(between(...PAUSE));
    this.autoMove();
  }

  autoMove(): void {
    const { node, figure } = this;
    const wanted = {
      x: node.x + between(-STROLL.x, STROLL.x),
      y: node.y + between(-STROLL.y, STROLL.y),
    };
    const place = figure.area?.nearest(wanted) ?? wanted;
    // Behind a house nobody would see him.
    figure.walkTo(this.ground?.doorAt(place) ?? place);
  }
}
