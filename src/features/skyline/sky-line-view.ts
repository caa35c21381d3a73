/*
 * Runs the dice board: it rolls, walks the player's piece square by square, then the lucky piece,
 * and redraws buildings, tasks and rewards at the end. A roll goes from clickTouzi to gotoJump,
 * through toPlayJump until the path is empty, to playEnd, and from there to the next automatic
 * roll or to rest. The state of the game lives in the shared board data, which outlasts the page.
 * While _stop is false or jumpingState is true, refresh draws nothing, so each path has to clear
 * these when it ends.
 */
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { storage } from '#engine/storage';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { hasTaskLeft } from '#features/minigames/tasks';
import type { ItemChange } from '#messages/records/item-change';
import { secondsLeftIn } from '#state/activities';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getTimeDayString, openHelpWindow, showCommonReward, unionSameItem } from '#state/utils';
import { AggSubActivityView } from '#ui/activities/agg-sub-activity-view';
import { CommonHead } from '#ui/common/players/common-head';
import { countDown } from '#ui/kit/count-down';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';
import { type ProgressRow, SkylineOption, SQUARES, skylineProgress } from './rows';
import { SkyLineMapItem, type Square } from './sky-line-map-item';
import { bar, SkyLineRewardIBartem } from './sky-line-reward-i-bartem';
import { claimedTasks, type Rolled } from './skyline-data';

const AUTO = 'skyline_auto';
const JUMP = 'skyline_jump';

/** Whoever has so many dice rolls ten at once. */
const MANY = 100;
/**
 * The most rolls that one click makes; the batch ends sooner when a roll gets no answer.
 */
const BATCH = 10;

/** Seconds for which the lucky piece is seen to leave. */
const LEAVING = 0.5;

/** The player's piece stands so far above the middle of its square. */
const LIFT = 25;

/**
 * Adding SQUARES first keeps the result from going negative: before(0) is 23 % 24 = 23, and
 * before(5) is 28 % 24 = 4.
 */
const before = (square: number) => (square + SQUARES - 1) % SQUARES;

/** The dice board: a ring of buildings that grow when the player's piece comes by. */
export class SkyLineView extends AggSubActivityView {
  rich_countdown = ref(RichText);
  label_pro = ref(Label);
  label_wangneng = ref(Label);
  tog_auto = ref(Toggle);
  tog_jump = ref(Toggle);
  mapItems = refs(SkyLineMapItem);
  player_me = ref(Node);
  head = ref(CommonHead);
  player_lucky = ref(Node);
  player_touzi = ref(Node);
  label_touzi = ref(Label);
  label_state = ref(Label);
  label_dot = ref(Label);
  taskRed = ref(Node);
  scr_reward = ref(ScrollView);
  pre_reward = ref(Prefab);
  big_reward = ref(SkyLineRewardIBartem);
  ten_dice_tips = ref(Node);
  /**
   * Null until the reward list is first built; refresh tells by it whether to build the list or to
   * update it.
   */
  xscr: XScrollView | null = null;
  _group = 1;
  /**
   * True while the game rests. An automatic roll is refused in this state, so the button clears it
   * first.
   */
  _stop = true;
  _playTimeScale = 2;
  _awaitTime = 0.1;
  _playJumpTime = 0;
  _playHighJumpTime = 0;
  /**
   * The square just left, whose gift comes back into sight.
   */
  _lastPid = 0;
  /** What the move has brought, until its end is seen. */
  #won: ItemChange[] = [];
  /**
   * One entry for each reward row; update looks the component up anew each time, since a slot may
   * have none at the moment.
   */
  #cells: { row: ProgressRow; update: () => void }[] = [];
  /** The place of the next reward; the list leads to it once. */
  #next = -1;

