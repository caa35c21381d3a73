/*
 * Runs the hub with a solo tab and a wild tab. init waits for the boss state, because the choice
 * of tab depends on it, then fills both panels and lets flushWildBossView show one of them. The
 * current tab is kept in playerData.wildBossData.hubTab, so the view itself holds no copy that
 * could disagree. Until the wild bosses open, a mask with a countdown covers them, and a schedule
 * of one second runs init again when the time is up.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { showServers } from '#features/copies/match-servers';
import { pointAt } from '#features/guide/guide-mask';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { dayNumber, dayStart } from '#startup/game-calendar';
import { audioManage } from '#state/audio-manage';
import { tellRed, watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { getSecond, getServerOpenDay, openHelpWindow, showRedPoint, timeConvert } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { WildBossMainView } from '../list/wild-boss-main-view';
import { SoloBossPanel } from './solo-boss-panel';
import { WildBossViewType } from './wild-boss-view-type';

/** Shows that there are two kinds of bosses; with this step the player has seen it. */
const GUIDE = 17;
/**
 * Progress below this means the step is still to come. Leaving for the wild tab stores this very
 * value, which ends the guidance.
 */
const SEEN = 4;

const { SOLO, WILD, CROSS } = WildBossViewType;

/** The way to all bosses: those that many fight, and the ladder for who fights alone. */
export class WildBossView extends FullScreenView {
  soloView = ref(Node);
  mainView = ref(WildBossMainView);
  soloTag = ref(Toggle);
  mainTag = ref(Toggle);
  /** Covers the wild bosses until their day has come. */
  noReallyOpenMask = ref(Node);
  noReallyOpenTips = ref(Label);
  /**
   * Read anew by each init and valid until the next one, so an opening in between shows after a
   * renewal.
   */
  bossReallyOpen = false;
  /** When they come, in server seconds; 0 for no countdown. */
  #opening = 0;

  override getViewName(): string {
    return 'WildBossView';
  }

  override canBeRefilled(): boolean {
    return true;
  }

  get tab(): WildBossViewType {
    return playerData.wildBossData.hubTab;
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('LevelUp', this.#renew);
    watchDots(this, this.#showDots);
    this.schedule(this.#showOpening, 1);
  }

  /** While the player is at a boss, the hub is covered and has nothing to ask for. */
  #renew = (): void => {
    // Without arguments init goes to the highest open layer and chooses the tab afresh, unlike
    // refresh, which passes the boss and the tab.
    if (this.node.parent) void this.init();
  };

  async init(bossId = 0, tab?: WildBossViewType): Promise<void> {
    await playerData.wildBossData.getAllOpenLayerBoss();
    // The view may have been closed during the request.
    if (!this.valid) return;
    const { sysFuncOpen } = sysData;
    this.bossReallyOpen = sysFuncOpen.IsOpenFunction(Functions.WILD_BOSSES);
    const chosen = this.#choose(tab);
    // The guide can choose SOLO although the ladder is absent or still locked; the wild tab then
    // takes its place.
    const shown = chosen === SOLO && !this.#hasSolo ? WILD : chosen;
    this.soloView.getComponentInChildren(SoloBossPanel)?.init(this.bossReallyOpen);
    this.mainView.node.active = true;
    this.mainView.init(this, bossId);
    this.flushWildBossView(shown, true);
    // Comes after the flush, because it reads the tab that was stored there.
    this.#guide();
  }

  get #hasSolo(): boolean {
    const hasPanel = this.soloView.getComponentInChildren(SoloBossPanel) !== null;
    return hasPanel && this.bossReallyOpen && sysData.sysFuncOpen.IsOpenFunction(Functions.SOLO_BOSSES);
  }

  get #isGuided(): boolean {
    return (playerData.guideData[GUIDE] ?? 0) < SEEN;
  }

  /**
   * The first rule that fits wins: WILD before the opening, SOLO while guided, even against a
   * requested tab, then the requested tab. Without one, WILD is taken if it alone has something to
   * do, otherwise the last tab. With both red, the last tab stays.
   */
  #choose(tab?: WildBossViewType): WildBossViewType {
    if (!this.bossReallyOpen) return WILD;
    if (this.#isGuided) return SOLO;
    const { wildBossData } = playerData;
    const isWild = !wildBossData.checkSoloBossRedCondition() && wildBossData.checkWildBossRedCondition();
    return tab ?? (isWild ? WILD : this.tab);
  }

