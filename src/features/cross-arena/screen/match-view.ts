/*
 * Shows the ranked stage of a season: the player's grade, tickets, time left, his own row and a
 * scrolling list of places with dividers between the zones. The parent view holds the record
 * crossAreanData; init draws from it and resets the paging, and later pages are appended to that
 * same record. Reaching the bottom runs getNextPageData and then flushNextPage, in this order, as
 * the second counts on the page number that the first has moved on. Fights are opened through the
 * parent view.
 */
import type { MonsterCampEntry } from '#battle/field/monster-rows';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getTimeDayString, setSprite, showPropSourceView } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import type { CrossArenaView } from './cross-arena-view';
import { CrossArenaRankItem, CrossArenaZoneTips, type GradePlace, Zone } from './rank-item';

const { ItemIdArenaAll } = ItemIdStatic;

/** Ranked fights: all who stand in the player's grade. */
export class CrossArenaMatchView extends Component {
  grade = ref(Label);
  gradeIcon = ref(Sprite);
  clgItemCount = ref(Label);
  challengeIcon = ref(Sprite);
  endTimer = ref(Label);
  rankSV = ref(ScrollView);
  rankItemPrefab = ref(Prefab);
  /** Stands between two zones. */
  advTips = ref(Prefab);
  selfRankItem = ref(CrossArenaRankItem);
  challengeBtn = ref(Node);
  _xRankSV: XScrollView | null = null;
  _view: CrossArenaView | null = null;
  /** The next one. */
  _page = 2;
  /**
   * With pages of 10, the last request is for places 41 to 50.
   */
  _maxPage = 5;
  _pageSize = 10;
  /** 1 once the ranking has ended. */
  _pageFinish = 0;

  override onLoad(): void {
    this.rankSV.node.on('scroll-to-bottom', this.scrollToBttom, this);
    overallEventTarget.on('BagItemChange', this.#showTickets, this);
  }

  init(view: CrossArenaView): void {
    this._page = 2;
    this._pageSize = 10;
    this._view = view;
    const info = view.crossAreanData;
    const { stage = 1, list = [], selfInfo = {}, selfRank = 0 } = info;
    // A first page with fewer than 10 rows is already the whole ranking, so no more is asked for.
    this._pageFinish = list.length < this._pageSize ? 1 : 0;
    const row = playerData.arenaData.getGradeRef(stage);
    void setSprite(this.gradeIcon, DRD.icon.gradeIcon + row?.picture);
    this.grade.text = row?.name ?? '';
    setItemIcon(this.challengeIcon, ItemIdArenaAll);
    this.#showTickets();
    const left = () => playerData.arenaData.getRemainCAMatchTime(info);
    const words = (seconds: number) => `赛季结束：${getTimeDayString(seconds)}`;
    countDown(this.endTimer, left, words, () => void view.init());
    this.selfRankItem.init({
      showInfo: selfInfo,
      rank: selfRank,
      grade: stage,
      score: selfInfo.value ?? 0,
      isUp: this.getUpOrDownGrade(stage, selfRank),
    });
    // Kept over repeated calls of init; flushCAMatchView clears its rows instead.
    this._xRankSV ??= new XScrollView(this.rankSV);
    this.flushCAMatchView();
  }

  #showTickets = (): void => {
    this.clgItemCount.text = `${playerData.bag.getAmount(ItemIdArenaAll)}/${sysData.sysArena.arenaData.stepEverydayNum}`;
  };

  /**
   * A place of 0 or less means no rank, and stays. With upRank 10 and downRank 41, place 10 goes
   * up, 11 to 40 stay and 41 goes down. A grade without a row gets bounds that no place meets.
   */
  getUpOrDownGrade(stage: number, place: number): Zone {
    const { upRank = 0, downRank = Number.POSITIVE_INFINITY } = playerData.arenaData.getGradeRef(stage) ?? {};
    if (place <= 0) return Zone.stay;
    if (place <= upRank) return Zone.up;
    return place >= downRank ? Zone.down : Zone.stay;
  }

  flushCAMatchView(): void {
    this._xRankSV!.clear();
    this.rankSV.scrollToTop();
    this.#addFrom(0);
  }

