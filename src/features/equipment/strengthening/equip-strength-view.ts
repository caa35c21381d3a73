/*
 * Runs the strengthening screen, whose three pages share one chosen part and one chosen worn
 * piece. A tap on a cell or a tab changes equip_pos, cur_equip or pageIndex, and #showPage turns
 * these into visible nodes and a filled page. Changes in the player's state arrive as events;
 * those that concern the whole page go through #renew, which schedules #showNews. The gem page
 * keeps a chosen part of its own, which is carried back when the player leaves it.
 */
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import type { EquipRecord } from '#messages/records/equipment';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { openHelpWindow, setSprite, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import type { ViewObject } from '#ui/views/view-object';
import { LabelColor } from '#ui/widgets/quality-texts';
import { partOf } from '../equip-data';
import { EquipItem } from '../equip-item';
import { EquipStoneInlayPanel } from '../gems/equip-stone-inlay-panel';
import { StrengthGuide } from '../slots';
import { bonusActivity } from './bonus-activity';
import { showPieceName } from './piece-name';
import { RetrainPage } from './retrain-page';
import { StrengthPage } from './strength-page';
import { WornParts } from './worn-parts';

const Page = { strength: 1, gems: 2, retrain: 3 } as const;
type Page = (typeof Page)[keyof typeof Page];

const helpOf: Record<Page, number> = {
  [Page.strength]: HELP_VIEW_ID.equipStrength,
  [Page.gems]: HELP_VIEW_ID.equipStrength9,
  [Page.retrain]: HELP_VIEW_ID.equipStrength10,
};

interface EventTips extends ViewObject {
  view: unknown;
  init(actId: number): void;
}

/** What a part of the body is by itself: its level, its rare entries and its gems. */
export class EquipStrengthView extends FullScreenView {
  title = ref(Label);
  strengthTab = ref(Toggle);
  gemTab = ref(Toggle);
  /** The first and the third page. */
  forge = ref(Node);
  parts = ref(WornParts);
  /** The piece that lies on the anvil. */
  cell = ref(EquipItem);
  pieceName = ref(LabelColor);
  strength = ref(StrengthPage);
  retrain = ref(RetrainPage);
  gems = ref(EquipStoneInlayPanel);
  activityButton = ref(Node);
  activityIcon = ref(Sprite);
  activityName = ref(Label);
  guide = optional(StrengthGuide);
  /**
   * The part is set even before a piece is chosen; cur_equip stays null until the first choice, so
   * its readers check for that.
   */
  equip_pos = 0;
  cur_equip: EquipRecord | null = null;
  pageIndex: Page = Page.strength;

  override onLoad(): void {
    // One gate goes to both pages. With a gate for each, strengthening and retraining could run at
    // the same time.
    const attempt = oneAtATime((run: () => Promise<void>) => run());
    this.strength.attempt = attempt;
    this.retrain.attempt = attempt;
    const on = overallEventTarget.onFor(this);
    on('EquipUpgradeLvChange', this.#renew);
    // Coins and experience keep coming, and change nothing here.
    on('BagItemChange', ({ id }) => id > ItemIdStatic.ItemIdBox && this.#renew());
    // A result has been read.
    on('ViewObjectClose', this.#renew);
    on('ProtectItemCompound', () => this.strength.updateProtectItem());
    on('EquipStoneRedChange', this.#updateReds);
    watchDots(this, this.#updateReds);
  }

  override getViewName(): string {
    return 'EquipStrengthView';
  }

  /** Begins with the gems where there is something to do with them. */
  initView(part: number): void {
    const { equipUpgrades } = playerData;
    const level = equipUpgrades.getUpgradeLvByType(part) ?? 0;
    // The first entry of hole is the level from which gems count: if it were 20, level 20 would
    // pass and 19 would not. Without an entry, infinity makes the test fail at each level.
    const hasSockets = level >= (sysData.sysEquip.equipboxdata.hole[0] ?? Number.POSITIVE_INFINITY);
    this.equip_pos = part;
    if (hasSockets && equipUpgrades.hasGemRed(part)) {
      // This path does not call initEquip, so no piece is chosen here; #turnTo makes up for it
      // when the player leaves the gems.
      this.scheduleOnce(() => {
        this.gemTab.checked = true;
        this.#turnTo(Page.gems);
      });
    } else this.initEquip(part);
    this.updateActivity();
    this.#updateReds();
  }

  initEquip(part: number): void {
    this.parts.show(equip => this.onClickEquipItem(equip));
    const worn = playerData.equip.getBuyType(part);
    // With nothing worn on the part, the earlier piece and page stay as they are.
    if (worn) this.onClickEquipItem(worn);
  }

  /**
   * Part and piece are set before #showPage, which reads both.
   */
  onClickEquipItem(equip: EquipRecord): void {
    this.equip_pos = partOf(equip);
    this.cur_equip = equip;
    this.parts.choose(this.equip_pos);
    showPieceName(this.pieceName, equip);
    this.#showPage();
  }

  /**
   * The tab hands over its page as text: '3' becomes 3, the retrain page.
   */
  onClickTab(_event: unknown, page: string): void {
    this.#turnTo(Number(page) as Page);
  }

  #turnTo(page: Page): void {
    // Has to be read before pageIndex is overwritten. Coming from the gems, the part may have
    // changed there, so initEquip takes gems.part, or equip_pos while that is 0.
    const wasGems = this.pageIndex === Page.gems;
    this.pageIndex = page;
    if (page === Page.gems) {
      this.#showPage();
      this.gems.initView(this.equip_pos);
    } else if (wasGems || !this.cur_equip) this.initEquip(this.gems.part || this.equip_pos);
    else this.#showPage();
  }

  #showPage(): void {
    const { pageIndex: page, equip_pos: part } = this;
    this.forge.active = page !== Page.gems;
    this.gems.node.active = page === Page.gems;
    this.strength.node.active = page === Page.strength;
    this.retrain.node.active = page === Page.retrain;
    if (this.cur_equip) this.cell.init(this.cur_equip, null, true);
    if (page === Page.strength) {
      this.title.text = '装备强化';
      this.strength.equip = this.cur_equip;
      this.strength.updateStrength();
    } else if (page === Page.retrain) {
      this.title.text = '装备洗练';
      this.retrain.part = part;
      this.retrain.showWaiting();
    } else this.title.text = '宝石镶嵌';
  }

  /** Several changes come with one reply: the page shows them together. */
  #renew = (): void => {
    // Nothing is scheduled for a node that is ending. #showNews is a field, so the same bound
    // function is passed each time.
    if (!this.node.ending) this.scheduleOnce(this.#showNews);
  };

  #showNews = (): void => {
    if (this.pageIndex === Page.gems) {
      // Redrawn for the gem page's own part, which can differ from equip_pos.
      this.gems.initView(this.gems.part);
      return;
    }
    // #showPage draws only the anvil and the page, so the cell in the row of parts needs its own
    // update.
    this.updateEquipAdvQuality();
    if (this.cur_equip) this.#showPage();
    // Tested at each renewal, not just when the level is reached, so the guide may be told more
    // than once.
    const level = playerData.equipUpgrades.getUpgradeLvByType(this.equip_pos) ?? 0;
    if (level >= (sysData.sysEquip.equipboxdata.hole[0] ?? Number.POSITIVE_INFINITY))
      this.guide?.nextStoneGuide();
  };

  /** The cell of the chosen part shows its new level. */
  updateEquipAdvQuality(): void {
    const cell = this.parts.cells.find(({ part }) => part === this.equip_pos);
    if (this.cur_equip) cell?.setStrengthData(this.cur_equip, null, true);
  }

  /**
   * Looks at all worn parts, while initView asks only about the one it opens with: a single part
   * with a gem dot marks the tab.
   */
  #updateReds = (): void => {
    const { equip, equipUpgrades } = playerData;
    const worn = equip.getEquipSlot1().map(partOf);
    showRedPoint(
      this.gemTab.node,
      worn.some(part => equipUpgrades.hasGemRed(part)),
    );
  };

  updateActivity(): void {
    const row = bonusActivity();
    this.activityButton.active = row !== undefined;
    // Without a running activity the button is hidden, and name and icon keep their old content.
    if (!row) return;
    this.activityName.text = row.name;
    void setSprite(this.activityIcon, DRD.icon.activityIcon + row.icon);
  }

  onClickActivity(): void {
    // Asked again at the tap, since the activity may have ended after the button was drawn.
    const row = bonusActivity();
    if (!row) return;
    this.viewManage.open(DRD.viewObject.activityActiveEquipTipsView, (view: EventTips) => {
      view.init(row.id);
      view.view = this;
    });
  }

  onclickHelp(): void {
    openHelpWindow(helpOf[this.pageIndex]);
  }
}
