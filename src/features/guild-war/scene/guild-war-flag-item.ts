import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { GuildWarAllocation } from '#messages/records/guild-war';
import type { PlayerShow } from '#messages/records/player-show';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import { countOn } from '../guild-war-data';
import { GuildWarStateEnum, Side } from '../kinds';
import { WarFace } from './war-face';

/** What the arrow asks for: to join the road, or to place an artifact there. */
const prompts = ['加入此路', '放置神器'];

/** One side of a road: its flag with how many stand there, and the heads of the first ones. */
export class GuildWarFlagItem extends Component {
  /** Hidden while the marker between both sides says it, unless the arrow points at it. */
  count = ref(Node);
  num = ref(Label);
  arrow = ref(Node);
  /** What the arrow asks for; without it, it only points out where the player stands. */
  prompt = ref(Node);
  arrowLbl = ref(Label);
  redNode = ref(Node);
  nodeResult = ref(Node);
  victory = ref(Node);
  fail = ref(Node);
  nodeTips = ref(Node);
  faces = refs(WarFace);
  side: Side = Side.own;
  road = 1;
  #lost = 0;
  #isFought = false;

  override onLoad(): void {
    this.arrow.active = false;
  }

  setData(side: Side, road: number, phase: number, allocation: GuildWarAllocation): void {
    this.side = side;
    this.road = road;
    const count = countOn(allocation, side, road);
    this.nodeTips.active = side === Side.own || !!allocation.r_guildId;
    this.count.active = true;
    this.#isFought = false;
    this.#showResult(phase === GuildWarStateEnum.Settlement);
    this.#show(count, 0);
  }

  /** Losses and members of its own side come first. */
  updateBattleState(finished: number, lost: number, members: number): void {
    this.count.active = this.arrow.active;
    this.#showResult(finished === 1);
    if (this.#isFought && lost === this.#lost && this.num.text === String(members - lost)) return;
    // Now everybody can see who comes.
    this.#isFought = true;
    this.#show(members, lost);
  }

  /** Nothing is known of its fight. */
  setRoadState(_road: number): void {
    this.nodeResult.active = false;
  }

  #showResult(isOver: boolean): void {
    const result = isOver ? playerData.guildWar.getGuildWarResult(this.road) : 0;
    const hasWon = this.side === Side.own ? result === 1 || result === 3 : result === 2;
    this.nodeResult.active = result > 0;
    this.victory.active = hasWon;
    this.fail.active = !hasWon;
  }

  #show(count: number, lost: number): void {
    this.#lost = lost;
    const left = count - lost;
    this.num.text = String(left);
    const line = this.#withPlayer(lost);
    for (const [i, face] of this.faces.entries()) {
      face.node.active = i < left && (i < line.length || this.side === Side.other);
      if (face.node.active) face.show(line[i] ?? null);
    }
  }

  /**
   * Who is left there. The player looks for himself first: among the heads that are shown, he takes the last place if he
   * has no other.
   */
  #withPlayer(lost: number): readonly (PlayerShow | null)[] {
    const { guildWar } = playerData;
    const whole = guildWar.lineOn(this.side, this.road);
    const line = whole.slice(lost);
    const last = this.faces.length - 1;
    const place = whole.findIndex(player => player?.id === playerData.getPlayerId());
    const isBeatenOrShown = place >= 0 && place - lost <= last;
    const isHere = this.side === Side.own && guildWar.getMyselfRoad() === this.road;
    return !isHere || isBeatenOrShown ? line : [...line.slice(0, last), playerData.getPlayerShow()];
  }

  // The prompt

  setVisible(isShown: boolean): void {
    this.arrow.active = isShown;
    this.prompt.active = false;
  }

  /** 1 to join the road, 2 to place an artifact. */
  palyAni(kind: number): void {
    this.arrow.active = true;
    this.prompt.active = true;
    this.arrowLbl.text = prompts[kind - 1] ?? '';
    this.redNode.active = true;
  }

  stopAni(_road: number): void {
    this.arrow.active = false;
  }

  onClickRoad(): void {
    if (!playerData.guildWar.guildOf(this.side)) return;
    viewManage.shortLoad(DRD.viewObject.guildWarRoad, view => {
      void view.show();
      view.initView(this.side, this.road);
    });
  }
}
