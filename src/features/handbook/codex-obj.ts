/*
 * Runs the screen that holds the skill and pet handbooks as tabs. Changed dots, a raised entry, a
 * chosen page and a refresh all lead to the same method, which reads anew which handbooks are open
 * and which have something waiting. Tabs, functions and red points are matched by index alone, so
 * their orders must agree.
 */
import { refs } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { openHelpWindow, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { CodexPetView } from './pets/codex-pet-view';
import { CodexSkillView } from './skills/codex-skill-view';

/** Of the pages, in their order. */
const functions = [Functions.SKILL_HANDBOOK, Functions.PET_HANDBOOK];

/** The handbooks, a page for each. */
export class CodexObj extends FullScreenView {
  btnNode = refs(Toggle);
  page = 0;

  override onLoad(): void {
    watchDots(this, () => this.#showTabs());
    overallEventTarget.on('upCodex', this.#showTabs, this);
  }

  showPagebyIndex(page: number): void {
    this.page = page;
    this.btnNode[page]!.checked = true;
    this.#showTabs();
  }

  /**
   * An arrow function in a field, so it keeps its object when it is handed over as a listener.
   */
  #showTabs = (): void => {
    const { skill, pet } = playerData.codex.isRedTitle();
    for (const [i, tab] of this.btnNode.entries()) {
      tab.node.active = sysData.sysFuncOpen.IsOpenFunction(functions[i]!);
      showRedPoint(tab.node, [skill, pet][i] ?? false);
    }
  };

  override refresh(): void {
    // Either page may be absent from the node tree, and is then passed over.
    this.node.getComponentInChildren(CodexSkillView)?.init();
    this.node.getComponentInChildren(CodexPetView)?.init();
    this.#showTabs();
  }

  onclickButton(_event: unknown, page: string): void {
    // The button hands over its page as text, while the tabs are indexed by number.
    this.showPagebyIndex(Number(page));
  }

  onClickTips(): void {
    openHelpWindow(HELP_VIEW_ID.quest);
  }

  override canBeRefilled(): boolean {
    return true;
  }
}
