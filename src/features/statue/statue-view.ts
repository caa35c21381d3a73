/*
 * Hosts the two statue pages behind toggles and keeps their red points up to date. On start it
 * fetches the statue record before it draws and picks the page, so both work from the server's
 * state when a reply came. Later changes arrive through `statueRedChange`.
 */
import { refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { openHelpWindow, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';

/** The statue in the home park: one page raises it, the other is for prayers. */
export class StatueView extends FullScreenView {
  btnNode = refs(Toggle);
  _openInd = 0;

  /** Before the view starts: the page that it opens with. */
  initOpenInd(index: number): void {
    this._openInd = index;
  }

  override onLoad(): void {
    overallEventTarget.on('statueRedChange', this.refresh, this);
  }

  override async start(): Promise<void> {
    await playerData.statueData.requestStatueInfo();
    // The view may have been closed while the request was under way, and its nodes must not be
    // touched then.
    if (!this.valid) return;
    this.refresh();
    this.showPage(this._openInd);
  }

  override refresh(): void {
    const { statueData } = playerData;
    // The order of the toggles matters: 0 raises the statue, 1 is for prayers. `showPage` uses the
    // same numbers.
    const [upgrade, prayers] = this.btnNode.map(({ node }) => node);
    const canPray = sysData.sysFuncOpen.IsOpenFunction(Functions.STATUE);
    showRedPoint(upgrade, statueData.getUpgradeRed());
    prayers!.active = canPray;
    if (canPray) showRedPoint(prayers, statueData.getPrayRed());
  }

  onClickToggle(_event: unknown, index: string): void {
    this.showPage(Number(index));
  }

  showPage(index: number): void {
    this.btnNode[index]!.checked = true;
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.statue);
  }

  override close(): void {
    // Prayers and offerings may have changed what waits here, so the dots of the home park are
    // told on leaving.
    tellRed(RedPointType.home);
    super.close();
  }
}
