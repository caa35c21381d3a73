/*
 * Runs the pond screen: it asks for the player's own team, lays the lobby over the pond while
 * isInFishPond is false, and opens the windows reached from the buttons. The state lives in
 * playerData.fishingData, which is read on start and again when events arrive. The lobby is looked
 * up by name when needed, not kept in a field.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { showMatchServers } from '#features/copies/match-servers';
import { CommonTeamDanmu } from '#features/teams/common-team-danmu';
import { teamChannel } from '#features/teams/kinds';
import { audioManage } from '#state/audio-manage';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType, CrossSystemType } from '#state/public-def/cross-server';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { _ShopType } from '#state/public-def/shops';
import { sysData } from '#state/sys-data';
import { mergeCommonItem, openHelpWindow, showCommonReward, showRedPoint } from '#state/utils';
import { musicBefore, playAgain } from '#ui/home/town/music';
import { FullScreenView } from '#ui/views/full-screen-view';
import { confirmByTips } from '#ui/widgets/confirm';
import { FishingRefreshType, FishingSoundPath, FishingStoreType } from '../names';
import { FishingTeamView } from '../team/fishing-team-view';
import { FishingTicketCom } from '../tickets/fishing-ticket-com';

const { CrossFishPlay } = CommonTeamType;
/**
 * The name by which ViewObjectClose reports the lobby, unlike the name FishingTeamView that finds
 * it in viewManage.
 */
const LOBBY = 'fishing_team_view';
/** Row of the window-tips table. */
const LEAVE = 250_002;

/** The pond. */
export class FishingMainView extends FullScreenView {
  txtAuto = ref(Label);
  /** Shows while fish are caught automatically. */
  animAutos = ref(Node);
  nodeTeam = ref(Node);
  nodeBook = ref(Node);
  nodeEvent = ref(Node);
  nodeStore = ref(Node);
  nodePrivilegeCard = ref(Node);
  nodeLimitGift = ref(Node);
  nodeFishingActivity = ref(Node);
  teamDanmu = ref(CommonTeamDanmu);
  comTicket = ref(FishingTicketCom);
  /**
   * What played before the pond: taken in start, handed back in close.
   */
  lastSound = '';
  /** The player is leaving. */
  isConfirmBack = false;

  /**
   * Other code looks this name up to tell whether the player is at the pond, for instance before
   * it pulls for him or parks his rewards, so the string must stay the same there and here.
   */
  override getViewName(): string {
    return 'FishingMainView';
  }

  override start(): void {
    // Must be taken before the pond's own music starts.
    this.lastSound = musicBefore();
    void audioManage.play(FishingSoundPath.BG);
    const on = overallEventTarget.onFor(this);
    on('FishingTeamEnterRoom', () => {
      this.closeTeamView();
      this.refreshAutoTxt();
    });
    on('FishingAuto', () => this.refreshAutoTxt());
    on('FishingRefresh', tag => tag === FishingRefreshType.FishingRefreshAuto && this.refreshAutoTxt());
    on('CommonTeamMemberExit', ({ teamType, memberId }) => {
      // Only the player's own exit matters here; when others leave, he keeps his team.
      if (teamType === CrossFishPlay && memberId === playerData.getPlayerId()) void this.#findTeam();
    });
    on('CommonTeamOnRelease', ({ teamType }) => void (teamType === CrossFishPlay && this.#findTeam()));
    on('CommonTeamApplyUpdate', () => this.updateRedPoint());
    on('ViewObjectClose', name => {
      // Brings the lobby back once a window that covered it has closed. The lobby's own closing is
      // left out, or it would open again at once.
      if (!this.isConfirmBack && !playerData.fishingData.isInFishPond && name !== LOBBY) this.openTeamView();
    });
    watchDots(this, () => this.updateRedPoint());
    this.nodePrivilegeCard.active = !playerData.isReview;
    this.nodeLimitGift.active = !playerData.isReview;
    this.teamDanmu.init(1, 200, CrossFishPlay);
    this.refreshAutoTxt();
    this.updateRedPoint();
    // Not awaited. If a window covers the pond when the answer comes, the lobby does not open then
    // but when that window closes.
    void this.#findTeam();
    void playerData.fishingData.reqFishingEvent();
    this.#showHarvest();
  }

  override onDestroy(): void {
    // The guide is silent while this flag is set, so clearing it lets the guide go on after the
    // visit.
    playerData.fishingData.skipGuide4Chat = false;
  }

  override close(): void {
    // A second call would otherwise start the earlier music again.
    if (this.node.ending) return;
    super.close();
    playAgain(this.lastSound);
  }

  async #findTeam(): Promise<void> {
    const { fishingData, teamData } = playerData;
    await teamData.reqSelfTeam(CrossFishPlay, fishingData.serverId);
    // During the request the view may have been closed, or the player may have chosen to leave.
    if (!this.valid || this.isConfirmBack) return;
    if (!fishingData.isInFishPond) this.openTeamView();
    this.updateRedPoint();
  }

  /** What came while the player was elsewhere. */
  #showHarvest(): void {
    const { fishingData } = playerData;
    // Copied before the store is cleared, so the window has a list of its own.
    const fish = [...fishingData.getAutoCollectFish()];
    fishingData.clearAutoCollectFish();
    if (fish.length > 0) this.viewManage.open(DRD.viewObject.fishingReapView, view => view.setData(fish));
    const parked = fishingData.getAutoCollectActivityReward();
    fishingData.clearAutoCollectActivityReward();
    // The rewards of all parked entries are merged into one list, but title and description come
    // from the first entry alone.
    const [first] = parked;
    if (!first) return;
    const rewards = mergeCommonItem(parked.flatMap(({ rewards }) => [...rewards]));
    // An entry without an ActId, or with one that is not in the table, gets an empty title.
    const title = first.ActId ? (sysData.sysActivity.activityConfigs.get(first.ActId)?.name ?? '') : '';
    const { activeActivityEventCfg } = sysData.sysActivity;
    const desc = activeActivityEventCfg.find(({ evType }) => evType === first.evType)?.rewardDesc ?? '';
    showCommonReward(rewards, title, desc);
  }

