/*
 * Shows who stands on one road of one side and, on a second page, the artifacts placed there.
 * initView fixes side and road and starts the load; the reply goes into the shared guild war data
 * and, through #take, into playerList as a copy. A swap changes that copy and sets isSwap, and
 * nothing reaches the server until onSaveRoad sends the ids. Joining and closing therefore save a
 * pending order first, and a refresh or a change of tab does not reload the members while one is
 * pending.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import type { PlayerShow } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { openHelpWindow, showRedPoint } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { StatsItemCore } from '#ui/widgets/stats-item';
import { fetchArtifacts } from '../fetch-artifacts';
import type { RoadMembers } from '../guild-war-data';
import { GuildWarRoadName, GuildWarStateEnum, Side } from '../kinds';
import { sortedPlacements } from './artifact-lists';
import { GuildGodItem } from './guild-god-item';
import { GuildRoadItem } from './guild-road-item';

const { Sign, Adjust, Waiting } = GuildWarStateEnum;

/**
 * Page numbers as the tabs send them: onChangeTab turns its text into a number and compares it
 * with these.
 */
const MEMBERS = 1;
const ARTIFACTS = 2;
const TOO_LATE = '当前不在调整期间';

/** What artifacts on a road raise for all who stand there. */
const raised = [AttrNames.hp_bonus1, AttrNames.atk_bonus1, AttrNames.def_bonus1];

/** One road of one side: who stands there, and the artifacts that help them. */
export class GuildWarRoad extends HalfFullScreenView {
  title = ref(Label);
  desc = ref(Label);
  scrView = ref(ScrollView);
  prefItem = ref(Prefab);
  godScr = ref(ScrollView);
  godPref = ref(Prefab);
  /**
   * Line i shows raised[i], so there must be no more lines here than entries in raised, and in the
   * same order.
   */
  attrList = refs(StatsItemCore);
  toggle1 = ref(Toggle);
  toggle2 = ref(Toggle);
  empty = ref(Node);
  emptyTips = ref(Label);
  empty2 = ref(Node);
  btnJoin = ref(Node);
  btn_place = ref(Node);

  type: Side = Side.own;
  road = 1;
  /** As they are shown; a new order is kept here until it is saved. */
  playerList: PlayerShow[] = [];
  /**
   * The player stands on this road already; the join button is then hidden and onClickBtn does
   * nothing.
   */
  isJoin = false;
  /** The order has changed since it was saved. */
  isSwap = false;
  cur_page = MEMBERS;
  #members: XScrollView | null = null;
  #artifacts: XScrollView | null = null;

  /**
   * Roads count from 1 and names from 0: road 2 takes GuildWarRoadName[1].
   */
  initView(side: Side, road: number): void {
    this.type = side;
    this.road = road;
    this.title.text = GuildWarRoadName[road - 1]!;
    this.udpateRoadView();
  }

  /** After a broken connection: an order that was not saved is still the player's. */
  override async refresh(): Promise<void> {
    if (this.cur_page === ARTIFACTS) await this.requestGodRoadData();
    else if (!this.isSwap) this.udpateRoadView();
  }

