import { refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { getSecond, openHelpWindow } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { noteSeen } from '../news';
import { RaceType } from '../rows';
import { OccPVPCrossStageTag, OccupationPVPStageTag } from '../stages';
import { ContentPanel } from './content-panel';

const { SignUp, QualifyWait, QualifyFight, FinalRaceWait, FinalRaceFight } = OccupationPVPStageTag;

/** The pages of both screens, in their order. */
const LocalPage = { qualify: 0, finals: 1, schedule: 2, champions: 3 } as const;
const CrossPage = { guess: 0, groups: 1, finals: 2, schedule: 3, champion: 4 } as const;

const localPages: Partial<Record<OccupationPVPStageTag, number>> = {
  [SignUp]: LocalPage.qualify,
  [QualifyWait]: LocalPage.qualify,
  [QualifyFight]: LocalPage.qualify,
  [FinalRaceWait]: LocalPage.finals,
  [FinalRaceFight]: LocalPage.finals,
};

const crossPages: Partial<Record<OccPVPCrossStageTag, number>> = {
  [OccPVPCrossStageTag.Guess]: CrossPage.guess,
  [OccPVPCrossStageTag.QualifyFight]: CrossPage.groups,
  [OccPVPCrossStageTag.FinalWait]: CrossPage.finals,
  [OccPVPCrossStageTag.FinalFight]: CrossPage.finals,
};

/** A tournament, at the page where something goes on. That of the own server and that of all have a screen each. */
export class OccupationPVPView extends FullScreenView {
  panels = refs(ContentPanel);
  tabs = refs(Toggle);
  raceType: RaceType = RaceType.local;
  #shown = -1;
  /** The player has chosen a page, and stays there. */
  #hasChosen = false;

  override getViewName(): string {
    return 'OccupationPVPView';
  }

  /** Each contest has a screen of its own, which can be opened also while the other one is on. */
  get hasItsTurn(): boolean {
    return playerData.occupationPVPData.isCrossNow() === (this.raceType === RaceType.cross);
  }

  override start(): void {
    if (this.hasItsTurn) playerData.occupationPVPData.redPoint4Check = false;
    tellRed(RedPointType.occupationPVP);
    void this.#open();
  }

  override close(): void {
    if (this.hasItsTurn) noteSeen();
    super.close();
  }

  /** At once, by what the home screen has heard. What comes anew may lead to another page. */
  async #open(): Promise<void> {
    this.showPanel(this.#page);
    const { occupationPVPData: data } = playerData;
    await Promise.all([
      data.getPVPInfo(),
      data.getPVPPreInfo(),
      data.getPVPFinalsInfo(),
      data.getCrossOccPvPInfo(),
    ]);
    // What has been fetched anew may have moved the notices.
    overallEventTarget.emit('OccPvPResetTimer');
    if (this.valid && !this.#hasChosen && this.#page !== this.#shown) this.showPanel(this.#page);
  }

  get #page(): number {
    const { occupationPVPData: data } = playerData;
    const now = getSecond();
    if (this.raceType === RaceType.local)
      return localPages[data.getStageByTime(now).stage] ?? LocalPage.champions;
    return crossPages[data.getCrossStageByTime(now).stage] ?? CrossPage.champion;
  }

  /** After a lost answer. */
  override refresh(): void {
    void this.panels.find(({ node }) => node.active)?.onShowContent();
  }

  showPanel(page: number): void {
    this.#shown = page;
    this.tabs[page]!.checked = true;
    void this.panels[page]?.onShowContent();
  }

  onToggleCheck(_event: unknown, page: string): void {
    this.#hasChosen = true;
    this.showPanel(Number(page));
  }

  onclickRewards(): void {
    viewManage.open('view/tournament/rewards', view => view.setData(this.raceType));
  }

  onclickHelp(): void {
    const { occupation_pvp, occupation_pvp_cross } = HELP_VIEW_ID;
    openHelpWindow(this.raceType === RaceType.local ? occupation_pvp : occupation_pvp_cross);
  }
}
