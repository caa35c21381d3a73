/*
 * Draws the war of two guilds: flags and markers on three roads, a clock, the boss, the building
 * and the best artifacts. initView first draws what playerData holds, then sends requests whose
 * answers redraw their parts. update follows the clock: a new phase goes through #enter once, and
 * during Combat and Settlement the rounds that have passed become losses on flags and markers.
 * state must be set before changeState, and changeState must run before roads or markers are
 * drawn, because they take their phase from roadState.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { closeWithGuild } from '#features/guild/close-with-guild';
import { GuildFlagItem } from '#features/guild/flag/guild-flag-item';
import type { GuildWarAllocation } from '#messages/records/guild-war';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { getSecond, openHelpWindow, setModel, showRedPoint, timeConvert } from '#state/utils';
import { ChatEnterItem } from '#ui/home/info/chat-bar';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { artifactRow } from '../artifact-row';
import { loadBossOfToday } from '../boss/boss-of-today';
import { fetchArtifacts } from '../fetch-artifacts';
import { countOn } from '../guild-war-data';
import { GuildWarStateEnum, GuildWarStateName, Side } from '../kinds';
import { ROUND_SECONDS } from '../timetable';
import { GuildWarFightItem } from './guild-war-fight-item';
import { GuildWarFlagItem } from './guild-war-flag-item';

/**
 * GuildWarRoad sends the two joins and GuildWarRoadChange; this scene listens to all four.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    JoinGuildWarSuccess: [road: number, members: number];
    JoinGuildWarGodSuccess: [road: number];
    GuildWarBuildUpLv: [];
    GuildWarRoadChange: [];
  }
}

const { Sign, Adjust, Combat, Settlement, End } = GuildWarStateEnum;
/**
 * Roads count from 1, while roadState, roadFinishList and the lists of flags and markers count
 * from 0, hence road - 1.
 */
const ROADS = [1, 2, 3] as const;

/** Seconds until the fight is asked for again: at its very beginning the server may not know it yet. */
const RETRY = 2;

/**
 * Name given to the loaded model, by which #loadBoss sees that it is already there.
 */
const BOSS = 'guildwar_boss';
const BOSS_SIZE = 60;
const ARTIFACT_SIZE = 200;

/** The two guilds of the day, and the three roads between them. */
export class GuildWarScene extends FullScreenView {
  lblTime = ref(Label);
  bar = ref(ProgressBar);
  baseRed = ref(Node);
  baseBlue = ref(Node);
  /** Nobody tells what is on the other guild's flag. */
  redFlag = ref(Node);
  blueFlag = ref(GuildFlagItem);
  redName = ref(Label);
  redServer = ref(Label);
  blueName = ref(Label);
  blueServer = ref(Label);
  /** Top to bottom. */
  redList = refs(GuildWarFlagItem);
  blueList = refs(GuildWarFlagItem);
  fightList = refs(GuildWarFightItem);
  myGodNode = ref(Node);
  myGodModel = ref(Node);
  enemyGodNode = ref(Node);
  enemyGodModel = ref(Node);
  bossNode = ref(Node);
  bossModel = ref(Node);
  bossTime = ref(Label);
  bossRedNode = ref(Node);
  buildLv2 = ref(Node);
  buildLv3 = ref(Node);
  build_node = ref(Node);
  btnReport = ref(Node);
  chatEnter = ref(ChatEnterItem);

  /** The phase that is shown. */
  state = 0;
  /**
   * While this is null, update and the methods that draw roads and markers return without doing
   * anything.
   */
  embattleData: GuildWarAllocation | null = null;
  /** Rounds of the fight that are over. */
  curRound = 0;
  /** Phases of the three roads. */
  roadState = [0, 0, 0];
  /** 1 where all has been fought. */
  roadFinishList = [0, 0, 0];
  /**
   * initBossInfo runs once a second, so without this a slow load would be started again and again.
   */
  #isLoadingBoss = false;

  override getViewName(): string {
    return 'guildWarScene';
  }

