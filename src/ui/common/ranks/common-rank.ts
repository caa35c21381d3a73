/*
 * Loads a top list from the server and spreads it over a podium, a scrolling list and a row for
 * the player's own place. On start the own row is drawn from local data, then one of two routes is
 * asked, depending on `type`. Both answers reach the same handler, which draws the places and then
 * the own row again. `type`, and `actId` for an activity, must be set before start, because the
 * request is built there.
 */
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
import { openHelpWindow } from '#state/utils';
import { XScrollView } from '../../lists/x-scroll-view';
import { ViewObject } from '../../views/view-object';
import { CommonHead } from '../players/common-head';
import { showGrade } from './common-rank-item';
import { PlayerRankItem } from './player-rank-item';
import { labelOf, ranked, rankText, valueTextOf } from './rank-values';
import { showPlaces } from './top-places';

/** Positions count from 0. */
const LAST = 99;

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
    this.#showOwn({});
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

  #received = (result: Result<ReplyOf<'area.areaHandler.getToplist'>>): void => {
    // The reply comes some time after the request, so the view may be ending by then; nothing is
    // drawn in that case.
    if (this.node.ending) return;
    if (result.code !== MsgCode.OK) {
      CCError('getToplist:', result);
      this.viewManage.showTips('数据载入失败');
      return;
    }
    // A reply without own data counts as unranked: rank 0 becomes 未上榜, and the value stays blank.
    const { selfInfo = {}, selfRank = 0 } = result.data;
    const { list = [] } = result.data;
    showPlaces(this.type, list, this.top_players, new XScrollView(this.scrollView), this.item);
    this.#showOwn(ranked(this.type, selfInfo), selfRank);
  };

  /** Without a rank until it is known; 0 for none. */
  #showOwn(found: RankEntry, rank?: number): void {
    // Fields of the reply win over the local ones; what it leaves out, such as the name, comes
    // from the local data.
    const own = { ...playerData.getPlayerShow(), ...found };
    this.txt_rank.text = rankText(rank);
    this.my_name.text = own.name ?? '';
    // An unknown rank and rank 0 both blank the value, and the empty label in the next line hides
    // the grade for the same reason.
    this.txt_hurt.text = rank ? valueTextOf(own, labelOf(this.type)) : '';
    showGrade(this.my_grade, own, rank ? labelOf(this.type) : '');
    this.my_head.init(own.id, own.head, 0, own.role_type, false);
  }
}
