/*
 * Shows the ladder page by page together with the player's own place, tickets and red dots.
 * `ArenaView` holds the tabs and passes opening and refreshing on to `ArenaNode`, which loads the
 * places. There `init` starts over from place 1, and `scrollToBttom` then appends one page at a
 * time. Both share `pageIndex`, `ranklist` and `data`, so a reload resets the paging before it
 * asks the server.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import type { Vec2 } from '#engine/vec3';
import { showServers } from '#features/copies/match-servers';
import { guideMask } from '#features/guide/guide-mask';
import { GameRoute } from '#messages/game-route';
import type { ArenaEntry } from '#messages/records/arena';
import { getSecondsUntilEndOfWeek } from '#startup/c-util';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getServerOpenDay, openHelpWindow, showRedPoint } from '#state/utils';
import { PlayerRankItem } from '#ui/common/ranks/player-rank-item';
import { countDown } from '#ui/kit/count-down';
import { showPlaces } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import type { ArenaPage } from '../arena-api';
import { CROSS_SERVER_DAY } from '../numbers';
import { ArenaItem } from './arena-item';

/** The ladder, and the way into the arena across servers. */
export class ArenaView extends FullScreenView {
  title = ref(Label);
  /** Shows whose players meet. */
  serverInfoBtn = ref(Node);
  viewNode = refs(Node);
  btnNode = refs(Toggle);
  ladder = ref(ArenaNode);

  override getViewName(): string {
    return 'ArenaView';
  }

  override start(): void {
    // The day may change while the view is open, so the title is set now and again with each such
    // event.
    overallEventTarget.on('updateDayAlarmClock', this.#showReach, this);
    this.#showReach();
    void this.ladder.init();
  }

  /** From one day on the ladder is that of several servers. */
  #showReach = (): void => {
    // The day itself counts: on day 7 the ladder is still the server's own, on day 8 it is shared.
    const isCross = getServerOpenDay() >= CROSS_SERVER_DAY;
    this.serverInfoBtn.active = isCross;
    this.title.text = isCross ? '跨服竞技场' : '竞技场';
  };

  override refresh(): void {
    this.ladder.renew();
  }

  onclickButton(_event: unknown, page: string): void {
    this.showPagebyIndex(Number(page));
  }

  showPagebyIndex(index: number): void {
    // Pages and tabs are matched by their position, so both lists must keep the same order.
    for (const [i, node] of this.viewNode.entries()) node.active = i === index;
    for (const [i, tab] of this.btnNode.entries()) tab.checked = i === index;
  }

  /** The same servers meet here and on the map of the guilds. */
  async showGvgServerList(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.cross_crossGVGHandler_getServerList, {});
    if (reply) showServers(reply.list);
  }

  onclickKFJJC(): void {
    // Its tab is only a way there.
    this.showPagebyIndex(0);
    const { sysFuncOpen } = sysData;
    // If the function is still closed, the player stays on the ladder, whose tab has just been
    // chosen again.
    if (!sysFuncOpen.IsOpenFunction(Functions.CROSS_ARENA, true)) return;
    sysFuncOpen.goHome(Functions.CROSS_ARENA);
    // This view closes only when `whenAllSeen` calls back, not at once.
    this.viewManage.whenAllSeen(() => this.close());
  }
}

/** The best three on a podium, all others up to the fiftieth below, and what the player can do. */
export class ArenaNode extends Component {
  thisItem = ref(ArenaItem);
  /** The first stands in the middle. */
  topRankNode = refs(PlayerRankItem);
  /** Until the week ends. */
  timelabel = ref(Label);
  itemlabel = ref(Label);
  scrollView = ref(ScrollView);
  arenaItem = ref(Prefab);
  start_btn = ref(Node);
  treasure_btn = ref(Node);
  record_btn = ref(Node);
  reward_btn = ref(Node);