  override onLoad(): void {
    closeWithGuild(this);
    const on = overallEventTarget.onFor(this);
    on('JoinGuildWarSuccess', road => {
      // The arrows go at once; requestEmbattle then brings the allocation whose my_road decides
      // which prompt returns.
      this.#stopPrompts(road);
      void this.requestEmbattle();
    });
    on('GuildWarRoadChange', () => void this.requestEmbattle());
    on('GuildWarBuildUpLv', () => this.initBuild());
    on('JoinGuildWarGodSuccess', road => {
      this.initGodEquip(Side.own);
      // Must come before initMyRoad: this hides the arrows on the own flags, and initMyRoad puts
      // back those that are still due.
      this.#stopPrompts(road);
      this.initMyRoad();
    });
    on('UpdateRedPoint', () => this.#showDots());
  }

  initView(): void {
    const { guildWar } = playerData;
    this.embattleData = guildWar.guildWarEmbattle;
    this.state = guildWar.phase;
    this.setRound();
    this.changeState(this.state);
    this.initEneyRoad();
    this.initMyRoad();
    this.#setMarkers();
    this.showReportButton();
    this.initBossInfo();
    // None of these requests is awaited, so answers may come in any order and after the scene has
    // closed; the redraws that follow them check valid for that reason.
    for (const side of [Side.own, Side.other]) void this.requestGodRoadData(side);
    this.initBuild();
    void playerData.guildWar.fetchBuilding();
    void this.requestRoads();
    if (this.#isFought) void this.requestBattling();
    this.schedule(this.initBossInfo, 1);
    this.schedule(this.#askAgain, RETRY);
    // Sets clock and bar now rather than at the next tick.
    this.update();
  }

  /** After a broken connection. */
  override async refresh(): Promise<void> {
    await Promise.all([this.requestEmbattle(), playerData.guildWar.fetchBuilding()]);
    if (this.#isFought) await this.requestBattling();
  }

  // The clock

  get #isFought(): boolean {
    // Settlement counts as well, since the battle is still needed then to show how the roads
    // ended.
    return this.state === Combat || this.state === Settlement;
  }

  override update(): void {
    if (!this.embattleData) return;
    const [phase, left, length] = playerData.guildWar.getCurPeriodAndLeftTime();
    if (phase !== this.state) this.#enter(phase);
    // With length 600 and left 150 the bar stands at (600 - 150) / 600 = 0.75. Out of season and
    // after the end it is full, and nothing is divided by the length.
    this.bar.progress = phase === 0 || phase === End ? 1 : (length - left) / length;
    const time = phase === 0 ? '休赛期' : phase === End ? '本周已结束' : periodText(phase, left);
    if (this.lblTime.text !== time) this.lblTime.text = time;
    if (phase === 0) return;
    // Repeated although the phase may be the same, since a single road can pass its own end in the
    // middle of Combat.
    this.changeState(phase);
    if (!this.#isFought) return;
    this.showReportButton();
    // Must come before updateBattleState, which takes curRound as the limit of what may be shown.
    this.setRound();
    this.updateBattleState();
  }

  #enter(phase: number): void {
    // Set first, because #isFought and the drawing methods below read it, and because update would
    // otherwise enter the same phase again.
    this.state = phase;
    this.showReportButton();
    // Each day brings another opponent, and each week begins with empty roads and no building.
    if (phase !== 0 && !this.#isFought) void this.requestEmbattle();
    if (phase === Adjust) for (const side of [Side.own, Side.other]) void this.requestGodRoadData(side);
    if (phase === Combat) void this.requestBattling();
    this.changeState(phase);
    this.#setMarkers();
    this.initEneyRoad();
    this.initMyRoad();
    this.initBuild();
  }

  /** Whatever was lost on the way. */
  #askAgain = (): void => {
    // Tried every RETRY seconds during Combat and Settlement until a battle is there, so a failed
    // or early request is made up for.
    if (this.#isFought && !playerData.guildWar.hasBattle) void this.requestBattling();
  };

  setRound(): void {
    this.curRound = playerData.guildWar.roundsOver;
  }

  /** A road whose duels are over need not wait for the others. */
  changeState(phase: number): void {
    const { guildWar } = playerData;
    const start = guildWar.getStartFightTime();
    const rounds = guildWar.getAllRoadRounds();
    // Needs a known start and a battle that has come in; until then a road keeps the phase of the
    // war. With 2, 5 and 3 rounds, the first road turns to Settlement once more than 2 *
    // ROUND_SECONDS have passed, the second after 5.
    const isOver = (road: number) =>
      start > 0 && guildWar.hasBattle && getSecond() > start + ROUND_SECONDS * rounds[road - 1]!;
    this.roadState = ROADS.map(road => (isOver(road) ? Settlement : phase));
  }

  /** Reports are there once all roads have been fought; a day without an opponent has none. */
  showReportButton(): void {
    const { guildWar } = playerData;
    // The longest road counts: with 2, 5 and 3 rounds the button waits for 5 * ROUND_SECONDS.
    const end = guildWar.getStartFightTime() + ROUND_SECONDS * Math.max(...guildWar.getAllRoadRounds());
    this.btnReport.active = ROADS.some(road => guildWar.isRoadKnown(road)) && getSecond() > end;
  }

  // Requests

  async requestEmbattle(): Promise<void> {
    const allocation = await playerData.guildWar.fetchAllocation();
    // Without an answer the last allocation stays on the screen.
    if (!allocation || !this.valid) return;
    this.embattleData = allocation;
    this.initEneyRoad();
    this.initMyRoad();
    await this.requestRoads();
  }

  /** Who stands there; how many is known already. */
  async requestRoads(): Promise<void> {
    await playerData.guildWar.fetchRoads();
    // No check of valid is needed here, as both methods begin with one.
    this.initEneyRoad();
    this.initMyRoad();
  }

  /** A late answer must not be asked for once more. */
  requestBattling = oneAtATime(async (): Promise<void> => {
    await playerData.guildWar.fetchBattle();
    if (this.valid) this.updateBattleState();
  });

  async requestGodRoadData(side: Side): Promise<void> {
    await fetchArtifacts(side);
    if (!this.valid) return;
    this.initGodEquip(side);
    // initMyRoad asks getCanJoinGuildGodRed anew, whose answer may change with the own artifacts.
    if (side === Side.own) this.initMyRoad();
  }

  // Roads

  initEneyRoad(): void {
    const { embattleData: data, state } = this;
    if (!this.valid || !data) return;
    for (const [i, flag] of this.redList.entries()) flag.setData(Side.other, i + 1, this.roadState[i]!, data);
    // During Sign a missing opponent does not mean a bye yet, so the name is shown as sent, or
    // empty.
    const isBye = !data.r_guildId && state !== Sign;
    this.redName.text = isBye ? '本次轮空' : (data.r_guildName ?? '');
    this.redFlag.active = !!data.r_guildId;
    this.redServer.text = data.r_serverName ? `[${data.r_serverName}]` : '';
  }

  initMyRoad(): void {
    const { embattleData: data, state } = this;
    if (!this.valid || !data) return;
    for (const [i, flag] of this.blueList.entries()) flag.setData(Side.own, i + 1, this.roadState[i]!, data);
    const { name = '', flag1 = 0, flag2 = 0 } = playerData.guild.guilddata ?? {};
    this.blueName.text = name;
    this.blueFlag.init(flag1, flag2);
    this.blueServer.text = data.l_serverName ? `[${data.l_serverName}]` : '';
    // A player without a road is asked to join during Sign and Adjust. One who has a road is asked
    // to place an artifact as long as getCanJoinGuildGodRed says so.
    const isAsked = data.my_road
      ? playerData.guildWar.getCanJoinGuildGodRed()
      : state === Sign || state === Adjust;
    // The prompt goes to every own flag, not just to the one on the player's road.
    if (isAsked) for (const flag of this.blueList) flag.palyAni(data.my_road ? 2 : 1);
    else this.updateArrowVisible(false);
  }

  /** The arrow on the player's own road always stays. */
  updateArrowVisible(isShown: boolean): void {
    for (const [i, flag] of this.blueList.entries())
      flag.setVisible(isShown || i + 1 === this.embattleData?.my_road);
  }

  #stopPrompts(road: number): void {
    for (const flag of this.blueList) flag.stopAni(road);
  }

  #setMarkers(): void {
    const { embattleData: data } = this;
    if (!data) return;
    for (const [i, marker] of this.fightList.entries()) marker.setData(i + 1, this.roadState[i]!, data);
  }

  /** How the fight of each road stands after the minutes that have passed. */
  updateBattleState(): void {
    const { embattleData: data } = this;
    const { guildWar } = playerData;
    if (!this.valid || !data) return;
    for (const road of ROADS) {
      const [own, other, marker] = [this.blueList, this.redList, this.fightList].map(
        list => list[road - 1]!,
      ) as [GuildWarFlagItem, GuildWarFlagItem, GuildWarFightItem];
      // With no fight known, the parts show no result and roadFinishList keeps its last value.
      if (!guildWar.isRoadKnown(road)) {
        for (const part of [own, other, marker]) part.setRoadState(road);
        continue;
      }
      // The clock may run past the last duel of a short road: with curRound 7 and a fight of 5
      // rounds, 5 is used. A fight without a round counts as 0.
      const round = Math.min(this.curRound, guildWar.roadFight(road).round ?? 0);
      // A round that the own side did not win is a member lost. With round 5 and 3 wins, the own
      // side has lost 2 and the other 3; of 10 and 8 members, 8 and 5 are left.
      const [wins, finished] = guildWar.getWinRounds(Side.own, road, round);
      const lost = round - wins;
      const [members, others] = [countOn(data, Side.own, road), countOn(data, Side.other, road)];
      own.updateBattleState(finished, lost, members);
      other.updateBattleState(finished, wins, others);
      // Losses come before members for each side. These are all numbers, so the types would not
      // reveal a swapped pair.
      marker.updateBattleState(finished, lost, members, wins, others, round);
      this.roadFinishList[road - 1] = finished;
    }
  }

  // What stands beside them

  initGodEquip(side: Side): void {
    const [node, model] =
      side === Side.own ? [this.myGodNode, this.myGodModel] : [this.enemyGodNode, this.enemyGodModel];
    // While the function is closed, the artifact is hidden on whichever side is asked for.
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.ARTIFACTS_IN_WAR)) {
      node.active = false;
      return;
    }
    const { guildWar } = playerData;
    // The placement with the largest total_add stands for the side; a missing value counts as 0.
    // With no placements first is undefined, and the node is hidden.
    const [first] = guildWar
      .getAllRoadGodEquipData(side)
      .sort((a, b) => (b.total_add ?? 0) - (a.total_add ?? 0));
    const best = first && artifactRow(guildWar.getMaxGodEquip(first));
    node.active = !!best;
    if (best) void setModel(`model/godequip/${best.prefab}`, model, true, ARTIFACT_SIZE);
  }

