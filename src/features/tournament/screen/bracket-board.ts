import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PlayerShow } from '#messages/records/player-show';
import type { TournamentMatch, TournamentRound } from '#messages/records/tournament';
import { Branch } from '#ui/kit/branch';
import { parseOpponent, type Side } from '../matches';
import { HeadStyle, OccupationPVPHead } from './player-cards';

/** A place of the bracket: 1 to 8 the last eight, 9 to 12 the last four, 13 and 14 the final, 15 the champion. */
export class BracketSeat extends Component {
  head = ref(OccupationPVPHead);
  empty = ref(Node);

  setHeadCom(player: PlayerShow | undefined, style: HeadStyle): void {
    this.head.node.active = !!player;
    this.empty.active = !player;
    if (!player) return;
    if (style === HeadStyle.server) this.head.setData4CrossFinal(player);
    else this.head.setData(player, style, true, player.serverId);
  }
}

const winsOf = (side: Side | undefined): string => (side?.hasOpponent ? String(side.winCount) : '');

/** Between both sides of a match: the score, and the way to its fights. */
export class BracketMatch extends Component {
  score = ref(Node);
  txt_score_1 = ref(Label);
  txt_score_2 = ref(Label);
  check = ref(Node);
  checked: () => void = () => {};

  onclickCheck(): void {
    this.checked();
  }

  show({ infoA, infoB }: { infoA?: Side; infoB?: Side }, isRevealed: boolean): void {
    const isFight = !!infoA?.hasOpponent && !!infoB?.hasOpponent;
    this.check.active = isRevealed && isFight;
    this.score.active = isRevealed && isFight;
    this.txt_score_1.text = winsOf(infoA);
    this.txt_score_2.text = winsOf(infoB);
  }
}

interface Drawing {
  rounds: readonly TournamentRound[];
  /** What has happened in a round may be seen. */
  isRevealed(round: number): boolean;
  champion: PlayerShow | undefined;
  style?: HeadStyle;
  isBestOfFive?: boolean;
  /** Of matches that name nobody. */
  playerOf?(id: number): PlayerShow | undefined;
}

const ROUNDS = [
  { slots: 0, matches: 0 },
  { slots: 8, matches: 4 },
  { slots: 12, matches: 6 },
];
const CHAMPION = 14;

/** Three rounds that lead from eight players to one. Light runs along the ways of those who have won. */
export class BracketBoard extends Component {
  seats = refs(BracketSeat);
  /** The way that leads on from each seat but the last. */
  lines = refs(Branch);
  matches = refs(BracketMatch);
  nodeChampion = ref(Node);
  /** A match is asked for, by its number. */
  checked: (number: number) => void = () => {};
  /** By their numbers, from 1, and the round of each. */
  readonly reports = new Map<number, { match: TournamentMatch; round: number }>();

  override onLoad(): void {
    for (const [i, match] of this.matches.entries()) match.checked = () => this.checked(i + 1);
  }

  draw(drawing: Drawing): void {
    const { rounds, champion, style = HeadStyle.bracket } = drawing;
    this.reports.clear();
    for (const seat of this.seats) seat.setHeadCom(undefined, style);
    for (const line of this.lines) line.lit = false;
    for (const match of this.matches) match.show({}, false);
    for (const [i, places] of ROUNDS.entries())
      if (rounds[i]) this.#updateFinalStage(rounds[i], places, drawing);
    this.seats[CHAMPION]!.setHeadCom(champion, style);
    this.nodeChampion.active = !!champion;
  }

  #updateFinalStage(
    { round = 0, opponentlist = [] }: TournamentRound,
    first: (typeof ROUNDS)[0],
    { isRevealed, style = HeadStyle.bracket, isBestOfFive, playerOf }: Drawing,
  ): void {
    const isKnown = isRevealed(round);
    for (const [i, match] of opponentlist.entries()) {
      const sides = parseOpponent(match, isBestOfFive);
      this.reports.set(first.matches + i + 1, { match, round });
      this.matches[first.matches + i]?.show(sides, isKnown);
      for (const [place, side] of [sides.infoA, sides.infoB].entries()) {
        const slot = first.slots + 2 * i + place;
        // The lowest stand too close together for the names of their servers.
        const shownStyle = slot < ROUNDS[1]!.slots ? HeadStyle.bracket : style;
        this.seats[slot]?.setHeadCom(side && (side.info ?? playerOf?.(side.id)), shownStyle);
        if (this.lines[slot]) this.lines[slot].lit = isKnown && !!side?.isWin;
      }
    }
  }
}
