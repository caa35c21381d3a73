/*
 * Shows the arena across servers in one of three states, match, grading or recess, and carries a
 * challenge from the tap to its result. init fetches the data, shares it with the rest of the
 * client and switches to the panel of the state. A panel begins a fight through this view, which
 * locks the challenge button, loads and runs the fight, and reports the winner to the server.
 * After the answer the button is freed, everything is fetched anew and the result opens. Fights
 * with players come decided from the server, those with robots are fought here.
 */
import { runDuel, showDuel } from '#battle/field/duel';
import type { MonsterCampEntry } from '#battle/field/monster-rows';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import type { CrossArenaInfo, CrossFight } from '#features/arena/arena-api';
import { CrossArenaState } from '#features/arena/arena-data';
import { FightKind, type ScoredRecord, withScores } from '#features/arena/screen/result-view';
import { shareFight } from '#features/chat/cards/shared-fights';
import type { FightRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import type { RankEntry } from '#messages/records/player-show';
import { CCError } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { asFighter } from '#state/player/loadout';
import { playerData } from '#state/player-data';
import { ChannelType, ChatBattleType } from '#state/public-def/chat';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { openHelpWindow, showCommonReward, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { loadRobotFight, scaleOf } from '../robot-fight';
import { openShop } from '../shop/open-shop';
import { CrossArenaGradingView } from './grading-view';
import { CrossArenaMatchView } from './match-view';
import { CrossArenaRecessView } from './recess-view';

const { MATCH, GRADING, RECESS } = CrossArenaState;

/** Seconds until both begin. */
const BEFORE = 2;

/** The arena across servers, whatever goes on there now. */
export class CrossArenaView extends FullScreenView {
  title = ref(Label);
  matchNode = ref(CrossArenaMatchView);
  gradingNode = ref(CrossArenaGradingView);
  recessNode = ref(CrossArenaRecessView);
  /** Gone in the recess. */
  hideBtnList = refs(Node);
  /** What a victory brings. */
  clgTips = ref(Node);
  clgItem0 = ref(PropItem);
  clgItem1 = ref(PropItem);
  clgItem0Amount = ref(Label);
  clgItem1Amount = ref(Label);
  arenaBtn = ref(Node);
  challengeBtn = ref(Button);
  /**
   * Counts as recess until the first answer has come.
   */
  _type: CrossArenaState = RECESS;
  /**
   * Looked up by the number of the state, so the order has to follow that of CrossArenaState.
   */
  readonly _titleNameList = ['跨服排位赛', '定级赛', '休赛期'];
  _crossArenaData: CrossArenaInfo | null = null;

  override getViewName(): string {
    return 'CrossArenaView';
  }

  override onLoad(): void {
    watchDots(this, this.#showDots);
    // A new day may change the state too, so everything is fetched and not just the dots.
    overallEventTarget.on('updateDayAlarmClock', () => void this.init(), this);
  }

  get crossAreanData(): CrossArenaInfo {
    return this._crossArenaData ?? {};
  }

  override refresh(): void {
    void this.init();
  }

  async init(): Promise<void> {
    const info = await gameApi.arenaApi.getCrossArenaInfo(0, 10);
    // The view may have been closed while the answer was on its way.
    if (!this.valid) return;
    if (!info) {
      // Who has seen something goes on with it.
      if (!this._crossArenaData) this.close();
      return;
    }
    this._crossArenaData = info;
    // The hub counts the grading fights that are left from this shared copy, so it has to change
    // together with the view's own.
    playerData.arenaData.crossArenaData = info;
    this.flushCrossAreanView(playerData.arenaData.getCrossArenaType(info));
  }

  flushCrossAreanView(state: CrossArenaState): void {
    this._type = state;
    const panels = { [MATCH]: this.matchNode, [GRADING]: this.gradingNode, [RECESS]: this.recessNode };
    // Exactly one panel is left active, and it is filled only after the switch.
    for (const panel of Object.values(panels)) panel.node.active = panel === panels[state];
    this.title.text = this._titleNameList[state]!;
    for (const node of this.hideBtnList) node.active = state !== RECESS;
    this.clgTips.active = state === MATCH;
    panels[state].init(this);
    this.updateClgAwardItem();
    this.#showDots();
  }

  updateClgAwardItem(): void {
    const { stepAward } = sysData.sysArena.arenaData;
    const cells = [this.clgItem0, this.clgItem1];
    const amounts = [this.clgItem0Amount, this.clgItem1Amount];
    for (const [i, cell] of cells.entries()) {
      // The table may name fewer than two rewards; a missing one leaves both values undefined,
      // which hides the cell and empties its label.
      const [itemId, amount] = stepAward[i] ?? [];
      cell.node.active = !!itemId;
      // The number stands in the label beside it, as x20 for 20, so the cell itself is given 0.
      if (itemId) cell.setData({ itemId, amount: 0 }, false);
      amounts[i]!.text = amount ? `x${amount}` : '';
    }
  }

  /**
   * An arrow function, because it is handed over as a bare function and still needs this view.
   */
  #showDots = (): void => {
    const { arenaData } = playerData;
    showRedPoint(this.arenaBtn, arenaData.getArenaRed());
    showRedPoint(this.challengeBtn.node, arenaData.getCrossArenaRed());
  };

  // Buttons

  onclickArena(): void {
    sysData.sysFuncOpen.goHome(Functions.ARENA);
    this.viewManage.whenAllSeen(() => this.close());
  }

  onclickShop(): void {
    openShop();
  }

  onclickAwards(): void {
    viewManage.open('view/cross_arena/awards');
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.crossArean);
  }

  onclickChallenge(): Promise<void> {
    // Which panel fights is decided by the state at the moment the challenge begins.
    return this.challenge(() =>
      this._type === GRADING ? this.gradingNode.challenge() : this.matchNode.randomChallenge(),
    );
  }

  /** One at a time, also where a row of the ranking and the button below are tapped: each fight costs a ticket. */
  readonly challenge = oneAtATime((begin: () => Promise<void>) => begin());

  // Fights

  /** Against a player; the server has decided it. */
  async openMatchFight({ data }: CrossFight): Promise<void> {
    const { record } = data ?? {};
    // Without a record there is nothing to show. The button has not been locked yet, so nothing
    // needs freeing.
    if (!record) return;
    await this.#begin(async () => {
      await showDuel(record, '跨服段位赛', winSide => void this.endFight(winSide, record), BEFORE);
    });
  }

  openMatchRobotFight(body: MonsterCampEntry, robot: RankEntry): Promise<void> {
    // In a match the robot's strength comes in valueStr, in grading it comes in value; scaleOf
    // reads text and numbers alike.
    return this.#fightRobot(body, robot, scaleOf(robot.valueStr), this.endMatchRobotFight);
  }

  openGradeFight(body: MonsterCampEntry, robot: RankEntry): Promise<void> {
    return this.#fightRobot(body, robot, scaleOf(robot.value), this.endGradeFight);
  }

  async #fightRobot(
    body: MonsterCampEntry,
    robot: RankEntry,
    scale: number,
    ended: (winSide: number, robot: RankEntry, monsterId: number) => Promise<void>,
  ): Promise<void> {
    await this.#begin(async () => {
      const field = await loadRobotFight(body, robot, scale);
      // Loading can also end without a field and without an error. Then no end of a fight would
      // ever free the button, so it is done here.
      if (field) runDuel(field, '跨服段位赛', winSide => void ended(winSide, robot, body[0]), BEFORE);
      else this.#goOn();
    });
  }

  /** Until the fight has ended there is no other; one that cannot be loaded has ended. */
  async #begin(load: () => Promise<void>): Promise<void> {
    // Stays locked after a successful load, too: only the end of the fight frees it, through
    // #goOn. `challenge` alone would not do, as the fight with a robot runs on after its promise
    // is fulfilled.
    this.challengeBtn.interactable = false;
    try {
      await load();
    } catch (error) {
      CCError('载入战斗失败', error);
      // A load that failed has no end that could free the button.
      this.#goOn();
    }
  }

  async endFight(winSide: number, fought: FightRecord): Promise<void> {
    const reply = await gameApi.arenaApi.crossAreanFightEnd(isWin(winSide));
    // Before the answer is looked at, so that a missing one does not leave the button locked.
    this.#goOn();
    if (!reply) {
      viewManage.showTips('战斗结果未能确认');
      return;
    }
    // The server's record goes before the one that was shown; whatever else the answer holds,
    // apart from the rewards, is taken as scores.
    const { record = fought, rewards = [], ...scores } = reply;
    this.openSunUp(withScores(record, scores), FightKind.match, rewards);
  }

  /**
   * An arrow function, as is endGradeFight: #fightRobot calls both as plain functions, where a
   * method would lose this view.
   */
  endMatchRobotFight = async (winSide: number, robot: RankEntry, monsterId: number): Promise<void> => {
    // The player stands on the left, which is side 0, so winSide 0 is sent as 1 and any other as
    // 0. The robot's id tells the server whom he fought.
    const reply = await gameApi.arenaApi.crossAreanFightEnd(isWin(winSide), robot.id);
    this.#goOn();
    if (!reply) {
      viewManage.showTips('战斗结果未能确认');
      return;
    }
    const { rewards = [], ...scores } = reply;
    const own = asFighter(playerData.getPlayerShow());
    // The monster's id has to come after the spread, or the robot's own id from the ranking would
    // stay.
    const enemy = { ...asFighter(robot), id: monsterId };
    // This fight was decided here, so its record is put together here as well, without a time of
    // its own.
    const record = withScores({ winSide, dtMill: 0, leftFights: [own], rightFights: [enemy] }, scores);
    this.openSunUp(record, FightKind.match, rewards, monsterId);
  };

  endGradeFight = async (winSide: number, robot: RankEntry, monsterId: number): Promise<void> => {
    const reply = await gameApi.arenaApi.crossArenaStageInitEnd(isWin(winSide));
    this.#goOn();
    if (!reply) {
      viewManage.showTips('战斗结果未能确认');
      return;
    }
    const [own, enemy] = [playerData.getPlayerShow(), robot].map(asFighter);
    const fighters = { leftFights: [own!], rightFights: [{ ...enemy, id: monsterId }] };
    const { rewards = [] } = reply;
    // The result gets an empty list of rewards; they are shown in a window of their own once it
    // has been closed.
    this.openSunUp({ winSide, ...fighters, dtMill: 0 }, FightKind.grading, [], monsterId, () => {
      if (rewards.length > 0) showCommonReward(rewards);
    });
  };

  /** All that the fight has changed comes anew. */
  #goOn(): void {
    // The player may have closed the view during the fight; then there is no button to free and
    // nothing to draw.
    if (!this.valid) return;
    this.challengeBtn.interactable = true;
    void this.init();
  }

  openSunUp(
    record: ScoredRecord,
    kind: FightKind,
    rewards: readonly ItemChange[],
    monsterId?: number,
    onClose?: () => void,
  ): void {
    viewManage.open(DRD.viewObject.jjcViewSumUp, view => {
      view.init(record, kind, rewards, 0, monsterId);
      const keys = { targetId: record.leftFights?.[0]?.id, dtMill: record.dtMill };
      // Only a match against a player can be shared. The keys name a fight by its left fighter and
      // its time, and the records of robot fights made here all have the time 0.
      if (kind === FightKind.match && monsterId === undefined)
        view.openShareBtn(() => shareFight(keys, ChatBattleType.CROSS_ARENA, ChannelType.CROSS));
      view.setEventCallback(event => {
        // Other events of the view come through the same callback and must not set off the
        // rewards.
        if (event === ViewEvent.close) onClose?.();
      });
    });
  }
}

/** As the server wants it. */
const isWin = (winSide: number): number => (winSide === 0 ? 1 : 0);
