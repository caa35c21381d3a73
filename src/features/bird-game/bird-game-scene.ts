/*
 * Runs one flight, from the first tap to the result. The bird goes from waiting to flying to
 * falling, and update moves the world only while it flies and nothing holds the run. Speed, gap
 * and the running flag are shared with the pipes through sysData.sysBird, so init must set them
 * before the first launch. In each flying frame the scenery scrolls, a pair of pipes may be
 * launched, and each active pipe is tested for a hit, an item or a point. A crash leads once to
 * the settlement, which reports the score and then closes the scene.
 */
import { application } from '#engine/application';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { RunPause } from '#features/minigames/run-pause';
import { audioManage } from '#state/audio-manage';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { Bird, BirdState } from './bird';
import { BirdPipe, HIT, NOTHING } from './bird-pipe';
import { nextItem, resetItem } from './item-turns';
import { BirdItem, type BirdRow, itemScores, PIPE_DISTANCE } from './rows';

/** Far things move slower than the pipes, as shares of their speed. */
const CLOUDS = 0.25;
const LAND = 0.45;
const LAND_WIDTH = 750;

/** Seconds without harm after a shield has broken. */
const SAFE = 1.2;
/** Seconds from the crash to the result. */
const FALL = 0.8;

/** A bird flies between pipes, lifted by each tap. */
export class BirdGameScene extends FullScreenView {
  stage = ref(Node);
  node_clouds = refs(Node);
  node_tree = ref(Node);
  pipes = refs(BirdPipe);
  bird = ref(Bird);
  label_curScore = ref(Label);
  node_pause = ref(Node);
  node_hudun = ref(Node);
  label_hudun = ref(Label);
  /** Around a bird that a shield protects. */
  light = ref(Node);
  hint = ref(Node);
  readonly holds = new RunPause<'menu'>();
  #row!: BirdRow;
  #score = 0;
  #shields = 0;
  #safe = 0;
  /** Until the next pair of pipes. */
  #distance = 0;

  override onLoad(): void {
    this.holds.followConnection(this);
    application.on('hide', this.onClickPause, this);
  }

  override getViewName(): string {
    return 'BirdGameScene';
  }

  init(row: BirdRow): void {
    this.#row = row;
    const { sysBird } = sysData;
    sysBird.pipeMoveSpeed = row.speed;
    sysBird.gap = row.gap;
    sysBird.pipeIsRunning = false;
    for (const kind of itemScores.keys()) resetItem(kind);
    this.node_pause.active = false;
    for (const pipe of this.pipes) pipe.node.active = false;
    this.stage.on('touch-start', this.#tapped, this);
    this.#showState();
  }

  getHalfSceneHeight(): number {
    return this.stage.height / 2;
  }

  get #isFlying(): boolean {
    return this.bird.state === BirdState.flying;
  }