  override onLoad(): void {
    super.onLoad();
    overallEventTarget.on('SkyLineSelectPoint', this.#chosen, this);
    overallEventTarget.on('BagItemChange', this.setAmount, this);
  }

  override init(commonId: number, actId: number): void {
    super.init(commonId, actId);
    sysData.sysActGeneric.skylineId = actId;
    this._group = playerData.minigameSkylineData.group;
    // With a record present, refresh does the drawing. Without one the ring is drawn here with all
    // buildings at level 0.
    if (playerData.minigameSkylineData.record.map) return;
    this.initMapData();
  }

  /** In sight, or the server has told of something new. What moves is drawn at its end. */
  override refresh(): void {
    const { minigameSkylineData: board } = playerData;
    sysData.sysActGeneric.skylineId = this._actId;
    // Both checks are needed: a die chosen in the popup moves the piece without clearing _stop, so
    // there jumpingState alone holds the redraw back.
    if (!this._stop || board.jumpingState) return;
    const rows = sysData.sysActGeneric.getSkylineRewardByGroup(this._group);
    if (rows.length === 0 || !board.record.map) return;
    this.initSet();
    // Comes before the drawing below, which reads positions and counts from the board.
    board.updateInfo();
    this.setAmount();
    this.setTaskRed();
    this.initMapData();
    this.setPlayerMePos();
    this.#placeLucky();
    if (this.xscr) this.updateRewardItem();
    else this.showReward();
    this.setAllCount();
    this.setCountdown();
    this.setTouziLabel();
  }

  initSet(): void {
    const { minigameSkylineData: board } = playerData;
    // A switch is on only if its stored value reads as 1.
    board.togAuto = Number(storage.get(AUTO)) === 1;
    board.togJump = Number(storage.get(JUMP)) === 1;
    this.tog_auto.checked = board.togAuto;
    this.tog_jump.checked = board.togJump;
    const own = playerData.getPlayerShow();
    this.head.init(own.id, own.head, playerData.getHeadF(own.skins), own.role_type, false);
    this._stop = true;
    this.setSpeed();
  }

  /** Leaving the page ends what moves; all of it is stored. */
  exit(): void {
    const { minigameSkylineData: board } = playerData;
    // Drops the pending hops and the next automatic roll; the emptied paths leave no rest of a
    // walk for the next visit.
    this.unscheduleAll();
    board.jumpingState = false;
    board.myPlayerPoss = [];
    board.luckyPoss = [];
    this._stop = true;
    // What the interrupted move brought has not been shown yet, so it is shown now.
    this.#showWon();
  }

  override sendEvent(event: ViewEvent): void {
    if (event === ViewEvent.close) this.exit();
    super.sendEvent(event);
  }

  override onDestroy(): void {
    // The board outlives this page; left true, the flag would keep a newly opened page from
    // drawing.
    playerData.minigameSkylineData.jumpingState = false;
  }

  // Rolling

  isAuto(): boolean {
    // The switch alone is not enough: without dice, or with the page out of the scene, the game
    // counts as not automatic and comes to rest.
    const { togAuto, touziNum } = playerData.minigameSkylineData;
    return togAuto && touziNum > 0 && this.node.activeInScene;
  }

  /**
   * The button: an automatic game is stopped by its switch alone. One that has come to rest, as after the last die, goes
   * on.
   */
  async onClickForward(): Promise<void> {
    if (playerData.minigameSkylineData.isBusy) return;
    // Has to precede clickTouzi, which turns back when the game is stopped and the switch is on.
    this._stop = false;
    this.setTouziLabel();
    await this.clickTouzi();
  }

  async clickTouzi(): Promise<void> {
    const { minigameSkylineData: board } = playerData;
    // The first half stops an automatic roll that was scheduled before the game came to rest.
    if ((this._stop && board.togAuto) || board.isBusy) return;
    if (board.touziNum <= 0) {
      this.#rest();
      this.#buy();
      return;
    }
    // 100 dice roll as a batch, 99 do not, and an automatic game rolls one at a time however many
    // there are.
    const isMany = board.touziNum >= MANY && !this.isAuto();
    board.isRolling = true;
    this._stop = false;
    if (isMany) await this.#rollMany();
    else {
      const rolled = await board.roll();
      if (rolled) await board.settled();
      // Released before the check for a closed page, because the flag belongs to the shared board
      // and would otherwise stay set.
      board.isRolling = false;
      if (!this.valid) return;
      if (rolled) this.gotoJump(rolled);
      else this.#rest();
    }
  }

  /** What was rolled before an answer failed to come counts, and is shown. */
  async #rollMany(): Promise<void> {
    const { minigameSkylineData: board } = playerData;
    const won: ItemChange[] = [];
    let dots = 0;
    for (let i = 0; i < BATCH; i++) {
      const rolled = await board.roll();
      // Earlier rolls remain valid: after 4, 6 and 2 and then no answer, the piece still moves on
      // by 12.
      if (!rolled) break;
      won.push(...rolled.reward);
      dots += rolled.dot;
    }
    if (dots > 0) await board.settled();
    board.isRolling = false;
    // Stands before the validity check so that the rewards are shown even if the page was closed
    // meanwhile.
    showCommonReward(unionSameItem(won));
    if (!this.valid) return;
    if (dots === 0) {
      this.#rest();
      return;
    }
    board.dot = dots;
    // The path is built for the sum of all dots, but just its last square is used: the piece is
    // set there at once. This counts on the path holding at least one square.
    board.createPlayerJumpPos();
    board.myPlayerPos = board.myPlayerPoss.at(-1)!;
    // Emptied so that no later toPlayJump walks squares the piece has already passed.
    board.myPlayerPoss = [];
    this._lastPid = before(board.myPlayerPos);
    this.setPlayerMePos();
    this.playEnd();
  }

