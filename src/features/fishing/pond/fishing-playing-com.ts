/*
 * Draws the team on the pier and the player's own panel. What is shown is read from
 * playerData.fishingData; events say when to read it again. initTeammate rebuilds all the seats
 * and then the panel, while #cast, #bites and #pulled move one rod and go on to updateInfo only if
 * it is the player's own. updateInfo chooses between the start button, the waiting text and the
 * pull panel. Casting goes from btnStartClick through #begin to the server. After an await the
 * screen is touched only if `valid` still holds.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import type { FishInfo, FishingProcess } from '#messages/records/fish';
import type { TeamMemberInfo } from '#messages/records/team';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { viewManage } from '#ui/views/view-manage';
import { FishingUpView } from '../catch/fishing-up-view';
import { GuideFishing } from '../guide/guide-fishing';
import { FishingRefreshType, FishingRodAnimate, FishingState } from '../names';
import { openTicketUse } from '../tickets/fishing-over-time-view';
import { FishingBuffDisplayCom } from './fishing-buff-display-com';
import { FishingCountdownCom } from './fishing-countdown-com';
import { FishingLogCom } from './fishing-log-com';
import { FishingMainView } from './fishing-main-view';
import { FishingPullCom } from './fishing-pull-com';
import { FishingRod } from './fishing-rod';
import { FishingTeammateItem } from './fishing-teammate-item';

const { CrossFishPlay } = CommonTeamType;
const { FishingRequestTeam, FishingOver, FishingRefreshAuto } = FishingRefreshType;

/** States of the panel. */
const PanelState = { Start: 0, Wait: 1 } as const;

/**
 * The rod motion that fits a state when a seat is drawn afresh; after both time-outs the line
 * stays in the water. The Record type demands an entry for each FishingState, so a new state does
 * not compile until it has one.
 */
const commands: Readonly<Record<FishingState, FishingRodAnimate>> = {
  [FishingState.Idle]: FishingRodAnimate.Idle,
  [FishingState.Bait]: FishingRodAnimate.Bait,
  [FishingState.Await]: FishingRodAnimate.Await,
  [FishingState.PullTimeOut]: FishingRodAnimate.Await,
  [FishingState.FishingTimeOut]: FishingRodAnimate.Await,
};

/** What the player reads as his fish comes nearer. */
const nearer = ['水面上有了动静', '鱼在试探鱼饵', '浮漂动了，准备拉竿'] as const;