  data: ArenaPage = {};
  /** Of the last complete answer to the first page. */
  selfInfo: ArenaEntry = {};
  /**
   * Places below the podium only, so it is shorter than what was loaded: 7 entries after a first
   * page of 10.
   */
  ranklist: ArenaEntry[] = [];
  xScrollView: XScrollView | null = null;
  /**
   * The next page to ask for. It is 1 as long as no first page has arrived, which `scrollToBttom`
   * relies on.
   */
  pageIndex = 1;
  pageSize = 10;
  maxPage = 5;
  /** 1 once the ladder has ended. */
  pageFinish = 0;
  /**
   * The most tickets the player can hold, shown behind the slash; 0 until `init` sets it.
   */
  maxnum = 0;

  override onLoad(): void {
    this.scrollView.node.on('scroll-to-bottom', this.scrollToBttom, this);
    overallEventTarget.on('BagItemChange', this.updateRedPoint, this);
    // With a new week all begin anew.
    overallEventTarget.on('updateDayAlarmClock', this.renew, this);
    watchDots(this, this.updateRedPoint);
    countDown(this.timelabel, getSecondsUntilEndOfWeek, '本周结束：');
  }

  /** The player goes on reading where he is. */
  renew(): void {
    // `pageIndex` is one ahead of what is loaded: at 4, three pages are there, and places 1 to 30
    // are asked for in one go. Before the first answer the difference would be 0, hence the lower
    // bound of 1.
    void this.init(Math.max(1, this.pageIndex - 1), this.scrollView.offset);
  }

  /** The first page, seen from the top, if nothing else is said. */
  init = oneAtATime(async (pages?: number, offset?: Readonly<Vec2>): Promise<void> => {
    // Set before the request, so that scrolling loads nothing meanwhile and a page still under way
    // finds its number changed. If the request fails it stays 1, and no further pages come until a
    // later `init` succeeds.
    this.pageIndex = 1;
    this.pageSize = 10;
    this.pageFinish = 0;
    this.maxnum = playerData.arenaData.maxTickets;
    tellRed(RedPointType.arena);
    const hidePlaces = showPlaces(this.scrollView.content, this.arenaItem, this.pageSize);
    const list = await this.initdata(pages);
    hidePlaces();
    if (!list || !this.valid) return;
    // Made once, with the first good answer, and emptied for later ones; `flush` needs it to
    // exist.
    this.xScrollView ??= new XScrollView(this.scrollView);
    this.xScrollView.clear();
    this.flush(0);
    // Only after the rows are added, as an empty list has no length to scroll through.
    this.scrollView.scrollToOffset(offset ?? { x: 0, y: 0 });
    this.initTop();
    this.thisItem.node.active = true;
    this.thisItem.init(this.selfInfo);
    this.updateRedPoint();
  });

  async initdata(pages = 1): Promise<ArenaEntry[] | null> {
    const count = pages * this.pageSize;
    // `getlist` takes the first and the last place. `pageIndex` serves as the first here, which is
    // right only because `init` has just set it to 1.
    const { code, data, msg } = await gameApi.arenaApi.getlist(this.pageIndex, count);
    if (code !== MsgCode.OK) {
      CCError('arenaApi.getlist:', msg);
      return null;
    }
    const { toplist = [], selfInfo = {}, redpoint = 0 } = data;
    this.data = data;
    this.selfInfo = selfInfo;
    // Fewer places than asked for means that the ladder ends here.
    this.pageFinish = toplist.length < count ? 1 : 0;
    // The podium shows the first places, so the list begins after its seats.
    this.ranklist = toplist.slice(this.topRankNode.length);
    this.pageIndex = pages + 1;
    // Stored before `init` calls `updateRedPoint`, which reads it for the dot on the records.
    playerData.redData.updateRed(RedPointType.arenaBeFight, redpoint);
    return this.ranklist;
  }

