import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { GuildWarAllocation } from '#messages/records/guild-war';
import type { PlayerShow } from '#messages/records/player-show';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import { GuildWarStateEnum, Side } from '../kinds';
import { WarFace } from './war-face';

/** What the arrow asks for: to join the road, or to place an artifact there. */
const prompts = ['加入此路', '放置神器'];

/** Of the other guild nobody knows who comes first. */
const HIDDEN = 3;

const fields = [
  ['l_up', 'l_mid', 'l_down'],
  ['r_up', 'r_mid', 'r_down'],
] as const;

/** How many players of a side stand on a road. */
export const countOn = (allocation: GuildWarAllocation, side: Side, road: number): number =>
  allocation[fields[side - 1]![road - 1]!] ?? 0;

/** One side of a road: its flag with how many stand there, and the heads of the first ones. */
export class GuildWarFlagItem extends Component {
  /** Hidden while the marker between both sides says it. */
  count = ref(Node);
  num = ref(Label);
  arrow = ref(Node);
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
    this.#show(count, 0, allocation);
  }

  /** Losses and members of its own side come first. */
  updateBattleState(finished: number, lost: number, members: number): void {
    this.count.active = false;
    this.#showResult(finished === 1);
    if (this.#isFought && lost === this.#lost && this.num.text === String(members - lost)) return;
    // Now everybody can see who comes.
    this.#isFought = true;
    this.#show(members, lost, playerData.guildWar.guildWarEmbattle);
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

  #show(count: number, lost: number, allocation: GuildWarAllocation): void {
    this.#lost = lost;
    const left = count - lost;
    this.num.text = String(left);
    const line = this.#withPlayer(this.#line(lost, allocation));
    for (const [i, face] of this.faces.entries()) {
      // Those of the other guild who have not fought yet stay strangers.
      face.node.active = i < left && (i < line.length || this.side === Side.other);
      if (face.node.active) face.show(line[i] ?? null);
    }
  }

  /** Who stands there, as far as the player may know; null for a stranger. */
  #line(lost: number, { faces = [] }: GuildWarAllocation): (PlayerShow | null)[] {
    const { side, road } = this;
    const { guildWar } = playerData;
    const known = faces.flatMap(face =>
      face.side === side && face.road === road && face.showInfo ? face.showInfo : [],
    );
    const { fight = [] } = guildWar.roadFight(road);
    if (fight.length === 0) return side === Side.own ? known : [...Array(HIDDEN).fill(null), ...known];
    const ids = new Set(fight.map(({ left, right }) => (side === Side.own ? left : right)));
    const { players = [] } = guildWar.guildWarBattle;
    const fighters = [...ids].map(id => players.find(player => player.id === id) ?? null);
    return [...fighters, ...known.filter(({ id }) => !ids.has(id))].slice(lost);
  }

  /** The player looks for himself first: among the heads that are shown, he takes the last place if he has no other. */
  #withPlayer(line: (PlayerShow | null)[]): (PlayerShow | null)[] {
    const { guildWar } = playerData;
    const own = playerData.getPlayerId();
    const last = this.faces.length - 1;
    const { fight = [] } = guildWar.roadFight(this.road);
    const isBeaten = fight
      .slice(0, guildWar.roundsOver)
      .some(({ left, status }) => left === own && status === Side.other);
    const isHere = this.side === Side.own && guildWar.getMyselfRoad() === this.road && !isBeaten;
    if (!isHere || line.slice(0, last + 1).some(player => player?.id === own)) return line;
    return [...line.slice(0, last), playerData.getPlayerShow()];
  }

  // The prompt

  setVisible(isShown: boolean): void {
    if (!isShown) this.arrow.active = false;
  }

  /** 1 to join the road, 2 to place an artifact. */
  palyAni(kind: number): void {
    this.arrow.active = true;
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
