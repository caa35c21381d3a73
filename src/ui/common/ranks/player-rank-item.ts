/*
 * Draws one podium seat with figure, head or guild flag, name, title and value. Each setData first
 * resets the parts for one of three cases, a player, a placeholder or nobody, and fills in details
 * just for a player. The texts and flags that it reads, conditionTxt and isMainChapter, must be
 * set before it. showGod belongs after it, since setData hides the artifact. A click uses the ids
 * that the last player left behind.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { RankEntry } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { PlayerData, playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { wornLook } from '#state/slots/worn-looks';
import { sysData } from '#state/sys-data';
import { changeNumToK, loadUIRole, loadUIRoleModel, setSprite, setSpriteAni } from '#state/utils';
import { CommonHead } from '../players/common-head';
import { GuildFlag } from '../slots';
import { gradeOf, VACANT, valueTextOf } from './rank-values';

/** Of the names on the three seats: from top to bottom, and around the letters. */
const nameLooks: readonly { gradient: [string, string, string]; outline: string }[] = [
  { gradient: ['#FFFFAB', '#FFEF53', '#FFEF53'], outline: '#572C0A' },
  { gradient: ['#C0EDF3', '#86B2E1', '#86B2E1'], outline: '#0A2157' },
  { gradient: ['#FDD4A6', '#E57444', '#E57444'], outline: '#391C0A' },
];

/** Of the artifact. Models with a greater one lie in front. */
const DEPTH = 74;

/** One of the first three places of a ranking; hidden until it is known who holds it, or that nobody does. */
export class PlayerRankItem extends Component {
  node_model = ref(Node);
  /** What the first, second and third place stand on. */
  seatNode = refs(Node);
  txt_name = ref(Label);
  hurt = ref(Label);
  head = ref(CommonHead);
  /** Stands for points. */
  icon = ref(Node);
  tittle = ref(Sprite);
  /** The artifact beside the figure. */
  godNode = ref(Node);
  godEff = ref(Node);
  gradeIcon = ref(Sprite);
  guildIcon = optional(GuildFlag);
  serverName = ref(Label);
  condition = ref(Label);
  uid = 0;
  serverId = 0;
  clicktype = false;
  /** What it takes to get on the list; "#{1}" stands for the value. */
  conditionTxt = '';
  /** On lists of stages the value is a stage of the main line. */
  isMainChapter = true;

  setData(
    seat: number,
    entry: RankEntry | null | undefined,
    label = '伤害:',
    isGuild = false,
    showServer = false,
  ): void {
    this.node.active = true;
    for (const [i, node] of this.seatNode.entries()) node.active = i === seat;
    // A negative id marks a placeholder whose value is the amount needed to get listed. A missing
    // id counts as 0 and therefore as a player.
    const isPlaceholder = !!entry && (entry.id ?? 0) < 0;
    const player = isPlaceholder ? undefined : (entry ?? undefined);
    // These start switched off because the later steps turn on just what the entry calls for;
    // otherwise a title or grade of the previous holder would remain.
    for (const part of [this.icon, this.tittle.node, this.gradeIcon.node, this.godNode]) part.active = false;
    this.hurt.text = '';
    this.condition.node.active = isPlaceholder;
    // uid and serverId keep their old values when the seat becomes empty, so this flag is what
    // stops a click from opening the former holder.
    this.clicktype = !!player;
    this.node_model.active = !!player;
    this.head.node.parent!.active = !!player;
    this.head.node.active = !isGuild;
    if (this.guildIcon) this.guildIcon.node.active = isGuild;
    this.serverName.node.active = !!player && showServer;
    // A player's name replaces the vacancy text further down, in #showPlayer.
    this.txt_name.text = isPlaceholder ? '' : VACANT;
    this.#colourName(seat);
    if (isPlaceholder) {
      const { value = 0 } = entry;
      // With the template 达到#{1} a value of 5000 gives 达到5000; a value of 0 leaves the line blank.
      this.condition.text = value > 0 ? this.conditionTxt.replace('#{1}', String(value)) : '';
    }
    if (player) this.#showPlayer(player, label, isGuild);
  }

  setMainLineChapter(isMain: boolean): void {
    this.isMainChapter = isMain;
  }

  showGod(skins: Readonly<Record<number, number>> | undefined): void {
    // The old model goes first, even if no new one follows, so that two artifacts don't overlap.
    this.godEff.destroyAllChildren();
    const artifacts = wornLook(SkinType.godEquip);
    const id = skins?.[SkinType.godEquip] ?? 0;
    const model = artifacts?.modelOf(id);
    this.godNode.active = !!model;
    if (!model) return;
    void loadUIRoleModel(`model/godequip/${model}`, '', null, this.godEff, DEPTH);
    // Floating artifacts sit at -21, the others at -32; the horizontal position is kept.
    this.godEff.setPosition(this.godEff.x, artifacts?.floats?.(id) ? -21 : -32);
  }

  onClickOpenRoleInfo(): void {
    if (!this.clicktype || this.uid === playerData.getPlayerId()) return;
    gameApi.setApi.getPlayerDetailInfo(this.uid, this.serverId);
  }

  #showPlayer(player: RankEntry, label: string, isGuild: boolean): void {
    const { id = 0, serverId = 0, role_type = 0, skins = {}, head } = player;
    this.uid = id;
    this.serverId = serverId;
    this.serverName.text = `[${player.serverName ?? ''}]`;
    this.txt_name.text = plainText((isGuild ? player.guildName : player.name) ?? '');
    this.#showValue(player, label);
    const look = PlayerData.getOtherPlayerModel(role_type, skins);
    // Overrides what setData switched on: without a model name the figure is hidden and no loading
    // starts.
    this.node_model.active = look.model !== '';
    if (look.model) void loadUIRole(look, this.node_model);
    // Guild seats end here: they get a flag, but neither a head nor a title.
    if (isGuild) {
      this.guildIcon?.init(player.guildFlag1 ?? 0, player.guildFlag2 ?? 0);
      return;
    }
    // A server id of 0 is passed to the head as 1, while the field used for clicks keeps the 0.
    this.head.init(id, head, playerData.getHeadF(skins), role_type, true, serverId || 1);
    const title = playerData.getTittle(skins);
    this.tittle.node.active = !!title;
    if (title) setSpriteAni(title, this.tittle);
  }

  #showValue(player: RankEntry, label: string): void {
    const { value = 0 } = player;
    // Tested first and left early, so a list of stages shows neither the points icon nor a grade.
    // A stage without a known order falls back to its raw value.
    if (label.includes('关卡')) {
      const stage = this.isMainChapter ? (sysData.sysLevel?.getLevelSort(value) ?? value) : value;
      this.hurt.text = label + changeNumToK(stage, 1);
      return;
    }
    const isPoints = label.includes('积分');
    this.icon.active = isPoints;
    // Points are written without their label, since the icon stands for it: 500 stays "500", not
    // "积分500".
    this.hurt.text = isPoints ? changeNumToK(value, 1) : valueTextOf(player, label);
    const grade = !isPoints && label.includes('段位') ? gradeOf(player) : undefined;
    this.gradeIcon.node.active = !!grade;
    if (grade) void setSprite(this.gradeIcon, DRD.icon.gradeIcon + grade.picture);
  }

  #colourName(seat: number): void {
    // Seats after the third share its colours: seat 5 is cut to index 2.
    const { gradient, outline } = nameLooks[Math.min(seat, nameLooks.length - 1)]!;
    this.txt_name.gradient = gradient;
    this.txt_name.outlineColor = outline;
  }
}