  #tapped = (): void => {
    if (this.holds.isHeld || this.bird.state === BirdState.falling) return;
    if (this.bird.state === BirdState.waiting) {
      this.hint.active = false;
      // The first tap both starts the flight and lifts the bird, as the code goes on to flap.
      this.bird.state = BirdState.flying;
    }
    this.bird.flap();
    void audioManage.playOneShot('sound/sound_1');
  };

  override update(seconds: number): void {
    this.node_tree.y = -this.getHalfSceneHeight();
    // Frames can pass before init has brought the row; until then only the land is put at the
    // lower edge.
    if (!this.#row) return;
    // Such as a friend who calls the player to the pond.
    if (this.#isFlying && !viewManage.isOnTop(this)) this.onClickPause();
    // Has to come before the return below, or a pause would leave the flag as it was and the pipes
    // marked as running.
    sysData.sysBird.pipeIsRunning = this.#isFlying && !this.holds.isHeld;
    if (this.holds.isHeld) return;
    // Runs in every state, so the bird still falls after a crash while the world stands still.
    this.bird.move(seconds);
    if (this.#isFlying) this.#fly(seconds);
  }

  #fly(seconds: number): void {
    const way = this.#row.speed * seconds;
    this.#scroll(way);
    this.#safe = Math.max(0, this.#safe - seconds);
    this.#distance -= way;
    if (this.#distance <= 0) this.#launch();
    const { x, y } = this.bird.node;
    for (const pipe of this.pipes) if (pipe.node.active) this.#meet(pipe, x, y);
    const half = this.getHalfSceneHeight();
    // The upper edge only stops the bird. The lower one ends the flight, whatever shields or
    // harmless time are left.
    if (y > half - this.bird.radius) this.bird.node.y = half - this.bird.radius;
    if (y < this.bird.radius - half) this.#crash();
  }

  #launch(): void {
    const free = this.pipes.find(pipe => !pipe.node.active);
    if (!free) return;
    // Added, not set, so that an overshoot is kept: from -3 the next pair comes 3 sooner. With no
    // free pipe the distance stays at or below zero and the next frame tries again.
    this.#distance += PIPE_DISTANCE;
    sysData.sysBird.halfHeight = this.getHalfSceneHeight();
    free.initData(this, nextItem());
  }

  #meet(pipe: BirdPipe, x: number, y: number): void {
    const met = pipe.isCollision(this.bird.radius, x, y);
    if (met === HIT) this.#hit();
    else if (met !== NOTHING) this.#take(met);
    // A hit above may have ended the flight, and that pipe must not bring a point. The pass state
    // keeps a pipe from counting in each later frame.
    if (!this.#isFlying || pipe.getPassState()) return;
    // The pipe's right edge must be level with the bird's left edge or beyond it. With the bird at
    // -100, radius 20 and a pipe 80 wide, the point comes once the pipe is at -160.
    if (pipe.node.x + pipe.getWidth() / 2 > x - this.bird.radius) return;
    pipe.setPassState(true);
    this.#score++;
    this.#showState();
  }

  #take(item: number): void {
    resetItem(item);
    // The item's number is also its place in itemScores.
    this.#score += itemScores[item as 0 | 1 | 2];
    if (item === BirdItem.shield) this.#shields++;
    void audioManage.playOneShot('sound/sound_6');
    this.#showState();
  }

  #hit(): void {
    // The bird still overlaps the pipe in the frames after a shield broke; without this pause the
    // next frame would take another shield or end the flight.
    if (this.#safe > 0) return;
    if (this.#shields === 0) {
      this.#crash();
      return;
    }
    this.#shields--;
    this.#safe = SAFE;
    this.#showState();
  }

  #showState(): void {
    this.label_curScore.text = String(this.#score);
    this.node_hudun.active = this.#shields > 0;
    this.light.active = this.#shields > 0;
    this.label_hudun.text = `x${this.#shields}`;
  }

  /** Clouds and land begin anew at the right once they have left at the left. */
  #scroll(way: number): void {
    const half = screen.visibleWidth / 2;
    for (const cloud of this.node_clouds) {
      cloud.x -= way * CLOUDS;
      if (cloud.x < -half - cloud.width) cloud.x = half + cloud.width;
    }
    this.node_tree.x -= way * LAND;
    // Moved by a whole width instead of back to 0, so the rest is kept and the land does not jerk:
    // -753 becomes -3.
    if (this.node_tree.x <= -LAND_WIDTH) this.node_tree.x += LAND_WIDTH;
  }

  #crash(): void {
    // A pipe and the ground can both be met in one frame; only the first schedules a settlement.
    if (!this.#isFlying) return;
    this.bird.state = BirdState.falling;
    this.scheduleOnce(() => void this.#settle(), FALL);
  }

  async #settle(): Promise<void> {
    const score = this.#score;
    const result = await playerData.minigameBirdData.end(this.#row.level, score);
    // The new login tells the page what has come of a flight whose answer was lost.
    if (result) {
      viewManage.open('view/minigame/card_over_view', view =>
        view.setData(result.reward, result.isBest, `本局得分：${score}`),
      );
    }
    // Reached without a result too, so a lost answer does not keep the scene open.
    viewManage.whenAllSeen(() => this.valid && this.close());
  }

  // The pause

  onClickPause(): void {
    if (this.bird.state === BirdState.falling) return;
    this.#setPause(true);
  }

  onClickGoOn(): void {
    this.#setPause(false);
  }

  #setPause(isOpen: boolean): void {
    this.node_pause.active = isOpen;
    if (isOpen) this.holds.hold('menu');
    else this.holds.release('menu');
  }

  /** What has been reached counts. */
  onClickEnd(): void {
    this.#setPause(false);
    // #crash does nothing unless the bird is flying, so this lets a run end that was paused before
    // its first tap. The pause is released first because update moves nothing while held, and the
    // bird could not fall.
    this.bird.state = BirdState.flying;
    this.#crash();
  }

  override onDestroy(): void {
    // The flag lives in the shared tables and would outlast the scene.
    sysData.sysBird.pipeIsRunning = false;
  }
}
