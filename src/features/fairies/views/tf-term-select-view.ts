/*
 * Offers terms when the run gains a level and lets the fight go on once the choice is made.
 * updateTerm draws a new offer and updateUI shows what the paid buttons have left. Both ways of
 * choosing pass through #take, which may run just once, and then through close, which reports to
 * the fight. Paid actions are saved as soon as they have taken effect.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';
import { currentFight } from '../fight/current-fight';
import { TFInfoType } from '../fight/events';
import { GuideTFGameTermSelect } from '../guide/guide-tf-game-term-select';
import type { TFTermRow } from '../rows';
import { TFGameCostReason } from '../save-keys';
import { TFFightTermMgr, type TFTerm } from '../state/tf-fight-term-mgr';
import { TFTermItem } from './tf-term-item';

const OFFER = 3;

/** A new level of the run: one of three terms, or all of them for money. The fight stands still. */
export class TFTermSelectView extends ViewObject {
  comTerm = refs(TFTermItem);
  nodeReplace = ref(Node);
  nodeAll = ref(Node);
  replaceCount = ref(Label);
  replaceCost = ref(Label);
  allCount = ref(Label);
  allCost = ref(Label);
  list: TFTerm[] = [];
  /**
   * Set by #take; it blocks another choice while the view is still closing.
   */
  #isDone = false;

  override start(): void {
    this.updateUI();
    this.updateTerm();
  }

  updateTerm(): void {
    this.list = TFFightTermMgr.instance.refreshTerm(OFFER);
    for (const [i, item] of this.comTerm.entries()) {
      // The draw may bring fewer terms than there are cards: with two terms the third card is
      // hidden.
      const term = this.list[i];
      item.node.active = !!term;
      if (!term) continue;
      item.setData4Fight(term.ref);
      item.setCallback(this.termItemClick);
    }
    // Nothing is left to choose from: the fight must not wait.
    if (this.list.length === 0) this.close();
  }

  updateUI(): void {
    const { refreshEntryTimes, getEntryTimes, refreshEntryCost, getEntryCost } =
      sysData.sysHalo.haloParameter;
    const { refreshTermCount = 0, getAllTermCount = 0 } = currentFight()?.getInfo() ?? {};
    // With refreshEntryTimes 3 and one replacement used it reads 2/3; at 0/3 the button
    // disappears.
    this.replaceCount.text = `${refreshEntryTimes - refreshTermCount}/${refreshEntryTimes}`;
    this.allCount.text = `${getEntryTimes - getAllTermCount}/${getEntryTimes}`;
    this.replaceCost.text = `${refreshEntryCost[1]}`;
    this.allCost.text = `${getEntryCost[1]}`;
    this.nodeReplace.active = refreshTermCount < refreshEntryTimes;
    this.nodeAll.active = getAllTermCount < getEntryTimes;
  }

  getList(): readonly TFTerm[] {
    return this.list;
  }

  /**
   * An arrow function, because it is handed to the cards as a callback and must keep this. The
   * term is looked up in the current offer, so a row that is no longer in it has no effect.
   */
  termItemClick = ({ id }: TFTermRow): void => {
    const term = this.list.find(each => each.id === id);
    if (!term || this.#isDone) return;
    this.#take([term]);
    this.close();
  };

  /** Once: a second tap may come before the view has gone. */
  #take(terms: readonly TFTerm[]): void {
    this.#isDone = true;
    this.getComponent(GuideTFGameTermSelect)?.exeTermSelect();
    for (const term of terms) TFFightTermMgr.instance.selectTerm(term);
    // Sent once after the loop, so that listeners such as the row of icons see all the new terms
    // together.
    overallEventTarget.emit('TFUpdateInfo', TFInfoType.Term);
  }

  async btnReplaceClick(): Promise<void> {
    const isPaid = await playerData.tfGameData.reqCostItems(TFGameCostReason.RefreshTerm);
    const fight = currentFight();
    // The run may have ended or the view closed during the payment; then nothing is counted or
    // drawn.
    if (!isPaid || !this.valid || !fight) return;
    fight.updateInfo(TFInfoType.TermRefresh, 1);
    fight.saves.savePaid();
    this.updateTerm();
    this.updateUI();
  }

  async btnAllClick(): Promise<void> {
    const isPaid = await playerData.tfGameData.reqCostItems(TFGameCostReason.GetAllTerm);
    const fight = currentFight();
    // A single term may have been picked while the payment was under way, so #isDone is checked
    // again here.
    if (!isPaid || !this.valid || !fight || this.#isDone) return;
    fight.updateInfo(TFInfoType.TermGetAll, 1);
    this.#take(this.list);
    // The terms go into the save along with the payment, each with num 1, for one more taken.
    fight.saves.savePaid(this.list.map(({ id, ref: { elfType } }) => ({ id, elfType, num: 1 })));
    this.close();
  }

  override close(): void {
    // Closing twice must not report the choice twice, as choiceMade tells the fight to go on.
    if (this.node.ending) return;
    super.close();
    currentFight()?.choiceMade();
  }
}