  async getNextPageData(): Promise<ArenaEntry[] | null> {
    const page = this.pageIndex;
    // Page 3 with 10 places each runs from 10 * 2 + 1 = 21 to 30.
    const first = this.pageSize * (page - 1) + 1;
    const { code, data, msg } = await gameApi.arenaApi.getlist(first, first + this.pageSize - 1);
    if (code !== MsgCode.OK) {
      CCError('arenaApi.getNextPageData:', msg);
      return null;
    }
    // A fight may have begun the ladder anew meanwhile.
    if (page !== this.pageIndex) return null;
    const { toplist = [] } = data;
    // From now on `data` no longer starts with the best places, so `initTop` may only run right
    // after `initdata`.
    this.data = data;
    // A ladder that ends exactly with a full page is noticed one request later, by an empty answer
    // that adds no rows.
    if (toplist.length < this.pageSize) this.pageFinish = 1;
    this.ranklist.push(...toplist);
    this.pageIndex++;
    return this.ranklist;
  }

  /** The end of the list can be reached again before the answer is there. */
  scrollToBttom = oneAtATime(async (): Promise<void> => {
    // The first page is still on its way.
    if (this.pageIndex === 1) return;
    // After the fifth page `pageIndex` is 6, and the list stops at place 50 even if the ladder
    // goes on.
    if (this.pageIndex === this.maxPage + 1 || this.pageFinish === 1) return;
    // Counted before the new page is appended, so that `flush` adds only the new rows: after the
    // first page it is 7, and rows start from the eighth entry.
    const shown = this.ranklist.length;
    if ((await this.getNextPageData()) && this.valid) this.flush(shown);
  });

  /** Adds rows for all entries from there on. */
  flush(from: number): void {
    for (const entry of this.ranklist.slice(from)) {
      const slot = this.xScrollView!.add<ArenaEntry>(this.arenaItem);
      slot.data = entry;
      // The row is filled in the callback, which takes `scrollItem` for granted, and not while the
      // slot is being added.
      slot.initCallback = () => slot.scrollItem!.getComponent(ArenaItem)!.init(slot.data);
    }
  }

  initTop(): void {
    const { toplist = [] } = this.data;
    for (const [i, seat] of this.topRankNode.entries()) {
      // With fewer players than seats the entry is missing, and its seat is hidden.
      const { rank = 0, score, showInfo } = toplist[i] ?? {};
      seat.node.active = !!showInfo;
      // Ranks count from 1, but the seat is given its place from 0.
      if (showInfo) seat.setData(rank - 1, { ...showInfo, value: score }, '积分');
    }
  }

  setRecordBtnRed(isShown: boolean): void {
    showRedPoint(this.record_btn, isShown);
  }

  /**
   * Runs on changes of the bag and of the dots as well as after `init`, so it reads everything
   * afresh and keeps nothing.
   */
  updateRedPoint = (): void => {
    const tickets = playerData.bag.getAmount(ItemIdStatic.ItemIdArena);
    this.itemlabel.text = `${tickets}/${this.maxnum}`;
    showRedPoint(this.start_btn, tickets > 0);
    showRedPoint(this.treasure_btn, playerData.arenaData.getTreasureBoxLotteryRed());
    this.setRecordBtnRed(playerData.redData.getRedDataByType(RedPointType.arenaBeFight) > 0);
  };

  onclickButton(_event: unknown, code: string): void {
    guideMask()?.close();
    const { viewObject } = DRD;
    // The codes '1', '2' and '3' each open a view, and any other code opens the help. The first
    // two views get this node before their `init` runs. `selfInfo` is an empty entry until the
    // first page has arrived.
    if (code === '1') {
      viewManage.open(viewObject.jjcViewxzds, view => {
        view.view = this;
        view.selfInfo = this.selfInfo;
        void view.init();
      });
    } else if (code === '2') {
      viewManage.shortLoad(viewObject.jjcViewdzjl, view => {
        view.view = this;
        view.show();
        void view.init();
      });
    } else if (code === '3') {
      viewManage.open(viewObject.jjcViewReward, view => view.init(this.selfInfo));
    } else openHelpWindow(HELP_VIEW_ID.arena);
  }

  onclickTreasure(): void {
    guideMask()?.close();
    viewManage.open('view/arena/treasure');
  }
}