/** The team on the pier, and what the player can do. */
export class FishingPlayingCom extends Component {
  comState = ref(CommonStateSwitch);
  nodePanel = ref(Node);
  /** The player's own seat first. */
  comTeammate = refs(FishingTeammateItem);
  /** In the order of the seats. */
  skeFishingRod = refs(FishingRod);
  comCountdown = ref(FishingCountdownCom);
  comLog = ref(FishingLogCom);
  btnStart = ref(Node);
  txtStart = ref(Label);
  nodeTips = ref(Node);
  comGetFish = ref(FishingUpView);
  comPull = ref(FishingPullCom);
  comBuff = ref(FishingBuffDisplayCom);
  txtTips = ref(Label);
  txtBaitTips = ref(Label);
  toggleBait = ref(Toggle);
  /**
   * Index i belongs to comTeammate[i] and skeFishingRod[i] as well, so the order may only change
   * together with the seats, as updateTeammate does it.
   */
  teammateInfo: TeamMemberInfo[] = [];
  dotCount = 0;
  /**
   * Hint in front of the dots; while it is empty, the default waiting text stands there.
   */
  tipsPre = '';
  isBaiting = false;

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('FishingTeamEnterRoom', () => void this.#renew());
    on('FishingTeamPlayerFishing', process => this.#cast(process));
    on('FishingTeamPlayerPullFishing', this.#pulled);
    on('FishingTeamBait', this.#bites);
    on('FishingTeamBaitComing', (_, step) => {
      // A step without a text gives '' and so brings back the default. Nothing is redrawn here:
      // the tick of updateTime4Tips shows it within a second.
      this.tipsPre = nearer[step] ?? '';
    });
    on('FishingGetProcess', () => this.initTeammate());
    on('FishingGetStart', () => this.updateInfo());
    on('FishingAuto', () => this.refreshTips());
    on('FishingRefresh', tag => void this.onFishingRefresh(tag));
    on('BagItemChange', () => this.refreshTips());
    // Teams of other kinds raise the same events, hence the test of teamType.
    for (const event of ['CommonTeamMemberEnter', 'CommonTeamMemberExit', 'CommonTeamOnRelease'] as const)
      on(event, ({ teamType }) => teamType === CrossFishPlay && this.initTeammate());
    this.schedule(this.updateTime4Tips, 1);
    this.toggleBait.checked = playerData.fishingData.autoUseBait;
    const guide = this.getComponent(GuideFishing);
    if (guide) guide.started = () => this.updateInfo();
    // Has to be set before close, which makes the covered panel visible again. initTeammate must
    // come after close, since its updateInfo opens the pull panel at once if a fish is already
    // biting.
    this.comPull.covered = this.nodePanel;
    this.comPull.close();
    this.comGetFish.node.active = false;
    this.initTeammate();
    void this.#renew();
  }

  /**
   * reqInfo redraws only the panel, so the seats are rebuilt here once both answers are in.
   */
  #renew = async (): Promise<void> => {
    await this.reqInfo();
    if (this.valid) this.initTeammate();
  };

  async reqInfo(): Promise<void> {
    const { fishingData } = playerData;
    await fishingData.reqFishingData();
    await fishingData.reqTeamFishing();
    if (this.valid) this.updateInfo();
  }

  /**
   * The end of fishing and the automatic mode change only texts; a team request asks the server
   * anew. Other tags are ignored.
   */
  async onFishingRefresh(tag: FishingRefreshType): Promise<void> {
    if (tag === FishingOver || tag === FishingRefreshAuto) this.refreshTips();
    if (tag === FishingRequestTeam) await this.#renew();
  }

  // The seats

  /** What is seen of an angler: where nothing bites, his line goes on lying there. */
  #stateOf(playerId = playerData.getPlayerId()): FishingState {
    const { fishingData } = playerData;
    const state = fishingData.getFishingState(playerId);
    // A missing process and a fishId of 0 both count as empty. Bait then becomes Await, so
    // initTeammate sends no Bait command and updateInfo opens no pull panel.
    const isEmpty = !fishingData.getFishingProcess(playerId)?.fishId;
    return state === FishingState.Bait && isEmpty ? FishingState.Await : state;
  }

  /**
   * The seats come first: the commands need the new order and the rod that setData hands over.
   * Members beyond the last seat are skipped.
   */
  initTeammate(): void {
    this.updateTeammate();
    this.updateInfo();
    for (const [i, { id = 0 }] of this.teammateInfo.entries())
      this.comTeammate[i]?.insertCommand(commands[this.#stateOf(id)]);
  }

  updateTeammate(): void {
    const { fishingData, teamData } = playerData;
    const own = playerData.getPlayerId();
    // Sort key. With the player on seat 2 and others on 0 and 1, the keys are -1, 0 and 1, so he
    // comes first and the others keep their order. A member without extra info counts as seat 0.
    const seatOf = ({ id = 0 }: TeamMemberInfo) =>
      id === own ? -1 : (teamData.getExtraInfo(CrossFishPlay, id)?.seatPos ?? 0);
    // Sorts a copy, because sort works in place and would reorder the shared member list.
    this.teammateInfo = [...(fishingData.teamData?.members ?? [])].sort((a, b) => seatOf(a) - seatOf(b));
    for (const [i, seat] of this.comTeammate.entries()) {
      const member = this.teammateInfo[i];
      // There must be a rod for each seat, also for an empty one: setData uses it at once to hide
      // it.
      seat.setData(member, this.skeFishingRod[i]!);
      if (member) seat.setProcess(fishingData.getFishingProcess(member.id));
    }
    this.updateBuff();
  }

  updateBuff(): void {
    this.comBuff.setData(this.teammateInfo.length);
  }

  /**
   * For someone who is not in the team findIndex gives -1, the lookup gives undefined, and the
   * callers' `?.` turns the event into nothing.
   */
  #seatOf(playerId = 0): FishingTeammateItem | undefined {
    return this.comTeammate[this.teammateInfo.findIndex(({ id }) => id === playerId)];
  }

  #cast(process: FishingProcess): void {
    const seat = this.#seatOf(process.playerId);
    seat?.setProcess(process);
    seat?.insertCommand(FishingRodAnimate.Swing);
    if (process.playerId === playerData.getPlayerId()) this.updateInfo();
  }

  #bites = (process: FishingProcess): void => {
    this.#seatOf(process.playerId)?.insertCommand(FishingRodAnimate.Bait);
    // The pull panel opens by way of updateInfo, which takes the state from fishingData and not
    // from this event.
    if (process.playerId === playerData.getPlayerId()) this.updateInfo();
  };