  /**
   * An arrow field, so that it can be registered as a listener and still reach the page.
   */
  #chosen = (rolled: Rolled): void => this.gotoJump(rolled);

  gotoJump({ dot, reward }: Rolled): void {
    const { minigameSkylineData: board } = playerData;
    // Held back until playEnd, so the player sees the gain after the walk and not before it.
    this.#won = reward;
    board.jumpingState = true;
    board.dot = dot;
    board.createPlayerJumpPos();
    this.setAmount();
    this.setSpeed();
    this.label_dot.text = String(dot);
    this.playTweenTouziNode();
    // 0.4 seconds is the length of the die's shaking; with the jump switch on, the walk starts
    // without waiting for it.
    this.scheduleOnce(this.toPlayJump, board.togJump ? 0 : 0.4);
  }

  /** The die shakes before it lies still. */
  playTweenTouziNode(): void {
    tween(this.player_touzi)
      .during(0.4, share => {
        // Three swings to and fro whose width shrinks to nothing: near the start, at share 1/12,
        // the angle is about 9 degrees, and at share 1 it is 0.
        this.player_touzi.angle = 10 * Math.sin(share * 6 * Math.PI) * (1 - share);
      })
      .start();
  }

  setSpeed(): void {
    const { togJump } = playerData.minigameSkylineData;
    // Divided by the scale of 2, a hop takes 0.2 seconds, or 0.03 with the jump switch on; the
    // last one takes 0.3 or 0.05. The pause between hops is not scaled.
    this._playJumpTime = (togJump ? 0.06 : 0.4) / this._playTimeScale;
    this._playHighJumpTime = (togJump ? 0.1 : 0.6) / this._playTimeScale;
    this._awaitTime = togJump ? 0 : 0.1;
  }

  // The player's piece

