/*
 * Shows the rows of a help table as pages, one at a time, with arrows and a row of dots to move
 * between them. `_page`, counted from 0, is the state that all of this shares: a turn stores it
 * first, then redraws arrows and dots and fills the page item from the same row. Opening the view
 * also notes on the device for which season the help was shown.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setLocalStorage, setSprite } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { MapHelpRow } from '../rows';
import { HELP_SEEN } from './help-seen';

/** A page with its pictures. */
export class GvgGraphicHelpItem extends Component {
  desc = ref(RichText);
  textBox = ref(Node);
  imageContent = ref(Node);
  picture = ref(Prefab);

  init({ desc, image }: MapHelpRow): void {
    // A row with an empty text shows its pictures alone, without the box.
    this.textBox.active = desc !== '';
    this.desc.text = desc;
    showRows(this.imageContent, this.picture, image, Sprite, (sprite, name) => {
      void setSprite(sprite, DRD.icon.gvgHelp + name);
    });
  }
}

/** Leads to a page; the dot of the present one is full. */
export class GvgHelpDot extends Component {
  yes = ref(Node);
  tapped = () => {};

  onClickDot(): void {
    this.tapped();
  }
}

/** How the war on the map goes, page by page. */
export class GvgHelpView extends HalfFullScreenView {
  pageTitle = ref(Label);
  pageItem = ref(GvgGraphicHelpItem);
  prevBtn = ref(Node);
  nextBtn = ref(Node);
  /** A dot for each page. */
  circularContent = ref(Node);
  dot = ref(Prefab);
  helpDesc = ref(RichText);
  _page = 0;

  get #pages(): readonly MapHelpRow[] {
    return sysData.sysCrossGVG.crossGVGGuideConfig;
  }

  init(): void {
    this.helpDesc.text = `<b>${sysData.sysHelpTips.getHelpData(HELP_VIEW_ID.gvg)?.text ?? ''}</b>`;
    this.updatePageBtn();
    this.gotoPage();
    // Stores '0' while no season is known.
    setLocalStorage(HELP_SEEN, String(playerData.guild.gvgInfo?.endDt ?? 0));
  }

  updatePageBtn(): void {
    this.prevBtn.active = this._page !== 0;
    this.nextBtn.active = this._page !== this.#pages.length - 1;
    showRows(this.circularContent, this.dot, this.#pages, GvgHelpDot, (dot, _, i) => {
      dot.yes.active = i === this._page;
      // Dots hand over the page counted from 1, as text: the one at index 2 passes '3', which
      // `onclickGotoPage` turns back into 2.
      dot.tapped = () => this.onclickGotoPage(null, String(i + 1));
    });
  }

  gotoPage(): void {
    // Needs at least one row in the table; with none there is no page to read the title from.
    const page = this.#pages[this._page]!;
    this.pageItem.init(page);
    this.pageTitle.text = page.title;
  }

  /**
   * Does not check the range. The arrows stay inside it because `updatePageBtn` hides them at both
   * ends: of 5 pages, the previous one at 0 and the next one at 4.
   */
  #turnTo(page: number): void {
    if (page === this._page) return;
    this._page = page;
    this.updatePageBtn();
    this.gotoPage();
  }

  onclickGotoPage(_event: unknown, number: string): void {
    this.#turnTo(Number(number) - 1);
  }

  onclickPrevPage(): void {
    this.#turnTo(this._page - 1);
  }

  onclickNextPage(): void {
    this.#turnTo(this._page + 1);
  }
}
