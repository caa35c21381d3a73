/*
 * Edits the settings of automatic opening and starts a run with them. `initUi` draws the settings
 * held in `playerData.role`. A click on a selector opens an `AutoSelectItem` list, whose pick
 * comes back through `choose`; it changes the settings in place and draws everything again.
 * Switches go through `onclickToggle` and redraw only themselves. Changes are written out only by
 * the `set` button or, through `AutoRun`, when a run starts. Selector numbers tie settings,
 * labels, arrows and lists together, so their order has to stay the same everywhere.
 */
import { Node } from '#engine/node';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage, showRedPoint } from '#state/utils';
import { ViewEvent, ViewObject } from '#ui/views/view-object';
import { LabelColor } from '#ui/widgets/quality-texts';
import type { EquipView } from '../screen/equip-view';
import { AutoOpenGuide } from '../slots';
import { askForArena } from './ask-for-arena';
import { hasFullTickets } from './judgement';
import type { AutoSettings } from './settings';

/** What a selector is for. */
export const Selector = { quality: 1, first1: 2, second1: 3, first2: 4, second2: 5, count: 6 } as const;
export type Selector = (typeof Selector)[keyof typeof Selector];

/**
 * Stands in an attribute slot for no particular attribute; both slots of a group may hold it at
 * once.
 */
const ANY = -1;

const FOLDED = -90;
const UNFOLDED = 90;

/** The attribute that a selector sets, and the one beside it, which it leaves out. */
const attributeSlots = {
  [Selector.first1]: { group: 'stats1', own: 'id1', other: 'id2' },
  [Selector.second1]: { group: 'stats1', own: 'id2', other: 'id1' },
  [Selector.first2]: { group: 'stats2', own: 'id1', other: 'id2' },
  [Selector.second2]: { group: 'stats2', own: 'id2', other: 'id1' },
} as const;
type AttributeSelector = keyof typeof attributeSlots;

/**
 * True for 2 to 5 only: quality, count and NaN have no key in the table.
 */
const isAttribute = (type: number): type is AttributeSelector => type in attributeSlots;

export interface Choice {
  value: number;
  title: string;
  desc: string;
}

/** Set once the switch of the speed-up has been put on for a player who just got the month card. */
const SEEN_SPEED_UP = '__temp_auto_open_box_first_check';

/** What automatic opening keeps, and its start. */
export class EquipAuto extends ViewObject {
  /** By selector. */
  toggleLabel = refs(Label);
  qualityColor = ref(LabelColor);
  arrows = refs(Node);
  /** Fight score, and, or, groups 1 and 2, arena tickets, speed-up, while away. */
  toggleNode = refs(Toggle);
  countRed = ref(Node);
  guide = optional(AutoOpenGuide);
  /**
   * Has to be set before the count list or a start is asked for, since both go through it.
   */
  equipView!: EquipView;
  /** The looks of the box open at once. */
  goBoxSkin = false;

  override onLoad(): void {
    overallEventTarget.on('unlockBox', this.setRedActive, this);
  }

