import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { RankEntry } from '#messages/records/player-show';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

/** Where a place of a grade leads at the end of the season. */
export const Zone = { stay: 0, up: 1, down: 2 } as const;
export type Zone = (typeof Zone)[keyof typeof Zone];

/** A place of a grade. The player's own row has no more than the first ones. */
export interface GradePlace {
  showInfo: RankEntry;
  rank: number;
  grade: number;
  score: number;
  isUp?: Zone;
  isSelf?: boolean;
  canChallenge?: boolean;
}

export class CrossArenaRankItem extends Component {
  ranklabel = ref(Label);
  namelabel = ref(Label);
  serverlabel = ref(Label);
  cplabel = ref(Label);
  pointslabel = ref(Label);
  head = ref(CommonHead);
  upIcon = ref(Node);
  downIcon = ref(Node);
  /** The player's own row has none. */
  challengeBtn = optional(Node);
  /** In its place for who was challenged today. */
  doneMark = optional(Node);
  onChallengeCallback: ((row: GradePlace) => unknown) | null = null;
  data: GradePlace | null = null;

  init(row: GradePlace): void {
    this.data = row;
    const { showInfo, rank, score, isUp, isSelf = false, canChallenge = true } = row;
    const { id, name = '', head, skins, role_type, serverId = 0, serverName, fightScore } = showInfo;
    this.ranklabel.text = rank > 0 ? String(rank) : '-';
    this.namelabel.text = plainText(name);
    this.serverlabel.text = serverId > 0 ? (serverName ?? '') : '机关';
    this.cplabel.text = scoreText(fightScore);
    this.pointslabel.text = String(score);
    this.head.init(id, head, playerData.getHeadF(skins), role_type, serverId > 0, serverId);
    this.upIcon.active = isUp === Zone.up;
    this.downIcon.active = isUp === Zone.down;
    if (this.challengeBtn) this.challengeBtn.active = !isSelf && canChallenge;
    if (this.doneMark) this.doneMark.active = !isSelf && !canChallenge;
  }

  onclickChallenge(): unknown {
    return this.data && this.onChallengeCallback?.(this.data);
  }
}

/** Between two zones of a grade. */
export class CrossArenaZoneTips extends Component {
  label = ref(Label);
}