  // The lobby

  get #lobby(): FishingTeamView | null {
    const view = this.viewManage.getViewByName('FishingTeamView');
    return view instanceof FishingTeamView ? view : null;
  }

  openTeamView(): void {
    const lobby = this.#lobby;
    // A lobby that is already open is set up afresh instead of being opened twice. A new one opens
    // only if the pond is the topmost view, so it does not cover another window.
    if (lobby) lobby.reInit();
    else if (this.viewManage.getTopView() === this) this.viewManage.open(DRD.viewObject.fishingTeamView);
  }

  closeTeamView(): void {
    this.#lobby?.close();
  }

  // What stands around

  refreshAutoTxt(): void {
    const { isAuto } = playerData.fishingData;
    this.txtAuto.text = isAuto ? '取消自动' : '自动钓鱼';
    // The label changes at once, the animation later, with the value read now.
    this.scheduleOnce(() => this.setAutoAnim(isAuto));
  }

  setAutoAnim(isOn: boolean): void {
    this.animAutos.active = isOn;
  }

  updateRedPoint(): void {
    const { redPoint, helper } = playerData.fishingData;
    // The team's dot comes from the helper, the others from redPoint.
    const dots = [
      [this.nodeTeam, helper.redPointTeam.rpAll],
      [this.nodeBook, redPoint.rpBook],
      [this.nodeEvent, redPoint.rpEvent],
      [this.nodeStore, redPoint.rpStore],
      [this.nodePrivilegeCard, redPoint.rpCard],
      [this.nodeFishingActivity, redPoint.rpActivity],
      [this.comTicket.node, redPoint.rpTicketBuyTime],
    ] as const;
    for (const [node, isRed] of dots) showRedPoint(node, isRed);
  }

  btnBackClick(): void {
    const leave = () => {
      // Set before anything closes, so that neither the ViewObjectClose listener nor a pending
      // #findTeam opens the lobby again.
      this.isConfirmBack = true;
      this.closeTeamView();
      this.close();
    };
    // Only a line that is still out needs a confirmation.
    if (playerData.fishingData.isFishing) confirmByTips(LEAVE, leave);
    else leave();
  }

  btnTipsClick(): void {
    openHelpWindow(HELP_VIEW_ID.fishing);
  }

  btnCardClick(): void {
    this.viewManage.open(DRD.viewObject.fishingCardView);
  }

  btnTeamClick(): void {
    this.openTeamView();
  }

  btnAutoClick(): void {
    const { fishingData } = playerData;
    // With a card the button switches directly: isAuto true asks for false, and the reverse.
    // Without one it opens the window for automatic fishing and changes nothing itself.
    if (fishingData.hasCard) fishingData.startAutoFishing(!fishingData.isAuto, false, true);
    else this.viewManage.open(DRD.viewObject.fishingAutoView);
  }

  /** Opens the chat of the team, or that of all players while he is in no team. */
  btnChatClick(): void {
    this.viewManage.shortLoad(DRD.viewObject.chatView, view => {
      view.show();
      view.initView(playerData.fishingData.isInTeam ? teamChannel(CrossFishPlay) : undefined);
    });
  }

  btnServerClick(): void {
    void showMatchServers(CrossSystemType.fish);
  }

  onClickShop(): void {
    this.viewManage.open(DRD.viewObject.shopLimitbuyView, view => {
      view.type = _ShopType.DY;
      view.init();
    });
  }

  toggleClick(_event: unknown, tab: string): void {
    const { fishingData } = playerData;
    const { shortLoad } = this.viewManage;
    // Taken off viewManage, the method would lose its this, so it is bound again.
    const open = shortLoad.bind(this.viewManage);
    if (tab === 'Exchange')
      open(DRD.viewObject.commonShop, view => {
        view.init(FishingStoreType, false);
        view.setTitle('渔获商店');
        // Purchases can change what the dots depend on, so they are worked out anew when the shop
        // calls back.
        view.callback = () => fishingData.helper.updateRedPoint();
        view.show();
      });
    else if (tab === 'Event') {
      // An open event window is not loaded a second time, and an empty list gives a short notice
      // instead of a window.
      if (this.viewManage.getViewByName('FishingEventView')) return;
      if (fishingData.getFishEvent().length === 0) this.viewManage.showTips('暂无事件');
      else open(DRD.viewObject.fishingEventView, view => view.show());
    } else if (tab === 'Bag') open(DRD.viewObject.fishingBagView, view => view.show());
    else if (tab === 'Book') open(DRD.viewObject.fishingBookView, view => view.show());
    else if (tab === 'Rank') open(DRD.viewObject.fishingRankView, view => view.show());
  }
}