  /**
   * Callers change this object in place and read it again through here; nothing is handed back to
   * the role.
   */
  get #settings(): AutoSettings {
    return playerData.role.getAutoData();
  }

  /**
   * Also runs after each choice, so everything in it must bear repeating.
   */
  initUi(): void {
    const settings = this.#settings;
    settings.autoType = false;
    // Only ever lowers the number: with 10 set and 5 possible it becomes 5, while 3 stays 3.
    settings.num = Math.min(settings.num, playerData.role.getOpenBoxCount());
    const { sysEquip } = sysData;
    const quality = sysEquip.fingColorId(settings.quality);
    const attribute = (id: number) => (id === ANY ? '任意' : sysEquip.attrName(id));
    const { stats1, stats2 } = settings;
    const texts = [
      `【${quality?.name ?? ''}】或以上`,
      ...[stats1.id1, stats1.id2, stats2.id1, stats2.id2].map(attribute),
      `${settings.num}个`,
    ];
    // Texts stand in selector order, less one: `first2` is 4, so its label has index 3 and shows
    // `stats2.id1`.
    for (const [index, text] of texts.entries()) this.toggleLabel[index]!.text = text;
    this.qualityColor.setColor(playerData.equip.getDropColor(settings.quality));
    // Has to come before `setToggle`, as it may turn on the speed-up that is drawn there.
    this.updateMonth();
    this.setToggle();
    this.setRedActive();
    if (this.goBoxSkin) this.onclickLooks();
    // Cleared so that the redraw after a choice does not open the looks again.
    this.goBoxSkin = false;
  }

  /** Shows the switches as they are set; the ways to keep two groups apart only where there are groups. */
  setToggle(): void {
    const { CP, and_or, stats1Type, stats2Type, scroll, accelerate, offline } = this.#settings;
    // Without groups, "and" and "or" both show as off, though `and_or` keeps its value for later.
    const hasGroups = stats1Type || stats2Type;
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(Functions.OFFLINE_OPENING);
    const states = [
      CP,
      hasGroups && and_or,
      hasGroups && !and_or,
      stats1Type,
      stats2Type,
      scroll,
      accelerate && this.#hasMonthCard,
      offline !== 0 && isOpen,
    ];
    for (const [index, state] of states.entries()) this.toggleNode[index]!.checked = state;
    const { arenaData, activityRechargeData } = playerData;
    this.toggleNode[5]!.node.active = arenaData !== undefined;
    // Players without the card see the switch too once cards are open; clicking it then leads to
    // the card.
    const mayHaveCard = this.#hasMonthCard || sysData.sysFuncOpen.IsOpenFunction(Functions.MONTH_CARD);
    this.toggleNode[6]!.node.active = activityRechargeData !== undefined && mayHaveCard;
  }

  /**
   * Compares with `false` exactly, so a missing row shows no red point.
   */
  setRedActive = (): void => showRedPoint(this.countRed, sysData.sysEquip.autonumred?.bool === false);

  async onclickButton(_event: unknown, action: string): Promise<void> {
    const { role } = playerData;
    const { sysEquip } = sysData;
    if (action === 'set') {
      role.saveAutoData();
      this.close();
    } else if (action === 'start') await this.#start();
    else if (action === 'quality') {
      const rows = sysEquip.getNineQuality(sysEquip.quality_color);
      const choices = rows.map(({ refId, name }) => ({ value: refId, title: `【${name}】`, desc: '或以上' }));
      this.#select(Selector.quality, choices);
    } else if (action === 'count') {
      // The lock comes first, because the red point is read from the same data right after it.
      sysEquip.setAutoRedlock();
      this.equipView.setAutoRed();
      this.setRedActive();
      const counts = sysEquip.getAutoNumList();
      this.#select(
        Selector.count,
        counts.map(value => ({ value, title: `${value}个`, desc: wayTo(value) })),
      );
    }
  }

  /** Some looks of the box let more of them open at a time. */
  onclickLooks(): void {
    this.viewManage.shortLoad(DRD.viewObject.clayPotSkinView, view => {
      view.show();
      view.init();
    });
  }

  /** Attribute selectors. */
  onclickClose(_event: unknown, selector: string): void {
    const type = Number(selector);
    if (!isAttribute(type)) return;
    const { group, other } = attributeSlots[type];
    // One group cannot ask for the same attribute twice: if `id1` is 7, the list for `id2` leaves
    // 7 out. "Any" is put in front after this filter, so it is always on offer.
    const taken = this.#settings[group][other];
    const rows = sysData.sysEquip.attr.filter(({ id, screen }) => screen === 1 && id !== taken);
    const choices = rows.map(({ id, name, EntryText }) => ({ value: id, title: name, desc: EntryText }));
    this.#select(type, [{ value: ANY, title: '任意', desc: '' }, ...choices]);
  }

  onclickToggle(_event: unknown, which: string): void {
    const settings = this.#settings;
    const hasGroups = settings.stats1Type || settings.stats2Type;
    if (which === '0') {
      settings.CP = !settings.CP;
      this.guide?.nextGuide();
    }
    // Both switches flip the one flag, so clicking the one that is on turns on the other.
    if ((which === '1' || which === '2') && hasGroups) settings.and_or = !settings.and_or;
    if (which === '3') settings.stats1Type = !settings.stats1Type;
    if (which === '4') settings.stats2Type = !settings.stats2Type;
    if (which === '5') settings.scroll = !settings.scroll;
    if (which === '6') this.#switchSpeedUp();
    if (which === '8' && sysData.sysFuncOpen.IsOpenFunction(Functions.OFFLINE_OPENING, true)) {
      settings.offline = settings.offline === 0 ? 1 : 0;
    }
    // Redraws even when the click changed nothing, so that the switches keep to the settings.
    this.setToggle();
  }

  /** Whoever has the month card gets the speed-up without asking, once. */
  updateMonth(): void {
    // The mark makes this happen once per device storage; a player who turns the speed-up off
    // later is not overruled by the next redraw.
    if (!this.#hasMonthCard || getLocalStorage(SEEN_SPEED_UP) === '1') return;
    this.#settings.accelerate = true;
    setLocalStorage(SEEN_SPEED_UP, '1');
  }

  /** The player's choice in a selector. */
  choose(type: Selector, value: number): void {
    const settings = this.#settings;
    if (type === Selector.quality) settings.quality = value;
    else if (type === Selector.count) {
      // A count that is still locked only brings up its tip, and the old number stays.
      if (wayTo(value)) this.viewManage.showTips(wayTo(value));
      else settings.num = value;
    } else {
      const { group, own } = attributeSlots[type];
      // For `second1` this writes `stats1.id2`.
      settings[group][own] = value;
    }
    this.initUi();
  }

  get #hasMonthCard(): boolean {
    return playerData.activityRechargeData.hasCard(PRIVILEGE_CARD_ID.MONTH_CARD);
  }

  #switchSpeedUp(): void {
    const settings = this.#settings;
    if (this.#hasMonthCard) {
      settings.accelerate = !settings.accelerate;
      return;
    }
    const card = PRIVILEGE_CARD_ID.MONTH_CARD;
    this.viewManage.open(DRD.viewObject.activityCardView, view => {
      const row = sysData.sysActRechargeGift?.powerCardConfDic.get(card);
      view.initVo(row, playerData.activityRechargeData.getCardInfo(card));
      // Having the card only lets the switch show its setting; this callback does not turn the
      // speed-up on.
      view.buyPowerCardCallback = () => this.setToggle();
    });
  }

  /** Stays open when the server has not heard of it, so that the player can try again. */
  async #start(): Promise<void> {
    this.guide?.endGuide();
    // `AutoRun` would stop at its first look for the same reason, so the run is not begun at all.
    if (this.#settings.scroll && hasFullTickets()) {
      this.close();
      askForArena();
    } else if (await this.equipView.autoRun.drawBox()) this.close();
  }

  #select(type: Selector, choices: readonly Choice[]): void {
    const arrow = this.arrows[type - 1]!;
    this.viewManage.shortLoad(DRD.viewObject.autoSelect_item, view => {
      view.equipAuto = this;
      view.initData(choices, type);
      // Set before `show`, so that the opening itself can turn the arrow; any other event folds it
      // back.
      view.setEventCallback(event => {
        arrow.angle = event === ViewEvent.open ? UNFOLDED : FOLDED;
      });
      view.show();
      // Comes after `show`, because the place is worked out from world positions. The arrow's
      // parent is the setting under which the list hangs.
      view.initNode(arrow.parent!);
    });
  }
}

/** Says at which level of the box so many can be opened at a time; nothing when they can be. */
function wayTo(count: number): string {
  const { sysEquip } = sysData;
  // Callers test the empty text as "unlocked", and `AutoItem` hides an empty description.
  if (sysEquip.findByopenNumberBoxRef(count)) return '';
  // If the row with `openNumber` 10 has `refId` 12, the text names level 12.
  return `宝箱达到${sysEquip.boxRef.find(({ openNumber }) => openNumber === count)?.refId}级解锁`;
}
