import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { GameRoute } from '#messages/game-route';
import type { RankEntry } from '#messages/records/player-show';
import type { ReplyOf } from '#messages/routes';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode, type Result } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { ToplistType } from '#state/public-def/ranks';
import { sysData } from '#state/sys-data';
import { openHelpWindow } from '#state/utils';
import { XScrollView } from '../../lists/x-scroll-view';
import { ViewObject } from '../../views/view-object';
import { CommonHead } from '../players/common-head';
import { CommonRankItem, showGrade } from './common-rank-item';
import { PlayerRankItem } from './player-rank-item';
import { valueTextOf } from './rank-values';

const SEATS = 3;
/** Positions count from 0. */
const LAST = 99;

/** How the values of a list are called. */
const labels: Partial<Record<ToplistType, string>> = {
  [ToplistType.stage]: '关卡：',
  [ToplistType.crossStage]: '关卡：',
  [ToplistType.arena]: '段位',
  [ToplistType.crossArena]: '段位',
  [ToplistType.copyTrial]: '试炼',
  [ToplistType.copyCompanion]: '关卡：',
  [ToplistType.copyMount]: '关卡：',
  [ToplistType.copyTeam]: '关卡：',
  [ToplistType.copySingle]: '关卡：',
  [ToplistType.tower]: '层数：',
  [ToplistType.guildWarBoss]: '伤害：',
  [ToplistType.activity_type_37_rank]: '伤害：',
};
const SCORE = '战力：';

/** The best players of the server in one thing. The opener sets `type` and shows it. */
export class CommonRank extends ViewObject {
  scrollView = ref(ScrollView);
  item = ref(Prefab);
  top_players = refs(PlayerRankItem);
  txt_rank = ref(Label);
  my_name = ref(Label);
  txt_hurt = ref(Label);
  my_head = ref(CommonHead);
  my_grade = ref(Sprite);
  type: ToplistType = ToplistType.fightScore;
  /** For the ranking of an activity. */
  actId = 0;

  override start(): void {
    for (const [seat, item] of this.top_players.entries()) item.setData(seat, null);
    this.#showOwn({}, 0);
    const range = { startPos: 0, endPos: LAST };
    if (this.type === ToplistType.activity_type_37_rank) {
      const body = { activityId: this.actId, ...range };
      gameApi.request(GameRoute.area_areaHandler_activityRankGet, body, this.#received);
    } else {
      gameApi.request(GameRoute.area_areaHandler_getToplist, { type: this.type, ...range }, this.#received);
    }
  }

  onClickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.rank);
  }

  get #label(): string {
    return labels[this.type] ?? SCORE;
  }

  #received = (result: Result<ReplyOf<'area.areaHandler.getToplist'>>): void => {
    if (this.node.ending) return;
    if (result.code !== MsgCode.OK) {
      CCError('getToplist:', result);
      this.viewManage.showTips('数据载入失败');
      return;
    }
    const { selfInfo = {}, selfRank = 0 } = result.data;
    const list = (result.data.list ?? []).map(entry => this.#told(entry));
    for (const [seat, item] of this.top_players.entries()) {
      item.setMainLineChapter(false);
      item.setData(seat, list[seat], this.#label);
    }
    new XScrollView(this.scrollView).showRows(list.slice(SEATS), this.item, CommonRankItem, (row, entry, i) =>
      row.setData(i + SEATS, entry, this.#label),
    );
    this.#showOwn(this.#told(selfInfo), selfRank);
  };

  /** Stages of the main line go by their order, not by their ids. */
  #told(entry: RankEntry): RankEntry {
    if (this.type !== ToplistType.stage && this.type !== ToplistType.crossStage) return entry;
    return { ...entry, value: sysData.sysLevel?.getLevelSort(entry.value ?? 0) };
  }

  #showOwn(found: RankEntry, rank: number): void {
    const own = { ...playerData.getPlayerShow(), ...found };
    this.txt_rank.text = rank > 0 ? String(rank) : '未上榜';
    this.my_name.text = own.name ?? '';
    this.txt_hurt.text = rank > 0 ? valueTextOf(own, this.#label) : '';
    showGrade(this.my_grade, own, rank > 0 ? this.#label : '');
    this.my_head.init(own.id, own.head, 0, own.role_type, false);
  }
}
