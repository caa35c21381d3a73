/*
 * Page from which the player enters card duels, either for the park or for a timed contest. It
 * draws the player's figure on loading and starts the countdown in init. Each refresh tells the
 * shared duel data and card tables which activity is meant, and then has the panel redraw itself.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { secondsLeftIn } from '#state/activities';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { loadUIRole, openHelpWindow } from '#state/utils';
import { AggSubActivityView } from '#ui/activities/agg-sub-activity-view';
import { countDown } from '#ui/kit/count-down';
import { viewManage } from '#ui/views/view-manage';
import { CardDiffcultyView } from './card-diffculty-view';

/** The way to the card table: of the park, and of the contest that comes from time to time. */
export class CardSelect extends AggSubActivityView {
  panel = ref(CardDiffcultyView);
  timeTxt = ref(Label);
  /** The player, at the table. */
  hero = ref(Node);

  override onLoad(): void {
    super.onLoad();
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    void loadUIRole(playerData.getNewModel(roleType, equipSkinSet), this.hero);
  }

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    countDown(this.timeTxt, () => secondsLeftIn(actId));
  }

  override refresh(): void {
    const { minigameCardData: duel } = playerData;
    // The activity and the daily flag are shared state and must be set before updateGame, or the
    // panel could draw with those of the page shown before.
    duel.actId = this._actId;
    sysData.sysCard.isDailyGame = duel.parkId === this._actId;
    this.panel.updateGame();
  }

  onClickRank(): void {
    const { minigameCardData: duel } = playerData;
    viewManage.open(DRD.viewObject.minigameRank, view => {
      // Looked up when the ranking opens; a player without a record enters with a score of 0.
      const bands = sysData.sysCard.getRankConfByGroup(duel.group);
      view.initData(this._actId, 0, bands, '积分', true, duel.record?.score ?? 0);
    });
  }

  onClickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.minigaem_card);
  }
}
