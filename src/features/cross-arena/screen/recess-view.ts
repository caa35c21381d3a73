/*
 * Shows the break between two seasons: the grade, the last rank and score, a countdown and the
 * button to register. init takes the time left from the parent's record, and update works it out
 * anew in each frame until it runs out, then has the parent view load again. Registering writes
 * the new status into that same record.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { getTimeDayString, setSprite, showRedPoint } from '#state/utils';
import type { CrossArenaView } from './cross-arena-view';
import { CrossArenaRankItem } from './rank-item';

/** Seconds after which the server has begun the season for sure. */
const LATER = 5;

/** Between two seasons: what the player has reached, and his place in the next one. */
export class CrossArenaRecessView extends Component {
  grade = ref(Label);
  gradeIcon = ref(Sprite);
  registerBtn = ref(Node);
  /** Its two looks: not yet registered, and registered. */
  yes = ref(Node);
  no = ref(Node);
  startTimer = ref(Label);
  /** What registering is good for. */
  promise = ref(Label);
  selfRankItem = ref(CrossArenaRankItem);
  /**
   * Seconds left until the next season; at 0 or less update does nothing.
   */
  _startTimeDt = 0;
  _view: CrossArenaView | null = null;

  init(view: CrossArenaView): void {
    this._view = view;
    const info = view.crossAreanData;
    const { stage = 1, status = 0, lastRank = 0, lastScore = 0 } = info;
    this._startTimeDt = playerData.arenaData.getNextCAMatchStartTime(info);
    const row = playerData.arenaData.getGradeRef(stage);
    void setSprite(this.gradeIcon, DRD.icon.gradeIcon + row?.picture);
    this.grade.text = row?.name ?? '';
    this.#showTime();
    const showInfo = playerData.getPlayerShow();
    this.selfRankItem.init({ showInfo, rank: lastRank, grade: stage, score: lastScore });
    // A last rank of 0 means that there is no grade to keep, so the text speaks of the grading
    // fights.
    this.promise.text =
      lastRank > 0
        ? '休赛期内报名，新赛季保留段位，直接进入排位赛'
        : '新赛季从定级赛开始，赢得越多，段位越高';
    this.#showStatus(status);
  }

  /** By the server's clock: the device may have slept. */
  override update(): void {
    // Once the value has dropped to 0 this guard holds, so the reload below is scheduled a single
    // time.
    if (this._startTimeDt <= 0) return;
    this._startTimeDt = playerData.arenaData.getNextCAMatchStartTime(this._view!.crossAreanData);
    if (this._startTimeDt <= 0) this.scheduleOnce(() => void this._view!.init(), LATER);
    else this.#showTime();
  }

  #showTime(): void {
    this.startTimer.text = `距离新赛季：${getTimeDayString(Math.max(0, this._startTimeDt))}`;
  }

  #showStatus(status: number): void {
    this.yes.active = status !== 1;
    this.no.active = status === 1;
    showRedPoint(this.registerBtn, playerData.arenaData.getCrossArenaRed());
  }

  async onclickRegister(): Promise<void> {
    const info = this._view!.crossAreanData;
    if (info.status === 1 || !(await gameApi.arenaApi.joinCrossArena())) return;
    // Set before the check for valid: the record belongs to the parent view, and the registration
    // counts even if this panel has gone during the request.
    info.status = 1;
    tellRed(RedPointType.crossArena);
    if (this.valid) this.#showStatus(1);
  }
}
