/*
 * Builds one tab for each row of a table, marks at most one as chosen and tells the owner the
 * index of the tab. Taps and code both end in onHandleBtnCB, which finds the row through the
 * number in the tab's name. The first choice and the scrolling wait for the scheduler, so code
 * that runs right after init can still choose another tab.
 */
import { Node } from '#engine/node';
import { copyNode } from '#engine/prefab';
import { ref } from '#engine/refs';
import { arrangeNow } from '#engine/ui/arrange';
import { Label } from '#engine/ui/label';
import type { ClickEvent } from '#engine/ui/pressable';
import { ScrollView } from '#engine/ui/scroll-view';
import { Sprite } from '#engine/ui/sprite';
import { addRedPoint, setSprite, showRedPoint } from '#state/utils';
import { ViewObject } from '../../views/view-object';

export interface FloorButton {
  /** Names the tab; activities use their own id. */
  actId: number;
  icon: string;
  name: string;
  redPoint?: boolean | number;
  /** A limited offer. */
  isLimit?: boolean;
  /** A tab whose check fails takes no taps. */
  check?: () => boolean;
  /** Tells the owner and is never the chosen tab. */
  isBtn?: boolean;
}

/** Seconds. */
const SCROLL_TIME = 0.3;

/** A strip of tabs made from a table. */
export class CommonFloor extends ViewObject {
  /** The template, with the children "icon", "Label", "select" and maybe "entry". */
  itemBtnNode = ref(Node);
  parentNode = ref(Node);
  _clickcb: ((index: number) => void) | null = null;
  _currBtnNode: Node | null = null;
  _btnInfo: readonly FloorButton[] = [];
  /**
   * Keyed by actId, not by index; of two rows with the same actId it keeps the later tab.
   */
  readonly idToNode = new Map<number, Node>();

  get btnInfo(): readonly FloorButton[] {
    return this._btnInfo;
  }

  get btnMap(): ReadonlyMap<number, Node> {
    return this.idToNode;
  }

  init(buttons: readonly FloorButton[], clicked: (index: number) => void, selected = 0): void {
    this._clickcb = clicked;
    this._btnInfo = buttons;
    this._currBtnNode = null;
    this.idToNode.clear();
    this.parentNode.destroyAllChildren();
    for (const [index, button] of buttons.entries()) {
      const tab = copyNode(this.itemBtnNode);
      tab.active = true;
      tab.name = String(index);
      this.parentNode.addChild(tab);
      this.idToNode.set(button.actId, tab);
      this.#fill(tab, button);
    }
    // An index without a tab finds nothing here; then no tab is chosen and the owner is not told.
    const first = this.parentNode.child(String(selected));
    this.scheduleOnce(() => {
      // The view that has opened the strip may have chosen another tab already.
      if (first?.valid && !this._currBtnNode) this.onHandleBtnCB(first);
    });
  }

  onBtnClickCB(event: ClickEvent): void {
    this.onHandleBtnCB(event.target);
  }

  onHandleBtnCB(tab: Node): void {
    const index = Number(tab.name);
    const button = this._btnInfo[index];
    // A missing check gives undefined and lets the tap through; a plain false stops it before the
    // mark and the callback.
    if (!button || button.check?.() === false) return;
    if (!button.isBtn) {
      mark(this._currBtnNode, false);
      mark(tab, true);
      this._currBtnNode = tab;
      this.scheduleOnce(this.#bringIntoSight);
    }
    this._clickcb?.(index);
  }

  refreshBtnRedPoint(actId: number, isShown: boolean): void {
    const button = this._btnInfo.find(button => button.actId === actId);
    // This writes into the caller's own row, since init keeps the table without copying it.
    if (button) button.redPoint = isShown;
    showRedPoint(this.idToNode.get(actId), isShown, 1, { x: 40.221, y: 28 });
  }

  /** The chosen tab may lie beyond an edge, or across it. */
  #bringIntoSight = (): void => {
    const tab = this._currBtnNode;
    const scroll = this.getComponent(ScrollView);
    if (!tab?.valid || !scroll) return;
    const { content } = scroll;
    arrangeNow(content);
    const { offset } = scroll;
    const room = this.node.width;
    // The local x counts from the anchor, the middle from the left edge: with anchor 0.5 and width
    // 1000, a tab at -450 has its middle at 50.
    const middle = content.fromWorld(tab.worldPosition).x + content.anchorX * content.width;
    // The whole tab has to fit. In a strip of 600, a tab of 100 may lie 250 from the centre: at
    // offset 0 a middle of 50 passes, while 560 is 260 away and scrolls to 560 - 300 = 260.
    const isInSight = Math.abs(middle - offset.x - room / 2) <= (room - tab.width) / 2;
    if (!isInSight) scroll.scrollToOffset({ x: middle - room / 2, y: 0 }, SCROLL_TIME);
  };

  #fill(tab: Node, { icon, name, redPoint, isLimit }: FloorButton): void {
    void setSprite(tab.child('icon')?.getComponent(Sprite), icon);
    const label = tab.child('Label')?.getComponent(Label);
    if (label) label.text = name;
    mark(tab, false);
    const entry = tab.child('entry');
    if (entry) entry.active = !!isLimit;
    if (redPoint) addRedPoint(tab, { x: 40.221, y: 38 });
  }
}

function mark(tab: Node | null, isChosen: boolean): void {
  const look = tab?.child('select');
  if (look) look.active = isChosen;
}
