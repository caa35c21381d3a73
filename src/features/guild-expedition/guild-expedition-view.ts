/*
 * Runs the main screen of the expedition: ranking, boss, walking hero, fights and their results.
 * init asks the server for the main info, stores it in the shared expedition data and fills the
 * parts from there. A tap on the boss sends the hero to it, and his arrival starts the fight,
 * whose damage is reported to the server afterwards. Fights with players start from the snatch
 * window, and there the server's answer is stored before the fight is shown. Much of the code
 * waits for answers, so it checks that the view is still valid before it goes on.
 */
import { clipsOf } from '#engine/motion/node-animation';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { CopyHelper } from '#features/copies/fight/copy-fight';
import { showMatchServers } from '#features/copies/match-servers';
import { closeWithGuild } from '#features/guild/close-with-guild';
import type { RankEntry } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { CrossSystemType } from '#state/public-def/cross-server';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import {
  getSecond,
  getTimeTxt,
  loadUItBossModel,
  openHelpWindow,
  setLayer,
  showRedPoint,
} from '#state/utils';
import { CommonMiniRank } from '#ui/common/ranks/common-mini-rank';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { askPlayers, type ExpeditionRanking, Rank, scoreOf } from './expedition-rank';
import { fightExpeditionBoss } from './fight/taofa-fight';
import { GuildExpeditionBossInfo } from './guild-expedition-boss-info';
import { GEPlayerController } from './map/ge-player-controller';
import { GuildExpeditionPvp } from './snatch/guild-expedition-pvp';
import type { GuildExpeditionSnatchView } from './snatch/guild-expedition-snatch-view';
import { GESnatchViewType } from './snatch/snatch-pages';

/** Of a display model, to the units of the interface. */
const MODEL_SCALE = 100;
/** Kinds of rankings and of rewards, as the double ranking counts them. */
const GUILDS = 1;
/**
 * Counted differently from the rankings: 2 stands for guilds here, while GUILDS is 1 there, so the
 * two must not be mixed.
 */
const REWARDS = { players: 1, guilds: 2 } as const;

/** Guilds of many servers fight the boss of the day, and each other for the score. */
export class GuildExpeditionView extends ViewObject {
  miniRank = ref(CommonMiniRank);
  bossInfo = ref(GuildExpeditionBossInfo);
  snachTimer = ref(Label);
  snachCount = ref(Label);
  /** What shows once the server has told how the day goes. */
  known = refs(Node);
  bossNode = ref(Node);
  clgBtn = ref(Node);
  snatchBtn = ref(Node);
  _playerController = ref(GEPlayerController);
  /**
   * Stays null until a first ranking has come; a failed request keeps the one before.
   */
  _rankData: ExpeditionRanking | null = null;
  /** The player or his guild, as the last page of a ranking told. */
  _selfRankData: RankEntry | undefined;
  _bossAnima: Node | null = null;
  _snatchView: GuildExpeditionSnatchView | null = null;
  /**
   * Set by the boss panel or when the view is destroyed, and cleared at the end of init.
   */
  _guildExpeditionIsEnd = false;
  /**
   * True from the start of loading until the damage is reported or loading has failed, so that no
   * second fight opens meanwhile.
   */
  #isFighting = false;
  /**
   * Kept so that onDestroy can end a fight that still runs.
   */
  #fight: CopyHelper | null = null;
  /** Scores of the own guild and of the player. */
  readonly #own: Record<number, number> = {};

  /** Also before the panel of the boss has noticed, which rests during fights. */
  get guildExpeditionIsEnd(): boolean {
    return this._guildExpeditionIsEnd || !this.#data.checkGuildExpeditionIsOpen();
  }