  /**
   * An arrow property, so that schedule can call it without losing this.
   */
  initBossInfo = (): void => {
    const left = playerData.guildWar.getChallengeBossLeftTime();
    this.bossNode.active = left > 0;
    this.bossModel.active = left > 0;
    this.#showDots();
    if (left <= 0) return;
    this.bossTime.text = `${timeConvert(left)}后消失`;
    void this.#loadBoss();
  };

  async #loadBoss(): Promise<void> {
    if (this.#isLoadingBoss || this.bossModel.child(BOSS)) return;
    this.#isLoadingBoss = true;
    const model = await loadBossOfToday();
    // Cleared before the checks below, so a load that brought nothing is tried again at the next
    // call.
    this.#isLoadingBoss = false;
    if (!model) return;
    // The scene can close during the load; the model then has no parent to go with, and is
    // destroyed here.
    if (!this.valid || !this.bossModel.valid) {
      model.destroy();
      return;
    }
    model.name = BOSS;
    model.setScale(BOSS_SIZE);
    this.bossModel.addChild(model);
  }

  initBuild(): void {
    // A show of 1, or a level without a row, leaves both nodes hidden.
    const { show } = sysData.sysGuildWar.getGuildWarBuildCfg(playerData.guildWar.buildLv) ?? {};
    this.buildLv2.active = show === 2;
    this.buildLv3.active = show === 3;
    this.#showDots();
  }

