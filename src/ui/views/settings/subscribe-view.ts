/*
 * Builds the list of reminder switches in three levels: the view lists groups, a group lists its
 * rows, and a row draws one switch. Whenever the view is enabled it requests the settings from
 * sysData.sysSubscribe and builds the list only afterwards, since the rows read their state from
 * there. A tap on a row either asks through cvSdk or offers the guide.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { cvSdk } from '#startup/platform/cv-sdk';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import type { SubscribeRow } from '#state/tables/sys-subscribe';
import { showRows } from '../../kit/row-list';
import { XScrollView } from '../../lists/x-scroll-view';
import { confirmByTips } from '../../widgets/confirm';
import { HalfFullScreenView } from '../half-full-screen-view';
import { viewManage } from '../view-manage';
import { showSwitch } from './switch-looks';

const ALLOWED = 1;
const UNDECIDED = 3;
const GUIDE_QUESTION = 90004;

/** Which reminders the host may send the player. On a host without reminders the list stays empty. */
export class SubscribeView extends HalfFullScreenView {
  scro = ref(ScrollView);
  item = ref(Prefab);
  #list: XScrollView | null = null;

  override onEnable(): void {
    void this.#read();
  }

  setData(): void {
    this.#list ??= new XScrollView(this.scro);
    // Map keys come in the order of insertion. The comparator sorts them as numbers; a plain sort
    // would put 10 before 2.
    const groups = [...sysData.sysSubscribe.confSubscribes.keys()].sort((a, b) => a - b);
    this.#list.clear();
    for (const group of groups) {
      const slot = this.#list.add<number>(this.item);
      slot.data = group;
      slot.initCallback = ({ scrollItem }) => {
        scrollItem?.getComponent(SetSubscribeGroup)?.setData(group);
        slot.fitRow();
      };
    }
  }

  async #read(): Promise<void> {
    await sysData.sysSubscribe.requestSetting();
    // The view may have ended while the request ran, and then there is nothing left to fill.
    if (this.valid) this.setData();
  }
}

/** Reminders that belong together. */
export class SetSubscribeGroup extends Component {
  txt_tit = ref(Label);
  content = ref(Node);
  item = ref(Prefab);

  setData(group: number): void {
    const rows = sysData.sysSubscribe.confSubscribes.get(group) ?? [];
    this.txt_tit.text = rows[0]?.name ?? '';
    showRows(this.content, this.item, rows, SetSubscribeItem, (item, row) => item.setData(row));
  }
}

/** Asks for one reminder, or shows where the host has the answer. */
export class SetSubscribeItem extends Component {
  txt_name = ref(Label);
  spr_open = ref(Node);
  spr_close = ref(Node);
  btn_swap = ref(Node);
  _conf: SubscribeRow | null = null;
  _isOpen = false;
  _state = 0;

  setData(row: SubscribeRow): void {
    const { subscribeStateKeep, mainSwitch } = sysData.sysSubscribe;
    this._conf = row;
    this.txt_name.text = row.text;
    // A reminder without a kept state counts as 0, which shows as off.
    this._state = subscribeStateKeep[`subscribe_${row.refId}`] ?? 0;
    this._isOpen = mainSwitch && this._state === ALLOWED;
    this.setBtnState();
  }

  setBtnState(): void {
    showSwitch(this.spr_open, this.spr_close, this.btn_swap, this._isOpen);
  }

  /** The host asks once; what it keeps can only be changed in its own settings. */
  onSwapSet(): void {
    const { mainSwitch, keepSubscribe } = sysData.sysSubscribe;
    // With the main switch on and keepSubscribe set, state 3 may ask while state 0 leads to the
    // guide; without keepSubscribe both may ask. A row that shows as on leads to the guide too.
    const canAsk = !this._isOpen && mainSwitch && (!keepSubscribe || this._state === UNDECIDED);
    const template = this._conf && sysData.sysSubscribe.getWxKey(this._conf.refId);
    if (!canAsk || !this._conf || !template) {
      confirmByTips(GUIDE_QUESTION, () => this.openGuide());
      return;
    }
    cvSdk.subscribeSystemMessage(template, this._conf.refId);
    // Shown as on without waiting for an answer, so a second tap leads to the guide. _state keeps
    // what setData read.
    this._isOpen = true;
    this.setBtnState();
  }

  openGuide(): void {
    viewManage.open(DRD.viewObject.setSubscribeGuideView);
  }
}