  get #data() {
    return playerData.guild.guildExpeditionData;
  }

  override onLoad(): void {
    this.miniRank.title.text = '积分排行';
    const { ground } = this._playerController;
    // A tap on the door goes to the boss and leads to a fight; any other place is just walked to.
    ground.tapped = place => {
      if (ground.doorAt(place)) this.#goToBoss();
      else ground.hero?.walkTo(place);
    };
    watchDots(this, this.updateRedPoint);
    closeWithGuild(this);
  }

  override start(): void {
    void this.init();
  }

  /** After its hours it stays as it is until the player leaves. */
  override refresh(): void {
    if (this.#data.checkGuildExpeditionIsOpen()) void this.init();
  }

  /** Who loses his guild meanwhile fights for nothing. */
  override onDestroy(): void {
    // Set before the fight is ended, so that a report coming from it finds the expedition over and
    // sends nothing.
    this._guildExpeditionIsEnd = true;
    this.#fight?.end();
  }

  async init(): Promise<void> {
    const info = await gameApi.guildApi.onTaoFaInfo();
    // Without an answer the known parts are not switched on.
    if (!info || !this.valid) return;
    this.#data.geMainInfo = info;
    if (!this.#data.checkGuildExpeditionIsOpen()) {
      viewManage.showTips('讨伐活动未开始');
      this.close();
      return;
    }
    for (const part of this.known) part.active = true;
    await this.getDamageRankData();
    // The view can be closed while the ranking is on its way.
    if (!this.valid) return;
    this.bossInfo.init(this);
    this.schedule(this.showSnatchTimer, 1);
    // Called once by hand, so that the label need not wait a second for its first text.
    this.showSnatchTimer();
    this.updateSnatchCount();
    void this.setBossModel(this.#data.getCurrMonsterId());
    this.updatePlayers();
    this.updateRedPoint();
    this._guildExpeditionIsEnd = false;
  }

  async getDamageRankData(): Promise<void> {
    const ranking = await askPlayers();
    if (!ranking || !this.valid) return;
    this._rankData = ranking;
    this.miniRank.init(ranking);
  }

  updatePlayers(): void {
    this._playerController.init((this._rankData?.data.players ?? []).map(({ showInfo }) => showInfo));
  }

  /** When players can be fought, or for how long they still can. */
  showSnatchTimer = (): void => {
    // Missing times count as 0. While snatching is open the label counts down to endFightTime.
    // Otherwise, with a start at 1,000, second 900 shows 100 seconds to go, and from second 1,000
    // on it reads as over.
    const { startFightTime = 0, endFightTime = 0 } = this.#data.getNearGuildExpeditionOpenTime() ?? {};
    const isOn = this.#data.checkGuildExpeditionSnatchIsOpen();
    this.snachTimer.text = isOn
      ? `抢夺结束：${getTimeTxt(endFightTime - getSecond())}`
      : getSecond() < startFightTime
        ? `抢夺开始：${getTimeTxt(startFightTime - getSecond())}`
        : '抢夺已结束';
  };

  updateSnatchCount(): void {
    const { RobTimes } = sysData.sysGuild.guildParameter;
    // With 3 attempts a day and 1 used it reads 2/3; a count above the limit still shows 0, not a
    // negative number.
    this.snachCount.text = `剩余抢夺次数：${Math.max(0, RobTimes - (this.#data.geMainInfo?.count ?? 0))}/${RobTimes}`;
  }

  updateRedPoint = (): void => {
    // The challenge dot goes out with the end of the expedition, whatever the data say.
    showRedPoint(this.clgBtn, !this.guildExpeditionIsEnd && this.#data.getGuildExpeditionChallengeRed());
    showRedPoint(this.snatchBtn, this.#data.getGuildExpeditionSnatchRed());
  };

  /** Its time is over: what a fight still brings counts no more. */
  guildExpeditionEnd(): void {
    this._guildExpeditionIsEnd = true;
    this.updateRedPoint();
  }

  // Buttons

  onclickButton(_event: unknown, data: string): void {
    // The strings come from the buttons. checkCanSnatch shows a tip when it fails, so it must run
    // for '4' alone.
    if (data === '1') this.#openSnatch(GESnatchViewType.RECORD);
    else if (data === '2') this.#openRewards();
    else if (data === '3') this.showGuildExpeditionServerList();
    else if (data === '4' && this.checkCanSnatch()) this.#openSnatch(GESnatchViewType.SNATCH);
    else if (data === '5') this.#goToBoss();
    else if (data === '6') openHelpWindow(HELP_VIEW_ID.guildPty);
  }

  /** Tells why not. */
  checkCanSnatch(): boolean {
    const { RobTimes } = sysData.sysGuild.guildParameter;
    // Only the first hindrance is told: the end of the expedition goes before the snatch hours,
    // and these before the used attempts.
    const hindrance = this.guildExpeditionIsEnd
      ? '讨伐活动已结束'
      : !this.#data.checkGuildExpeditionSnatchIsOpen()
        ? '抢夺时间未到'
        : (this.#data.geMainInfo?.count ?? 0) >= RobTimes
          ? '抢夺次数已用完'
          : '';
    if (hindrance) viewManage.showTips(hindrance);
    return hindrance === '';
  }

  #openSnatch(page: GESnatchViewType): void {
    viewManage.shortLoad(DRD.viewObject.guildExpeditionSnathView, view => {
      // Kept so that snatchPlayer can close the window once a target is chosen.
      this._snatchView = view;
      view.show();
      view.init(this, page);
    });
  }

  showGuildExpeditionServerList = (): Promise<void> => showMatchServers(CrossSystemType.guildChallenge);

  // Rankings

  #openRewards(): void {
    viewManage.shortLoad(DRD.viewObject.commonDetailRankView, async view => {
      // These are arrow functions held in fields, so they keep this view as their own after being
      // copied to the other one. As ordinary methods they would look for the data there.
      const { getTopList, getSelfScore, getGuildScore, getRankRewardRef, getRewardRef } = this;
      Object.assign(view, { getTopList, getSelfScore, getGuildScore, getRankRewardRef, getRewardRef });
      view.showServerList = this.showGuildExpeditionServerList;
      await view.show();
      view.title.text = '奖励预览';
      view.init();
    });
  }

  getTopList = async (kind: number, startPos: number, endPos: number) => {
    // Kind 1 asks for the guilds; any other kind asks for the players.
    const reply = await gameApi.guildApi.onRankGet(
      kind === GUILDS ? Rank.guilds : Rank.players,
      startPos,
      endPos,
    );
    if (!reply) return undefined;
    const { list = [], selfInfo, selfRank, totalLen } = reply;
    this._selfRankData = selfInfo;
    // getGuildScore reads the guild's score from here, so it gives 0 until a page of the guild
    // ranking has been loaded.
    this.#own[kind] = scoreOf(selfInfo ?? {});
    return { list: list.map(entry => ({ ...entry, value: scoreOf(entry) })), selfRank, totalLen };
  };

  getSelfScore = (): number => this.#data.geMainInfo?.score ?? 0;

  getGuildScore = (): number => this.#own[GUILDS] ?? 0;

  getRewardRef = (kind: number) =>
    sysData.sysGuild.guildRanking.filter(({ type }) => type === (kind === REWARDS.players ? 1 : 2));

  /**
   * Both ends of a section belong to it: [4, 10] covers ranks 4 and 10 but not 11. A rank outside
   * the sections gives undefined.
   */
  getRankRewardRef = (kind: number, rank: number) =>
    this.getRewardRef(kind).find(({ section: [first, last] }) => first <= rank && rank <= last)?.reward;

  // The boss

  async setBossModel(monsterId: number): Promise<void> {
    const model = await loadUItBossModel(monsterId);
    if (!model) return;
    // A model that arrives after the view is gone has no parent that would remove it, so it is
    // destroyed here.
    if (!this.valid) {
      model.destroy();
      return;
    }
    // init can run again on a refresh; the model from before must go first.
    this.bossNode.destroyAllChildren();
    setLayer(model, this.bossNode);
    this.bossNode.addChild(model);
    const { modle = '' } = sysData.sysMonster.findMonsterById(monsterId) ?? {};
    // Without a configured scale the size is 1, which gives 100; a size of 1.2 gives 120.
    const [size] = sysData.sysWildBoss?.getWildBossModelConfigByName(modle)?.scale ?? [1];
    model.setScale(size * MODEL_SCALE);
    this._bossAnima = model;
    this.#rest();
  }

  #rest(): void {
    // The model may not be loaded yet, or may have been replaced and destroyed.
    if (this._bossAnima?.valid) clipsOf(this._bossAnima)?.play('idle');
  }

  /** The hero walks there first, also if he was on his way elsewhere; further taps don't hold him up. */
  #goToBoss(): void {
    const { main } = this._playerController;
    if (!main) return;
    // The hero stops 130 below the node that holds the boss: with that node at y 200, he stands at
    // y 70.
    const { x, y } = this.bossNode.parent!;
    const place = { x, y: y - BEFORE };
    const { goal } = main.figure;
    // moveTo does nothing while the hero walks, so a walk to another place is stopped first. If he
    // is already heading here, he keeps walking and the new call is ignored. Without a goal the
    // first comparison is already true, so goal.y is not read.
    if (goal?.x !== place.x || goal.y !== place.y) main.figure.stop();
    main.moveTo(place, () => this.onclickTz());
  }

  onclickTz(): void {
    // Checked on arrival, as the time can run out while the hero walks.
    if (this.guildExpeditionIsEnd) viewManage.showTips('讨伐活动已结束');
    else void this.loadPvb();
  }

  async loadPvb(): Promise<void> {
    if (this.#isFighting) return;
    this.#isFighting = true;
    const fight = await fightExpeditionBoss({
      camp: this.#data.getCurrMonsterCamp().Monstercamp ?? [],
      buffId: this.#data.getCurrMonsterBuffId(),
      ranking: this._rankData,
      // Lets the loading of the field notice that the view was closed.
      isUnwanted: () => !this.valid,
      ended: damage => void this.#report(damage),
    });
    if (!this.valid) return;
    this.#fight = fight;
    // Puts the hero back at the entrance, so the next tap on the boss makes him walk again.
    this._playerController.resetMainPos();
    // No fight means no report, which would otherwise clear the flag.
    if (!fight) this.#isFighting = false;
  }

  async #report(damage: number): Promise<void> {
    this.#isFighting = false;
    // Damage from a fight that outlasted the expedition is dropped without asking the server.
    if (this.guildExpeditionIsEnd) return;
    if (damage > 0) {
      // Rounded up to a whole number: 1,234.2 is sent as 1,235.
      const reply = await gameApi.guildApi.onBossFight(Math.ceil(damage));
      if (reply) {
        if (this.#data.geMainInfo) this.#data.geMainInfo.score = reply.score;
        viewManage.open(DRD.viewObject.guildExpeditionClearanceView, view => view.init(reply));
        void this.#showRanking();
      }
    }
    // The attempt is counted even when it dealt no damage or the server gave no answer.
    this.#data.geClgCount++;
    tellRed(RedPointType.guildExpedition);
    this.#rest();
  }

  async #showRanking(): Promise<void> {
    await this.getDamageRankData();
    if (this.valid) this.updatePlayers();
  }

  // Other players

  /** From the window with those who can be fought. */
  snatchPlayer(target: RankEntry): void {
    // Checked again, since the hours can end while the window is open.
    if (!this.checkCanSnatch()) return;
    this._snatchView?.close();
    this._snatchView = null;
    void this.loadPVP(target);
  }

  async loadPVP({ id = 0, serverId = 0 }: RankEntry): Promise<void> {
    const reply = await gameApi.guildApi.onPlayerFight(id, serverId);
    if (!reply?.record) return;
    const { record, score = 0, count } = reply;
    const info = this.#data.geMainInfo;
    // Must be worked out before the stored score is replaced: from 500 to 620 is a gain of 120,
    // but afterwards the difference would be 0.
    const gained = score - (info?.score ?? 0);
    // Whatever is shown, the server has counted it.
    if (info) Object.assign(info, { score, count });
    const pvp = this.getComponent(GuildExpeditionPvp)!;
    // Set before the fight opens, so that it is in place however soon the fight ends.
    pvp.closeCb = () => {
      // After the end or on a closed view no result is shown; score and count are stored by then.
      if (this.guildExpeditionIsEnd || !this.valid) return;
      viewManage.open(DRD.viewObject.guildExpeditionPvpResultView, view => view.init(record, score, gained));
      void this.#showRanking();
      this.updateSnatchCount();
      tellRed(RedPointType.guild, RedPointType.guildExpedition);
      this.#rest();
    };
    await pvp.openFight(record);
  }
}

/** Who fights the boss stands so far before it. */
const BEFORE = 130;