  #pulled = (process: FishingProcess, fishInfo: FishInfo | undefined): void => {
    const seat = this.#seatOf(process.playerId);
    seat?.setProcess(process);
    seat?.insertCommand(fishInfo ? FishingRodAnimate.Pull : FishingRodAnimate.Idle);
    // The catch of a teammate only moves his rod; the result and the panel are for the player's
    // own pull.
    if (process.playerId !== playerData.getPlayerId()) return;
    this.comPull.close();
    if (fishInfo) this.comGetFish.setData(fishInfo, () => this.getComponent(GuideFishing)?.checkBag());
    else viewManage.showTips('这次没有钓到鱼');
    this.updateInfo();
  };

  // The panel

  /** What the player does now. */
  updateInfo(): void {
    const state = this.#stateOf();
    this.isBaiting = state === FishingState.Bait;
    if (this.isBaiting) this.openPullView();
    else this.comPull.close();
    // Must happen before refreshTips writes the text, or the hint of the last bite would show
    // again with the next cast.
    if (state === FishingState.Idle) this.tipsPre = '';
    this.comState.state = state === FishingState.Idle ? PanelState.Start : PanelState.Wait;
    this.refreshTips();
    this.comCountdown.refresh();
  }

  /**
   * updateInfo may call this as often as it likes: open returns early while the same bite is
   * showing, so the needle does not start over.
   */
  openPullView(): void {
    const process = playerData.fishingData.getFishingProcess();
    if (process) this.comPull.open(process);
  }

  refreshTips(): void {
    const { fishingData, bag } = playerData;
    const { serverData, isInPond, canCast } = fishingData;
    // The label follows the branches of btnStartClick: team view, cast or ticket.
    this.txtStart.text = isInPond ? (canCast ? '抛竿' : '使用钓鱼券') : '组队钓鱼';
    const bait = bag.getAmount(ItemIdStatic.ItemFishPlusTimeItem);
    this.txtBaitTips.text = serverData.preUseFishPlusCount ? '已使用钓饵' : `钓饵 x${bait}`;
    this.updateTime4Tips();
  }

  updateTime4Tips = (): void => {
    // Runs 1, 2, 3, 0 and round again. Each refreshTips counts as a step too, so the dots can move
    // faster than once a second.
    this.dotCount = (this.dotCount + 1) % 4;
    this.txtTips.text = (this.tipsPre || '静静等鱼上钩') + '.'.repeat(this.dotCount);
  };

  /**
   * The order of the tests matters: the guide may take the click for itself, then come the pond,
   * the opening hours, a ticket used beforehand and a free cast. The ticket view is the last
   * resort.
   */
  async btnStartClick(): Promise<void> {
    if (this.getComponent(GuideFishing)?.exeStartFishing()) return;
    const { fishingData } = playerData;
    const { preUseFishCount = 0 } = fishingData.serverData;
    const [from, to] = sysData.sysFishing.fishParameter.actTime;
    if (!fishingData.isInPond) this.getComponent(FishingMainView)?.openTeamView();
    else if (!fishingData.isInFishingTime) viewManage.showTips(`活动时间为${from}点-${to}点`);
    else if (preUseFishCount > 0) await this.#begin(true);
    else if (fishingData.canCast) await this.#begin(false);
    else
      openTicketUse(() => {
        // Time has passed in the ticket view: the cast may be impossible by now, already running,
        // or this component gone.
        if (!fishingData.canCast || fishingData.isFishing || !this.valid) return;
        if (!this.getComponent(GuideFishing)?.exeStartFishing()) void this.#begin(true);
      });
  }

  async #begin(withBait: boolean): Promise<void> {
    const { fishingData } = playerData;
    await fishingData.reqStartFishing();
    // Success is read from isFishing, not from an answer. After a refusal only the texts are
    // renewed, and no bait is spent.
    if (!fishingData.isFishing) {
      if (this.valid) this.refreshTips();
      return;
    }
    if (this.valid) {
      this.updateInfo();
      this.activateAutoFishing();
    }
    // Not awaited, so that the bait need not wait for the events. Both requests go out even if the
    // component has gone meanwhile.
    void fishingData.reqFishingEvent();
    if (withBait && fishingData.autoUseBait) await fishingData.useFishingBait(false);
    if (this.valid) this.refreshTips();
  }

  /** Fishing goes on by itself if it did so when the player left. */
  activateAutoFishing(): void {
    const { fishingData } = playerData;
    // Does nothing if automatic fishing is already running, so it is not started twice.
    if (!fishingData.isAuto && fishingData.isEnableAuto) fishingData.startAutoFishing(true);
  }

  async btnBaitClick(): Promise<void> {
    await playerData.fishingData.useFishingBait(true);
    if (this.valid) this.refreshTips();
  }

  toggleBaitClick(): void {
    // start reads this choice back into the toggle, and #begin looks at it before it uses bait.
    playerData.fishingData.setAutoUseBait(this.toggleBait.checked);
  }
}
