import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ViewObject } from '#ui/views/view-object';

/** Of a qualifying round: what the player has now, and what he had before. */
export interface ScoreRecord {
  score: number;
  lastScore: number;
  rank: number;
  lastRank: number;
}

/** Seconds. */
const SHOWN = 3;

/** Tells for a moment how a qualifying fight has ended. */
export class OccupationPVPWinView extends ViewObject {
  txtScore = ref(Label);
  txtScoreChange = ref(Label);
  txtRank = ref(Label);
  txtRankLast = ref(Label);

  override start(): void {
    this.scheduleOnce(() => this.close(), SHOWN);
  }

  setData({ score, lastScore, rank, lastRank }: ScoreRecord): void {
    const change = score - lastScore;
    this.txtScore.text = String(score);
    this.txtScoreChange.text = `(${change > 0 ? '+' : ''}${change})`;
    this.txtRank.text = String(rank);
    this.txtRankLast.text = String(lastRank);
  }
}

/** The same after a defeat, with a look of its own. */
export class OccupationPVPFailView extends OccupationPVPWinView {}
