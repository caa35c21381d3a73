/*
 * Shows a relic's present and next star with the effects ahead, and raises it by one star for
 * items of the relic's own kind. `updateStarView` must run first, since scrolling and raising read
 * the relic and plan it stores. A raise checks the client's data, asks the server, updates the
 * local data and only then emits the events that make listeners redraw. The upgrade view listens
 * for one of them and calls `updateStarView` again.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showPropSourceView, showRedPoint } from '#state/utils';
import { Price } from '#ui/kit/price';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ReliqueItem } from '../cells/relique-item';
import { ReliqueStarItem } from '../cells/relique-star-item';
import type { RelicRow } from '../rows';
import { starText } from '../talent-text';
import { ReliqueUpStarItem } from './relique-up-star';

const sys = () => sysData.sysRelique;

/** Raises the stars of a relic, and shows what lies ahead. */
export class StarPage extends Component {
  reliqueItem = ref(ReliqueItem);
  fwenName = ref(Label);
  curStarItem = ref(ReliqueStarItem);
  nextStarItem = ref(ReliqueStarItem);
  nextEffect = ref(RichText);
  btnUpStar = ref(Price);
  txtMax = ref(Label);
  up_content = ref(RowList);
  up_scrView = ref(ScrollView);
  relic!: RelicRow;
  planId = 0;
  /**
   * Presses go through this wrapper, so that two quick ones do not raise the star side by side
   * from the same starting value.
   */
  #send = oneAtATime(() => this.onUpgradeStar());

  updateStarView(relic: RelicRow, planId: number): void {
    this.relic = relic;
    this.planId = planId;
    const { reliqueData } = playerData;
    const { id, type } = relic;
    const isActive = reliqueData.isReliqueActive(id);
    // A relic that is not owned has star 0, and is shown as it would be at star 1.
    const star = Math.max(1, reliqueData.getReliqueStarLv(id));
    const row = sys().getReliqueStarCfg(id, star);
    if (!row) return;
    const most = sys().getMaxReliqueStarById(id);
    // At the last star both cells show the same one, for example 5 and 5 when 5 is the most.
    const next = Math.min(star + 1, most);
    this.reliqueItem.canTouch = false;
    this.reliqueItem.setData(type - 1, id, planId, isActive, reliqueData.getReliqueLV(type), 0);
    this.curStarItem.setData(star);
    this.nextStarItem.setData(next);
    this.nextEffect.text = starText(id, next);
    this.fwenName.text = relic.name;
    this.fwenName.color = sysData.sysEquip.fingColorId(relic.quality)?.colour ?? '#543222';
    const canRise = isActive && star < most;
    this.btnUpStar.node.active = canRise;
    this.btnUpStar.show(relic.unlock, row.consume);
    // One label serves both cases without a button: the relic is at its last star, or it is not
    // owned.
    this.txtMax.node.active = !canRise;
    this.txtMax.text = isActive ? '已满星' : '未获得';
    showRedPoint(this.btnUpStar.node, reliqueData.getCanUpStarFuwenRed(id));
    const talents = sys().getReliqueTalentList(id);
    this.up_content.showRows(talents, ReliqueUpStarItem, (item, talent) => item.initData(id, talent.star_lv));
  }

  /** To the last talent that the stars have reached. */
  scrollToReached(): void {
    const { id } = this.relic;
    const star = Math.max(1, playerData.reliqueData.getReliqueStarLv(id));
    const talents = sys().getReliqueTalentList(id);
    // Talents at stars 1, 3 and 5 with a relic at star 3 give 2 - 1 = 1, the index of the second
    // talent. The scroll position is then 1 - 1 / 3, about 0.67; the first talent gives 1.
    const reached = talents.filter(({ star_lv }) => star_lv <= star).length - 1;
    this.up_scrView.scrollToPercentVertical(1 - reached / talents.length, 0.1);
  }

  onClickUpStar(): Promise<void> {
    return this.#send();
  }

  async onUpgradeStar(): Promise<void> {
    const { reliqueData, bag, attr } = playerData;
    const { planId } = this;
    // Copied before the request, because the player may choose another relic while the answer is
    // on its way.
    const { type, id, unlock } = this.relic;
    const star = reliqueData.getReliqueStarLv(id);
    if (star >= sys().getMaxReliqueStarById(id)) {
      viewManage.showTips('该符文已满星');
      return;
    }
    if (star < 1) {
      viewManage.showTips('该符文未激活');
      return;
    }
    // The row of the present star holds the price of leaving it. The two checks above leave only
    // stars from 1 to below the last, which is why the row is taken to exist.
    if (bag.getAmount(unlock) < sys().getReliqueStarCfg(id, star)!.consume) {
      showPropSourceView(unlock);
      return;
    }
    const reply = await gameApi.reliqueApi.raiseStar(id);
    // Without an answer nothing local changes, neither star nor bag nor score.
    if (!reply) return;
    // Has to precede the events below, whose listeners read the star from here.
    reliqueData.updateReliqueStarLV(id, star + 1);
    void bag.resultData(reply.consumeItems);
    // Only the new star's own value is added, so it counts as the gain of this one step and not as
    // a total.
    attr.addOrreduce(sys().getReliqueStarCfg(id, star + 1)?.ComatRef ?? 0);
    void audioManage.playOneShot('sound/sound_12');
    // A talent that has grown counts in the fight that is on.
    for (const event of ['ReliqueAllGroupInfo', 'ChangeBuffEffect', 'AttrChange'] as const)
      overallEventTarget.emit(event);
    viewManage.shortLoad(DRD.viewObject.reliqueUpstarView, view => {
      void view.show();
      view.setData(type, planId, id, star + 1);
    });
  }
}