  toPlayJump = (): void => {
    const { minigameSkylineData: board } = playerData;
    // Takes one square per call and is scheduled again after landing, so the walk ends when the
    // path is empty.
    const next = board.myPlayerPoss.shift();
    if (next === undefined) {
      this.playEnd();
      return;
    }
    // Reckoned from the target and not from where the piece stands, which relies on the path
    // advancing one square at a time.
    this._lastPid = before(next);
    // Asked after the shift, so an empty path means that this hop is the last and gets the longer
    // time.
    const isLast = board.myPlayerPoss.length === 0;
    this.#hop(this.player_me, next, LIFT, isLast ? this._playHighJumpTime : this._playJumpTime, () => {
      board.myPlayerPos = next;
      this.mapItems[next]!.playAni();
      this.mapItems[next]!.hideFudai(true);
      // Clears just the mark of the player's piece; a gift that the lucky piece covers as well
      // stays hidden.
      this.mapItems[this._lastPid]!.hideFudai(false);
      // On a shared square the lucky piece is hidden, and it shows again once the player's piece
      // has moved on.
      if (board.luckyLiveTime > 0) this.player_lucky.active = next !== board.luckyPos;
      this.scheduleOnce(this.toPlayJump, this._awaitTime);
    });
  };

  #hop(piece: Node, square: number, lift: number, seconds: number, arrived: () => void): void {
    const from = piece.position;
    const to = this.#placeOf(square);
    tween(piece)
      .during(seconds, share => {
        // An arc over the straight line: 40 high halfway and 0 at both ends, so the piece lands on
        // its square exactly.
        const up = 40 * Math.sin(Math.PI * share);
        piece.setPosition(from.x + (to.x - from.x) * share, from.y + (to.y + lift - from.y) * share + up);
      })
      .call(arrived)
      .start();
  }

  #placeOf(square: number) {
    // Goes through world coordinates because squares and pieces may hang under different nodes.
    // The lucky piece uses the result too, so its parent must share the space of the player's
    // piece.
    return this.player_me.parent!.fromWorld(this.mapItems[square]!.node.worldPosition);
  }

  setPlayerMePos(): void {
    const { myPlayerPos } = playerData.minigameSkylineData;
    const { x, y } = this.#placeOf(myPlayerPos);
    this.player_me.setPosition(x, y + LIFT);
  }

  playEnd(): void {
    const { minigameSkylineData: board } = playerData;
    // First of all, since everything drawn below reads the board.
    board.updateInfo();
    this.initMapData();
    this.setTaskRed();
    this.setAllCount();
    // After initMapData, because setData of a square puts its light out again.
    this.mapItems[board.myPlayerPos]!.showCjEff();
    // Before the event, because it measures the shared bar from which the reward items reckon
    // their fill.
    this.updateRewardItem();
    overallEventTarget.emit('SkylineUpateDot');
    this.#showWon();
    // The lucky piece moves after the player's; jumpingState stays true until luckyEnd or
    // #luckyGone clears it.
    if (board.luckyLiveTime > 0) {
      board.createLuckyJumpPos();
      this.toLuckyJump();
      return;
    }
    board.jumpingState = false;
    if (board.setCanBuildLucky()) this.initLuckyPos();
    else this.player_lucky.active = false;
    this.#continue();
  }

  #showWon(): void {
    const won = this.#won;
    // Emptied before showing, so that a later call, such as the one from exit, cannot show the
    // same gain twice.
    this.#won = [];
    if (won.length === 0) return;
    // A window after each roll would stop a game that goes on by itself.
    if (playerData.minigameSkylineData.togAuto) viewManage.showItemTips(won, this);
    else showCommonReward(won);
  }

  #continue(): void {
    // If a chosen die moved the piece of a resting game, _stop is still true and clickTouzi
    // returns at once, so the game does not start by itself.
    if (this.isAuto()) this.scheduleOnce(() => void this.clickTouzi(), 0.2);
    else this.#rest();
  }

  #rest(): void {
    // Set before the label, which shows the automatic text while this is false.
    this._stop = true;
    this.setTouziLabel();
    this.setAmount();
  }

  // The lucky piece

  /** After the page was opened, or a lost answer. */
  #placeLucky(): void {
    const { minigameSkylineData: board } = playerData;
    if (board.setCanBuildLucky() || board.luckyLiveTime > 0) {
      // The position is taken from the record here, as no walk has brought the piece to its
      // square.
      board.luckyPos = board.record.luckyPos ?? 0;
      this.initLuckyPos(true);
    } else this.player_lucky.active = false;
  }

  /** With light around it when it has just come. */
  initLuckyPos(isQuiet = false): void {
    const { luckyPos, myPlayerPos } = playerData.minigameSkylineData;
    const { x, y } = this.#placeOf(luckyPos);
    // Hidden when the player stands on the same square; the gift there is covered all the same.
    this.player_lucky.active = luckyPos !== myPlayerPos;
    this.player_lucky.setPosition(x, y);
    this.mapItems[luckyPos]!.hideFudai(true, true);
    // Square 24 may be asked for here: #face takes it modulo SQUARES, so a piece on 23 looks
    // towards 0.
    this.#face(luckyPos + 1);
    if (!isQuiet) this.mapItems[luckyPos]!.showCjEff();
  }

  #face(square: number): void {
    // True when the piece stands to the right of its goal; the picture is then mirrored.
    const isRight = this.player_lucky.x > this.#placeOf(square % SQUARES).x;
    this.player_lucky.setScale(isRight ? -1 : 1, 1);
  }

  toLuckyJump = (): void => {
    const { minigameSkylineData: board } = playerData;
    const next = board.luckyPoss.shift();
    if (next === undefined) {
      this.luckyEnd();
      return;
    }
    board.jumpingState = true;
    // It may have been hidden under the player's piece, so it is shown for the hop and hidden
    // again if it lands there.
    this.player_lucky.active = true;
    this.#face(next);
    this.#hop(this.player_lucky, next, 0, this._playJumpTime, () => {
      this.mapItems[next]!.playAni();
      this.mapItems[next]!.hideFudai(true, true);
      // The second argument names the lucky piece's own mark, so a gift that the player covers is
      // not revealed.
      this.mapItems[before(next)]!.hideFudai(false, true);
      this.player_lucky.active = next !== board.myPlayerPos;
      this.scheduleOnce(this.toLuckyJump, this._awaitTime);
    });
  };

  luckyEnd(): void {
    const { minigameSkylineData: board } = playerData;
    if (board.isLeaving) {
      this.mapItems[board.luckyPos]!.showCjEff();
      // The game stays held during the half second of light; #luckyGone then releases it and goes
      // on.
      this.scheduleOnce(this.#luckyGone, LEAVING);
      return;
    }
    board.jumpingState = false;
    this.#continue();
  }

  /** The building where it was last has grown. */
  #luckyGone = (): void => {
    const { minigameSkylineData: board } = playerData;
    // Kept aside because luckyPos is set to 0 below, while emitLvChange still needs the square.
    const square = board.luckyPos;
    this.mapItems[square]!.hideFudai(false, true);
    this.player_lucky.active = false;
    board.jumpingState = false;
    board.lastLuckyPos = 0;
    board.luckyPos = 0;
    board.luckyLiveTime = 0;
    board.emitLvChange(square);
    this.#continue();
  };

  // What stands around

  initMapData(): void {
    const { record, myPlayerPos, luckyPos, luckyLiveTime } = playerData.minigameSkylineData;
    const { map = [] } = record;
    const rows = sysData.sysActGeneric.getCurrSkyLineMapRef(this._group);
    // One index serves the item, its table row and its level, so mapItems must be in the order of
    // the ring. An item without a row keeps its look.
    for (const [i, item] of this.mapItems.entries()) {
      item.clicked = this.#explain;
      if (rows[i]) item.setData({ row: rows[i], level: map[i] ?? 0 });
      // Both marks are set afresh for each square, which also clears those left by an interrupted
      // walk.
      item.hideFudai(i === myPlayerPos);
      item.hideFudai(luckyLiveTime > 0 && i === luckyPos, true);
    }
  }

  #explain = (square: Square): void => {
    const { row, level } = square;
    viewManage.open('view/activity/activity_skyline/build_detail', view => {
      // Level n has its reward at index n - 1: level 3 shows reward[2] now and reward[3] after
      // growth. On a free place index -1 gives undefined and so an empty list; at the top level
      // next is undefined.
      const [reward, next] = [row.reward[level - 1], row.reward[level]];
      view.setData(square, row.name, level, reward ? [reward] : [], next && [next]);
    });
  };

  setTouziLabel(): void {
    const { togAuto, touziNum } = playerData.minigameSkylineData;
    this.label_state.text = togAuto && !this._stop ? '自动前进中' : '前进';
    // The hint for ten dice follows the same limit of 100 as the batch, and is off while the
    // automatic switch is on.
    this.ten_dice_tips.active = touziNum >= MANY && !togAuto;
  }

  setAmount(): void {
    this.label_touzi.text = `x${playerData.minigameSkylineData.touziNum}`;
    this.label_wangneng.text = `x${playerData.bag.getAmount(ItemIdStatic.ItemIdAutoDie)}`;
  }

  get #tasks() {
    return sysData.sysActGeneric.getSkylineTaskByGroup(this._group);
  }

  /**
   * A function and not a value, so that the task window, which receives it, can read the state
   * again after a claim.
   */
  #taskState = () => {
    const { record } = playerData.minigameSkylineData;
    return { claimed: claimedTasks(record), progress: skylineProgress(record) };
  };

  setTaskRed(): void {
    const { claimed, progress } = this.#taskState();
    this.taskRed.active = hasTaskLeft(this.#tasks, claimed, progress);
  }

  setAllCount(): void {
    this.label_pro.text = `累计前进：${playerData.minigameSkylineData.allForwardTime}次`;
  }

  setCountdown(): void {
    countDown(
      this.rich_countdown,
      () => secondsLeftIn(this._actId),
      left => `活动倒计时：${getTimeDayString(left)}`,
      () => {
        this.rich_countdown.text = '已结束';
      },
    );
  }

  // Rewards for many rolls

  showReward(): void {
    this.xscr ??= new XScrollView(this.scr_reward);
    this.xscr.clear();
    const rows = sysData.sysActGeneric.getSkylineRewardByGroup(this._group);
    // Measured before the cells exist, since their first setData already reads the shared bar.
    this.#measure(rows);
    this.#cells = rows.map(row => {
      const slot = this.xscr!.add<ProgressRow>(this.pre_reward);
      const cell = () => slot.scrollItem?.getComponent(SkyLineRewardIBartem);
      slot.data = row;
      // Runs when the list has made the item for this slot; until then cell() gives undefined and
      // nothing is filled.
      slot.initCallback = () => cell()?.setData(row);
      return { row, update: () => cell()?.updateData() };
    });
    this.#scrollToNext(rows);
  }

  updateRewardItem(): void {
    const rows = this.#cells.map(({ row }) => row);
    this.#measure(rows);
    for (const { update } of this.#cells) update();
    const { numReward } = playerData.minigameSkylineData;
    // Once everything is claimed, the list stays where the player left it.
    if (rows.some(({ id }) => !numReward[id])) this.#scrollToNext(rows);
  }

  #measure(rows: readonly ProgressRow[]): void {
    const { allForwardTime: count, numReward } = playerData.minigameSkylineData;
    // Needs rows in rising order. With rewards at 10, 30 and 60 and a count of 35 this gives 60
    // and then 30; past the last reward it is 0, which matches no row.
    bar.conditNum = rows.find(({ condit }) => condit > count)?.condit ?? 0;
    bar.lastCondit = rows.findLast(({ condit }) => condit <= count)?.condit ?? 0;
    // The first large reward not yet claimed, or the last row when none is left; an empty list
    // leaves the big item as it is.
    const great = rows.find(({ id, greatReward }) => greatReward === 1 && !numReward[id]) ?? rows.at(-1);
    if (great) this.big_reward.setData(great);
  }

  #scrollToNext(rows: readonly ProgressRow[]): void {
    const { allForwardTime: count, numReward } = playerData.minigameSkylineData;
    const open = rows.findIndex(({ id, condit }) => !numReward[id] && condit <= count);
    // A reward that can be claimed comes first, then the next unclaimed one; with none left, -1 is
    // raised to 0.
    const next = Math.max(0, open >= 0 ? open : rows.findIndex(({ id }) => !numReward[id]));
    if (next === this.#next) return;
    this.#next = next;
    // Place 3 of 12 rows leads to a quarter of the content's width, which is read when the timer
    // fires.
    const share = next / rows.length;
    const { scr_reward: scroll } = this;
    this.scheduleOnce(() => scroll.scrollToOffset({ x: share * scroll.content.width, y: 0 }, 0.1), 0.1);
  }

  // Buttons

  onClickAuto(): void {
    const { minigameSkylineData: board } = playerData;
    board.togAuto = this.tog_auto.checked;
    storage.set(AUTO, board.togAuto ? '1' : '0');
    this.setTouziLabel();
    // Switching on wakes a resting game; a running one picks up the switch by itself in #continue.
    if (this._stop && this.isAuto()) void this.onClickForward();
  }

  onClickJump(): void {
    const { minigameSkylineData: board } = playerData;
    board.togJump = this.tog_jump.checked;
    storage.set(JUMP, board.togJump ? '1' : '0');
    // Applies from the next hop on; one already under way keeps its time.
    this.setSpeed();
  }

  onClickTask(): void {
    viewManage.open(DRD.viewObject.minigameBirdTask, view => {
      // Goes through the same claim as the roll rewards, told apart by the option.
      const claim = (id: number) => playerData.minigameSkylineData.claim(SkylineOption.claimTask, id);
      view.initData(this._actId, this.#tasks, this.#taskState, claim);
    });
  }

  onClickDice(): void {
    viewManage.open('view/activity/activity_skyline/point_select');
  }

  onClickRecord(): void {
    const rows = sysData.sysActGeneric.getCurrSkyLineMapRef(this._group);
    const { log = [] } = playerData.minigameSkylineData.record;
    // Stored entries hold the index of a square, not its name, so the name comes from the table
    // row at that index.
    const lines = log.map(
      ([square, level]) =>
        `<color=#bb6c2c>${rows[square]?.name}</color>升级为<color=#bb6c2c>${level}级</color>`,
    );
    viewManage.open('view/activity/activity_skyline/record', view => view.setRecord(lines));
  }

  onClickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.skyline_tips);
  }

  #buy(): void {
    const row = sysData.sysShop.findByIdItemPrice(ItemIdStatic.ItemIdDie);
    // Without a price for dice no window opens, and the game simply rests.
    if (!row) return;
    viewManage.open(DRD.viewObject.commonAddItem, view => view.init(row));
  }
}
