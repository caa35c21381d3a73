/*
 * Frames the three pages for technologies, tactics and records and keeps the guild's supplies on
 * show. `init` stores the map view, page and city before it fills the page, because the pages
 * reach the map's data through `gvgMainView`. Switching tabs fills the chosen page anew, and guild
 * news renews the page that is open.
 */
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { overallEventTarget } from '#state/overall-event-target';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { followPost } from '../cities/officer';
import { GvgTechViewType } from '../kinds';
import type { GvgMainView } from '../screen/gvg-main-view';
import { GvgTechTacRecordView } from './gvg-tech-tac-record-view';
import { GvgTechTacticsView } from './gvg-tech-tactics-view';
import { GvgTechUpgradeView } from './gvg-tech-upgrade-view';

const { TECH_UPGRAGE, TACTICS } = GvgTechViewType;

/** What the guild has learnt for the map, and the tactics that it can use there. */
export class GvgTechView extends HalfFullScreenView {
  techUpgrageView = ref(GvgTechUpgradeView);
  tacticsView = ref(GvgTechTacticsView);
  recordView = ref(GvgTechTacRecordView);
  guildSource = ref(Label);
  /** In the order of `GvgTechViewType`. */
  tabs = refs(Toggle);
  #view!: GvgMainView;
  #tab: number = TECH_UPGRAGE;
  #cityId = 0;

  override start(): void {
    overallEventTarget.on('onChangeGuildPos', this.onChangeGuildPos, this);
    // The redraw is scheduled instead of done at once, so that it does not depend on whether
    // `gvgData` takes in the same news before or after this listener.
    overallEventTarget.on('onGVGGuildUpdate', () => this.scheduleOnce(this.#follow), this);
  }

  get gvgMainView(): GvgMainView {
    return this.#view;
  }

  init(view: GvgMainView, tab: number = TECH_UPGRAGE, cityId = 0): void {
    this.#view = view;
    this.#cityId = cityId;
    this.#tab = tab;
    this.flushGvgTechView(tab);
  }

  /** Levels and supplies are the guild's: also others change them. */
  #follow = (): void => {
    // Without an id the focus stays where the player put it. The records page is not renewed by
    // guild news.
    if (this.#tab === TECH_UPGRAGE) this.techUpgrageView.init(this, undefined, false);
    if (this.#tab === TACTICS) this.tacticsView.flashGvgTechTacticsView();
  };

  updateGuildSource(): void {
    this.guildSource.text = String(this.#view.gvgData.guild.source ?? 0);
  }

  flushGvgTechView(tab: number): void {
    // The page numbers start at `TECH_UPGRAGE`, so subtracting it gives the index from 0.
    this.tabs[tab - TECH_UPGRAGE]!.checked = true;
    if (tab === TECH_UPGRAGE) this.techUpgrageView.init(this);
    else if (tab === TACTICS) this.tacticsView.init(this.#cityId, this);
    else void this.recordView.init(this);
    // Needed for the records page, which does not write the supplies itself as the other two do.
    this.updateGuildSource();
  }

  onClickToggle(_event: unknown, number: string): void {
    const tab = Number(number);
    // `#tab` is set before the toggle is checked, so an event raised by that check would end here
    // and not fill the page twice.
    if (tab === this.#tab) return;
    this.#tab = tab;
    this.flushGvgTechView(tab);
  }

  onChangeGuildPos = ({ pos }: { pos: number }): void => followPost(pos);
}