  /** Rows from there on, with what stands between the zones. */
  #addFrom(first: number): void {
    const { stage = 1, list = [], fightIds = [] } = this._view!.crossAreanData;
    const { upRank = 0, downRank = 0 } = playerData.arenaData.getGradeRef(stage) ?? {};
    for (const [i, showInfo] of [...list.entries()].slice(first)) {
      const { id = 0, value = 0 } = showInfo;
      const slot = this._xRankSV!.add<GradePlace>(this.rankItemPrefab);
      slot.data = {
        showInfo,
        rank: i + 1,
        grade: stage,
        score: value,
        isSelf: id === playerData.getPlayerId(),
        isUp: this.getUpOrDownGrade(stage, i + 1),
        canChallenge: !fightIds.includes(id),
      };
      slot.initCallback = () => {
        const item = slot.scrollItem!.getComponent(CrossArenaRankItem)!;
        item.onChallengeCallback = this.onItemChallengeHandler;
        item.init(slot.data);
      };
      // Index i is place i + 1, so with upRank 10 this comes at i = 9, right after place 10.
      if (i === upRank - 1) this.#divide('晋级区');
      // One step earlier, so that the divider stands before the first place that goes down: with
      // downRank 41 it follows i = 39, which is place 40.
      if (i === downRank - 2) this.#divide('降级区');
    }
    // If the loaded list ends before upRank, the loop has not put the first divider. It is added
    // at the end, but not while more pages may come, or it would stand in the middle of the list.
    const isComplete = this._pageFinish === 1 || this._page > this._maxPage;
    if (list.length < upRank && isComplete) this.#divide();
  }

  /** Without a text it keeps its own. */
  #divide(text?: string): void {
    const slot = this._xRankSV!.add<string | undefined>(this.advTips);
    slot.data = text;
    slot.initCallback = () => {
      const { label } = slot.scrollItem!.getComponent(CrossArenaZoneTips)!;
      label.text = slot.data ?? '以上均可晋级';
    };
  }

  /** The end of the list can be reached again before the answer is there. */
  scrollToBttom = oneAtATime(async (): Promise<void> => {
    // After page 5 the next one is 6, which ends the loading, as does a short page.
    if (this._page === this._maxPage + 1 || this._pageFinish === 1) return;
    if ((await this.getNextPageData()) && this.valid) this.flushNextPage();
  });

  async getNextPageData(): Promise<boolean> {
    const info = this._view!.crossAreanData;
    // Places count from 1 and both ends are included: page 2 asks for 11 to 20.
    const first = this._pageSize * (this._page - 1) + 1;
    const reply = await gameApi.arenaApi.getCrossArenaInfo(first, first + this._pageSize - 1);
    // A fight may have brought a new ranking meanwhile.
    if (!reply || !this.valid || info !== this._view!.crossAreanData) return false;
    const { list = [] } = reply;
    if (list.length < this._pageSize) this._pageFinish = 1;
    // Stored in the parent's record, where #addFrom reads it. The place of a row follows from its
    // index in this joined list.
    info.list = [...(info.list ?? []), ...list];
    this._page++;
    return true;
  }

  /**
   * The page number has moved on by now: once page 2 is in, _page is 3 and drawing begins at index
   * 10, the first new row. An empty page adds no rows, but may still bring the closing divider.
   */
  flushNextPage(): void {
    this.#addFrom(this._pageSize * (this._page - 2));
  }

  // Challenges

  onItemChallengeHandler = (row: GradePlace): Promise<void> =>
    this._view!.challenge(() => this.#challenge(row));

  /**
   * Without a ticket, or for somebody already challenged, no request goes out. A serverId of 0 or
   * none marks a robot, whose fight opens at once with the camp of the grade. For a player the
   * server is asked first, and without a result no fight opens.
   */
  async #challenge({ showInfo, canChallenge }: GradePlace): Promise<void> {
    const view = this._view!;
    if (playerData.bag.getAmount(ItemIdArenaAll) < 1) {
      viewManage.showTips('挑战卷不足');
      showPropSourceView(ItemIdArenaAll, false);
    } else if (!canChallenge) viewManage.showTips('已挑战过该玩家');
    else if (!showInfo.serverId) await view.openMatchRobotFight(this.#body, showInfo);
    else {
      const result = await gameApi.arenaApi.crossArenaFight(showInfo.id ?? 0);
      if (result) await view.openMatchFight(result);
    }
  }

  /**
   * With 0 as the target the opponent comes from the reply: a robot in it is fought with the camp
   * of the grade, otherwise the reply itself is opened as a fight.
   */
  randomChallenge = async (): Promise<void> => {
    if (playerData.bag.getAmount(ItemIdArenaAll) < 1) {
      this.onclickResource();
      return;
    }
    const result = await gameApi.arenaApi.crossArenaFight(0);
    const robot = result?.data?.robot;
    if (robot) await this._view!.openMatchRobotFight(this.#body, robot);
    else if (result) await this._view!.openMatchFight(result);
  };

  onclickResource(): void {
    showPropSourceView(ItemIdArenaAll, false);
  }

  /** The camp of the robots of a grade. Beyond the last one it is still that of the last. */
  getEnemy(stage: number): number {
    // Stages count from 1, so the length of the table is the last one: with 6 grades, stage 8 is
    // looked up as 6.
    const { crossDanGradingRef, gradeRobotMap } = sysData.sysArena;
    return gradeRobotMap.get(Math.min(stage, crossDanGradingRef.length))?.camp ?? 0;
  }

  get #body(): MonsterCampEntry {
    const camp = this.getEnemy(this._view!.crossAreanData.stage ?? 1);
    return sysData.sysMonster.findCampById(camp).Monstercamp![0]!;
  }
}
