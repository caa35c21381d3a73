/*
 * Switches between the pages of a window and keeps the red points on their tabs. `viewNode` and
 * `btnNode` share one index, that of `Page`, so both lists must have the same order in the scene.
 * The first page opened is always that of help.
 */
import { Node } from '#engine/node';
import { refs } from '#engine/refs';
import { watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { closeWithGuild } from '../close-with-guild';
import { hasHelperDot } from './helper-dot';

/** Pages and their tabs. */
const Page = { help: 0, log: 1, teams: 2 } as const;

/** What members do for each other. */
export class GuildHallHelp extends ViewObject {
  viewNode = refs(Node);
  btnNode = refs(Node);

  override onLoad(): void {
    closeWithGuild(this);
    watchDots(this, () => void this.upateRedPoint(), [RedPointType.guild]);
  }

  override start(): void {
    this.isOpen();
    this.showPagebyIndex(Page.help);
    void this.upateRedPoint();
  }

  /** Teams are helped by who knows their copies. */
  isOpen(): void {
    const { sysFuncOpen } = sysData;
    // An empty teams page hides its tab even if both functions are open.
    const isOpen =
      this.viewNode[Page.teams]!.children.length > 0 &&
      sysFuncOpen.IsOpenFunction(Functions.GUILD) &&
      sysFuncOpen.IsOpenFunction(Functions.TEAM_COPY);
    this.btnNode[Page.teams]!.active = isOpen;
  }

  showPagebyIndex(index: number): void {
    for (const [i, page] of this.viewNode.entries()) page.active = i === index;
    for (const [i, tab] of this.btnNode.entries()) {
      // Each tab needs a child "yes" for the chosen look and a child "no" for the other.
      tab.child('yes')!.active = i === index;
      tab.child('no')!.active = i !== index;
    }
  }

  onclickButton(_event: unknown, index: string): void {
    // The index arrives as text, and the strict comparison in `showPagebyIndex` would match no
    // page with "1" instead of 1.
    this.showPagebyIndex(Number(index));
  }

  async upateRedPoint(): Promise<void> {
    const { help } = await playerData.guild.isRedTille();
    // The window may have closed during the wait, and its tabs with it.
    if (!this.valid) return;
    showRedPoint(this.btnNode[Page.help]!, help);
    showRedPoint(this.btnNode[Page.teams]!, hasHelperDot());
  }
}