  /**
   * With force the tab is drawn even if it is already current, which init needs after new data.
   */
  flushWildBossView(tab: WildBossViewType, force = false): void {
    if (tab === this.tab && !force) return;
    playerData.wildBossData.hubTab = tab;
    this.soloView.active = tab === SOLO;
    this.mainView.node.active = tab === WILD;
    if (tab === WILD) {
      // A forced call comes from init, which has filled the panel already; a mere change of tab
      // has to do it here.
      if (!force) this.mainView.init(this, this.mainView.bossId);
      // Written before the dot is announced, so that a check made then sees the new value.
      playerData.wildBossData.isCheckWildBossAwardCount = this.bossReallyOpen;
      tellRed(RedPointType.wildBoss);
    }
    this.soloTag.checked = tab === SOLO;
    this.mainTag.checked = tab === WILD;
    this.soloTag.node.active = this.#hasSolo;
    this.noReallyOpenMask.active = !this.bossReallyOpen;
    this.setNoReallyOpenTips();
  }

  onclickWildBossTag(_event: unknown, text: string): void {
    void audioManage.playOneShot('sound/sound_1');
    const tab = Number(text) as WildBossViewType;
    if (tab === CROSS) {
      this.viewManage.showTips('敬请期待');
      return;
    }
    // Must be read before the progress is stored, since storing it changes the answer.
    const isLed = tab === WILD && this.#isGuided;
    if (isLed) playerData.setGuideData(GUIDE, SEEN);
    this.flushWildBossView(tab);
    if (isLed) pointAt(this.mainView.rect_btn, { view: this, force: false });
  }

  #guide(): void {
    if (this.#isGuided && this.#hasSolo && this.tab === SOLO) pointAt(this.mainTag.node, { view: this });
  }

  // The day on which they come

  setNoReallyOpenTips(): void {
    const row = sysData.sysFuncOpen.getFuncOpenCfg(Functions.WILD_BOSSES);
    // Conditions are pairs of kind and value. If the bosses come on day 5 and today is day 3, days
    // is 2 and the countdown runs to the start of the day after tomorrow. Without such a condition
    // the day is 0, and the table's text is shown instead.
    const day = row?.open?.find(([kind]) => kind === TaskConditionType.system_open_day)?.[1] ?? 0;
    const days = day - getServerOpenDay();
    this.#opening = days > 0 ? dayStart(dayNumber(getSecond()) + days) : 0;
    if (this.#opening) this.#showOpening();
    else this.noReallyOpenTips.text = `${row?.openTips ?? ''}开启`;
  }

  #showOpening = (): void => {
    if (!this.#opening || this.bossReallyOpen) return;
    const left = this.#opening - getSecond();
    // At zero init runs again and works out both bossReallyOpen and the opening time anew.
    if (left > 0) this.noReallyOpenTips.text = `BOSS来袭倒计时:${timeConvert(left)}`;
    else this.#renew();
  };

  #showDots = (): void => {
    const { wildBossData } = playerData;
    showRedPoint(this.soloTag.node, wildBossData.checkSoloBossRedCondition());
    showRedPoint(
      this.mainTag.node,
      wildBossData.checkWildBossRedCondition() || wildBossData.checkWildBossFullAwardCount(),
    );
  };

  // Buttons

  /** Whose players meet here. */
  async onclickServerList(): Promise<void> {
    // The same servers also share the guilds' map, which lists them.
    const reply = await gameApi.ask(GameRoute.cross_crossGVGHandler_getServerList, {});
    if (reply) showServers(reply.list);
  }

  onclickHelp(): void {
    openHelpWindow(this.tab === SOLO ? HELP_VIEW_ID.wild_boss_solo : HELP_VIEW_ID.wild_boss_main);
  }

  onclickClose(): void {
    this.close();
    tellRed(RedPointType.wildBoss);
  }

  override refresh(): void {
    void this.init(this.mainView.bossId, this.tab);
  }
}
