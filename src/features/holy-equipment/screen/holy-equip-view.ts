/*
 * Runs the main holy-equipment screen: six seats, three tabs and the totals. Choosing a seat
 * stores the position, picks a tab and opens its page there; the page then draws itself from the
 * shared player data. Events about equipment or the bag schedule a redraw of the totals and of the
 * page in front. The material chosen for strengthening or refining lives in the player data, not
 * here, so this view has to clear it when position or purpose changes.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { changeNumToK, loadUIRole, openHelpWindow, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { HolyEquipPutOnItem } from '../cells/holy-equip-put-on-item';
import { POSITIONS } from '../sys-holy-equip';
import { showTips, TipType } from '../tips/open-tips';
import { HolyPage } from './holy-page';

/**
 * Counted from 1, so `pages` and `toggles` are indexed with the tab minus 1 and must stand in this
 * order.
 */
const Tab = { wear: 1, strength: 2, refine: 3 } as const;

/** The six positions around the hero, and below them what can be done at the chosen one. */
export class HolyEquipView extends FullScreenView {
  holyItems = refs(HolyEquipPutOnItem);
  pages = refs(HolyPage);
  toggles = refs(Toggle);
  hero = ref(Node);
  totalLv = ref(Label);
  fight = ref(Label);
  masterLv = ref(Label);
  scoreLv = ref(Label);
  btnBoss = ref(Node);
  /** Position, 1 to 6. */
  selectType = 0;
  selectTab: number = Tab.wear;

  override onLoad(): void {
    const events = [
      'HolyEquipChange',
      'HolyEquipStrength',
      'HolyEquipRefine',
      'HolyEquipOneKeyStrength',
      'HolyEquipBagUpdate',
      // Stones can also be bought while the view is open.
      'BagItemChange',
    ] as const;
    for (const event of events) overallEventTarget.on(event, this.#changed, this);
    for (const seat of this.holyItems) seat.selectCallBack = this.clickSelectHolyItem;
  }

  override start(): void {
    const { roleType, equipSkinSet } = playerData.role._roleData;
    void loadUIRole(playerData.getNewModel(roleType ?? 0, equipSkinSet), this.hero);
    this.btnBoss.active = sysData.sysFuncOpen.hasScreen(Functions.WILD_BOSSES);
    const { holyEquipData } = playerData;
    // Not awaited: the screen is first drawn from what is already known, and a later bag event
    // redraws it.
    void holyEquipData.fetchBag();
    this.updateInfo();
    // Starts at the first position where something can be put on, otherwise at position 1. As
    // `selectType` is still 0, this call cannot be taken for a second tap.
    this.clickSelectHolyItem(POSITIONS.find(pos => holyEquipData.getHolyEquipRedPoint(pos)) ?? 1);
  }

  /** Once for all that an answer changes. */
  #changed = (): void => this.scheduleOnce(this.#refresh);

  /**
   * Redraws only the page in front; the others catch up when they are opened, because `open`
   * refreshes them.
   */
  #refresh = (): void => {
    this.updateInfo();
    this.pages[this.selectTab - 1]?.refresh();
  };

  updateInfo(): void {
    const { holyEquipData } = playerData;
    for (const [i, seat] of this.holyItems.entries()) seat.setData(i + 1);
    this.totalLv.text = `总等级：${holyEquipData.getHolyTotalStrLv()}`;
    this.fight.text = `总评分：${changeNumToK(holyEquipData.getHolyEquipTotalScore(), 0)}`;
    this.masterLv.text = `${holyEquipData.getCurStrMasterLv()}级`;
    this.scoreLv.text = `${holyEquipData.getCurScoreMasterLv()}级`;
    this.updateRedPoint();
  }

  updateRedPoint(): void {
    const { holyEquipData } = playerData;
    for (const { node, position } of this.holyItems) {
      const canWear = holyEquipData.getHolyEquipRedPoint(position);
      const canRise = holyEquipData.getHolyStrengthRedPoint(position);
      // Something to put on takes precedence: the last flag is true only if strengthening is the
      // sole reason for the dot, matching the flag used for the strengthening tab below.
      showRedPoint(node, canWear || canRise, 1, undefined, canRise && !canWear);
    }
    this.updateBtnTabRed();
  }

  updateBtnTabRed(): void {
    const { holyEquipData } = playerData;
    // Only the first two toggles get dots. During `start` this first runs with position 0 and then
    // again once a position is chosen.
    const [wear, strength] = this.toggles;
    showRedPoint(wear?.node, holyEquipData.getHolyEquipRedPoint(this.selectType));
    showRedPoint(strength?.node, holyEquipData.getHolyStrengthRedPoint(this.selectType), 1, undefined, true);
  }

  /** What waits at the position decides the tab. A second tap on a worn piece explains it. */
  clickSelectHolyItem = (position: number): void => {
    // An arrow function, since the seats call it without this view as receiver.
    const { holyEquipData } = playerData;
    const worn = holyEquipData.wornAt(position);
    if (position === this.selectType && worn) {
      showTips(worn, TipType.takeOff);
      return;
    }
    // What was chosen for one position may be far too much for another.
    if (position !== this.selectType) holyEquipData.clearChoice();
    this.selectType = position;
    for (const seat of this.holyItems) seat.setSelect(seat.position === position);
    this.updateBtnTabRed();
    // Wearing comes before strengthening, as in the seat's dot. If neither waits, the current tab
    // stays and merely moves to the new position.
    if (holyEquipData.getHolyEquipRedPoint(position)) this.initTab(Tab.wear);
    else if (holyEquipData.getHolyStrengthRedPoint(position)) this.initTab(Tab.strength);
    else this.initTab(this.selectTab);
  };

  onClickTab(_event: unknown, tab: string): void {
    this.initTab(Number(tab));
  }

  /**
   * Refining is the one tab that can be locked. A refused switch changes neither the stored tab
   * nor the chosen material.
   */
  initTab(tab: number): void {
    const isOpen = tab !== Tab.refine || sysData.sysFuncOpen.IsOpenFunction(Functions.REFINING, true);
    // Refining and strengthening keep what is chosen in the same place, but it means something else to each.
    if (isOpen && [this.selectTab, tab].includes(Tab.refine)) playerData.holyEquipData.clearChoice();
    if (isOpen) this.selectTab = tab;
    // When refining is locked, this puts the mark back on the tab that is still shown.
    this.toggles[this.selectTab - 1]!.checked = true;
    if (!isOpen) return;
    this.pages[tab - 1]!.open(this.selectType);
  }

  // Buttons

  onClickAttributes(): void {
    this.viewManage.shortLoad(DRD.viewObject.holyEquipAttrView, view => {
      view.show();
      view.initView();
    });
  }

  /** `kind` is one of `Master`. */
  onClickMaster(_event: unknown, kind: string): void {
    // The kind arrives as text from the button, hence the conversion before it is compared with
    // `Master`.
    this.viewManage.shortLoad(DRD.viewObject.holyStrengthenMaster, view => {
      view.show();
      view.initView(Number(kind));
    });
  }

  onClickBosses(): void {
    sysData.sysFuncOpen.goHome(Functions.WILD_BOSSES);
  }

  onClickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.holy_equip);
  }
}