  /**
   * The boss timer calls this once a second, so the dots also follow changes that send no event.
   */
  #showDots(): void {
    const { guildWar } = playerData;
    showRedPoint(this.build_node, guildWar.getGuildWarBuildRed());
    this.bossRedNode.active = guildWar.getGuildWarBossTipsRed();
  }

  // Buttons

  onClickBtn(_event: unknown, number: string): void {
    const { viewObject } = DRD;
    const openGods = (side: Side) =>
      viewManage.shortLoad(viewObject.guildWarAllGodView, view => {
        void view.show();
        view.initView(side);
      });
    // Keys are the texts that buttons send with the click; a text without an entry, such as 2,
    // does nothing.
    const ways: Record<string, () => void> = {
      1: () =>
        viewManage.shortLoad(viewObject.guildWarReport, view => {
          view.show();
          view.initView(1);
        }),
      3: () =>
        viewManage.shortLoad(viewObject.activityChongbanShopView, view => {
          view.shopType = _ShopType.GUILD_WAR;
          view.show();
          view.setTitle('兑换商城');
        }),
      4: () => viewManage.open(viewObject.guildWarRankView),
      5: () => viewManage.open(viewObject.guildWarRewardView),
      6: () =>
        viewManage.shortLoad(viewObject.guildWarBuildView, view => {
          void view.show();
          void view.initView();
        }),
      7: () => openGods(Side.other),
      8: () => openGods(Side.own),
      9: () =>
        viewManage.shortLoad(viewObject.guildWarBossView, view => {
          view.show();
          void view.initView();
        }),
    };
    ways[number]?.();
  }

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.guildWar);
  }

  onClose(): void {
    this.close();
    tellRed(RedPointType.guild);
  }
}

/**
 * Phases count from 1 and names from 0. update handles phase 0 and End itself, so neither comes
 * here.
 */
const periodText = (phase: number, left: number): string =>
  `${GuildWarStateName[phase - 1]} ${timeConvert(left)}`;
