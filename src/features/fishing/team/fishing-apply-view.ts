/*
 * Lists those who have applied to the player's fishing team, each with buttons to agree or reject.
 * The view draws its rows from teamData and again at each CommonTeamRefreshApply, which audit
 * emits after a successful answer. A row therefore never removes itself: the applicant drops out
 * with that redraw, and stays if the answer failed.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { PlayerShow } from '#messages/records/player-show';
import { plainText } from '#state/chat-cards';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { CommonHead } from '#ui/common/players/common-head';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { audit } from './audit';

/** Somebody who wants to fish along. */
export class FishingApplyItem extends Component {
  comHead = ref(CommonHead);
  txtName = ref(Label);
  txtLv = ref(Label);
  data: PlayerShow = {};

  setData(applicant: PlayerShow): void {
    this.data = applicant;
    const { id, head, role_type, name = '', level = 1 } = applicant;
    this.comHead.init(id, head, 0, role_type);
    this.txtName.text = plainText(name);
    this.txtLv.text = `等级：${level}`;
  }

  btnAgreeClick(): Promise<void> {
    return this.#answer(true);
  }

  btnRejectClick(): Promise<void> {
    return this.#answer(false);
  }

  /**
   * Both buttons share this one wrapped function, so agreeing and rejecting count as the same
   * action for oneAtATime. The id is read at the call and so belongs to the row's latest data.
   */
  readonly #answer = oneAtATime((isWelcome: boolean) => audit(this.data.id ?? 0, isWelcome));
}

export class FishingApplyView extends ViewObject {
  svApply = ref(ScrollView);
  pfApply = ref(Prefab);
  nodeEmpty = ref(Node);
  #list!: XScrollView;

  override onLoad(): void {
    this.#list = new XScrollView(this.svApply);
  }

  override start(): void {
    overallEventTarget.on('CommonTeamRefreshApply', this.getApplyList, this);
    // The event tells of later changes only, so the first drawing is asked for here.
    this.getApplyList();
  }

  override onDestroy(): void {
    this.#list.destroy();
  }

  getApplyList(): void {
    const applies = playerData.teamData.getApply(CommonTeamType.CrossFishPlay);
    this.nodeEmpty.active = applies.length === 0;
    this.#list.showRows(applies, this.pfApply, FishingApplyItem, (row, applicant) => row.setData(applicant));
  }
}