  /**
   * The time in which members may join and an order may be saved. Placing an artifact is narrower:
   * it needs Adjust.
   */
  get #isOpen(): boolean {
    const { phase } = playerData.guildWar;
    return phase === Sign || phase === Adjust;
  }

  // Members

  udpateRoadView(): void {
    const isOwn = this.type === Side.own;
    const { phase } = playerData.guildWar;
    this.desc.text = isOwn ? '调整期间，公会会长可修改出战顺序' : '敌方前三名信息不进行展示';
    this.toggle2.node.active = isOwn && (phase === Waiting || phase === Adjust);
    // Hidden until updateView knows where the player stands. For the other side the load does not
    // call updateView, so it stays hidden.
    this.btnJoin.active = false;
    void this.requestRoadData();
  }

  async requestRoadData(): Promise<void> {
    const { guildWar } = playerData;
    // Taken before the awaits, so that the reply is stored under the side and road it was asked
    // for.
    const { type, road } = this;
    const guildId = await guildWar.findGuild(type);
    if (!this.valid) return;
    // Comes before the check for 0, so the own page gets its button and dots even when there is no
    // guild to ask about.
    if (type === Side.own) this.updateView();
    if (guildId === 0) return;
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onSideRoadInfo, { guildId, road });
    if (!reply) return;
    // Stored even if the view has closed meanwhile, since the data is shared; only the drawing
    // needs a living view.
    guildWar.updateRoadData(type, road, reply);
    if (this.valid) this.#take(reply);
  }

  #take({ list = [] }: RoadMembers): void {
    // A copy, since swaps write into playerList and must not reorder the list that updateRoadData
    // was given.
    this.playerList = [...list];
    this.isSwap = false;
    this.createList(this.playerList);
  }

  updateView(): void {
    const { guildWar } = playerData;
    this.isJoin = guildWar.getMyselfRoad() === this.road;
    this.btnJoin.active = !this.isJoin && guildWar.guildOf(Side.own) > 0;
    const isRed = guildWar.getCanJoinGuildWarRed();
    showRedPoint(this.toggle1.node, isRed);
    showRedPoint(this.btnJoin, isRed);
    showRedPoint(this.toggle2.node, guildWar.getCanJoinGuildGodRed());
  }

  createList(list: readonly PlayerShow[]): void {
    if (!this.valid) return;
    this.empty.active = list.length === 0;
    this.emptyTips.text = '此分路暂无人驻守';
    this.#members ??= new XScrollView(this.scrView);
    this.#members.showRows(list, this.prefItem, GuildRoadItem, (row, member, i) => {
      row.onClickCallBack = this.onClickSwap;
      row.setData(this.type, i, member, list.length);
    });
  }

  /** Two members change places. */
  onClickSwap = (target: number, own: number, member: PlayerShow): void => {
    if (target === own) return;
    this.isSwap = true;
    // Places count from 1. With [A, B, C], own 3, target 1 and member C, place 3 takes A and then
    // place 1 takes C, which gives [C, B, A]. The member comes as an argument because its old
    // place is overwritten first.
    this.playerList[own - 1] = this.playerList[target - 1]!;
    this.playerList[target - 1] = member;
    this.createList(this.playerList);
  };

  /** False when the order is not the one that stands now. */
  async onSaveRoad(): Promise<boolean> {
    if (!this.#isOpen) {
      viewManage.showTips(TOO_LATE);
      return false;
    }
    // With nobody on the road there is nothing to send; this counts as saved, so joining and
    // closing can go on.
    if (this.playerList.length === 0) return true;
    // Whoever has come or gone meanwhile must not cost the president his order.
    if ((await this.#saveOrder()) || ((await this.#meetOthers()) && (await this.#saveOrder()))) {
      this.isSwap = false;
      overallEventTarget.emit('GuildWarRoadChange');
      return true;
    }
    viewManage.showTips('阵容已经变化，请重新调整出战顺序');
    // The reply to this reload goes through #take, so the player's order gives way to the one on
    // the server.
    if (this.valid) await this.requestRoadData();
    return false;
  }

  async #saveOrder(): Promise<boolean> {
    // Sends ids alone, in the order shown; a member without an id is left out.
    const list = this.playerList.flatMap(({ id }) => id ?? []);
    const route = GameRoute.cross_crossGuildWarHandler_onAllocationSideRoad;
    return !!(await gameApi.ask(route, { road: this.road, list }));
  }

  /** Keeps the chosen order among those who stand there now; newcomers stand at the end. */
  async #meetOthers(): Promise<boolean> {
    const guildId = playerData.guildWar.guildOf(this.type);
    const route = GameRoute.cross_crossGuildWarHandler_onSideRoadInfo;
    // No reply and a reply without a list both end as false, and onSaveRoad then makes no second
    // attempt.
    const { list } = (await gameApi.ask(route, { guildId, road: this.road })) ?? {};
    if (!list) return false;
    // With C, A, B chosen and A, C, D there now, chosen becomes C, A and the road C, A, D: B has
    // left and D comes last.
    const chosen = this.playerList.flatMap(({ id }) => list.filter(member => member.id === id));
    // includes compares the objects themselves, which works because chosen was picked from this
    // same list.
    this.playerList = [...chosen, ...list.filter(member => !chosen.includes(member))];
    return true;
  }

  async onJounRoad(): Promise<void> {
    const { guildWar } = playerData;
    const { road } = this;
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onJoinSideRoad, { road });
    // A reply without a list counts as no join: neither the shared data nor the view is touched.
    if (!reply?.list) return;
    guildWar.updateRoadData(this.type, reply.road ?? road, reply);
    guildWar.setMyselfRoad(reply.road ?? road);
    guildWar.guildWarDetail.inRoad = 1;
    // Sent before the check of valid, so the scene learns of the join even if this view has
    // closed.
    overallEventTarget.emit('JoinGuildWarSuccess', road, reply.list.length);
    if (!this.valid) return;
    this.#take(reply);
    // Must follow setMyselfRoad, because it compares that road with this one to decide whether the
    // join button is shown.
    this.updateView();
  }

  /**
   * A pending order is saved before joining, because the reply to the join passes through #take
   * and would overwrite it. If the save fails, the player does not join.
   */
  async onClickBtn(): Promise<void> {
    if (this.isJoin) return;
    if (!this.#isOpen) viewManage.showTips(TOO_LATE);
    else if (!this.isSwap || (await this.onSaveRoad())) await this.onJounRoad();
  }

  async onClose(): Promise<void> {
    // A failed save shows its own tip and does not keep the view open.
    if (this.isSwap && (await this.onSaveRoad())) viewManage.showTips('调整出战顺序成功');
    if (!this.valid) return;
    tellRed(RedPointType.guild);
    this.close();
  }

  // Tabs

  onChangeTab(_event: unknown, data: string): void {
    const page = Number(data);
    if (page === this.cur_page) return;
    // Set before the toggle, so that if checking it calls back here, the comparison above ends the
    // second call.
    this.cur_page = page;
    (page === ARTIFACTS ? this.toggle2 : this.toggle1).checked = true;
    if (page === ARTIFACTS) void this.requestGodRoadData();
    else if (!this.isSwap) this.udpateRoadView();
  }

  // Artifacts

  async requestGodRoadData(): Promise<void> {
    // Drawn at once from what is known, then again when fetchArtifacts has finished.
    this.updateGodView();
    await fetchArtifacts(this.type);
    if (this.valid) this.updateGodView();
  }

  updateGodView(): void {
    const { guildWar } = playerData;
    const { type, road } = this;
    const list = sortedPlacements(guildWar.getRoadGodEquipData(type, road));
    this.empty2.active = list.length === 0;
    this.#artifacts ??= new XScrollView(this.godScr);
    this.#artifacts.showRows(list, this.godPref, GuildGodItem, (row, placement, i) =>
      row.setData(type, i + 1, placement),
    );
    // The sum is in thousandths of a percent: 2500 and 1500 make 4000, shown as 4%. Each attribute
    // line gets the same sum.
    const total = list.reduce((sum, { total_add = 0 }) => sum + total_add, 0);
    for (const [i, line] of this.attrList.entries())
      line.init(sysData.sysEquip.getAttrData(raised[i]!), `${total / 1000}%`);
    const isRed = guildWar.getCanJoinGuildGodRed();
    showRedPoint(this.btn_place, isRed);
    showRedPoint(this.toggle2.node, isRed);
    this.btn_place.active = !guildWar.isGodEquipInRoad(road);
  }

  async onClickJoinGod(): Promise<void> {
    const { guildWar } = playerData;
    const { road } = this;
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.ARTIFACTS_IN_WAR, true)) return;
    // An artifact already there is named before the wrong phase, so outside Adjust the player
    // still learns that the road is taken.
    const hindrance = guildWar.isGodEquipInRoad(road)
      ? '此分路已放置神器'
      : guildWar.phase !== Adjust
        ? TOO_LATE
        : '';
    if (hindrance) {
      viewManage.showTips(hindrance);
      return;
    }
    const reply = await gameApi.ask(GameRoute.cross_crossGuildWarHandler_onGodEquipPlace, { road });
    if (!reply?.info) return;
    // Must come before the event, because GuildWarScene answers it by reading the artifacts from
    // this data.
    guildWar.updateWarGodEqup(reply.info);
    overallEventTarget.emit('JoinGuildWarGodSuccess', road);
    if (this.valid) this.updateGodView();
  }

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.guildWar);
  }
}
