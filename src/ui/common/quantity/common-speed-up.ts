import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { Label } from '#engine/ui/label';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode, type ResultOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import { getSecond, showPropSourceView, timeConvert } from '#state/utils';
import { ViewObject } from '../../views/view-object';

type Answer = ResultOf<'connector.playerHandler.useSpeedUpItem'>;

const ITEM = ItemIdStatic.ItemIdSpeedUp;

/** Spends speed-up items on a timer that runs. */
export class CommonSpeedUp extends ViewObject {
  edit = ref(EditBox);
  time = ref(Label);
  commonSpeedUpCallback: ((answer: Answer) => void) | null = null;
  cycleTimeType!: CycleOperType;
  /** Server time at which the timer ends. */
  #end = 0;
  /** Not a number while the box is empty. */
  #number = 0;

  /** `seconds` are those that the timer still takes. Without an item it shows where to get some instead. */
  init(seconds: number, cycleTimeType: CycleOperType, done: (answer: Answer) => void): void {
    this.cycleTimeType = cycleTimeType;
    this.commonSpeedUpCallback = done;
    this.#end = getSecond() + seconds;
    if (playerData.bag.getAmount(ITEM) === 0) {
      showPropSourceView(ITEM);
      this.close();
      return;
    }
    this.#choose(this.#most);
  }

  onTextChanged(): void {
    const typed = Number.parseInt(this.edit.text, 10);
    this.#choose(playerData.bag.getAmount(ITEM) > 0 ? Math.min(typed, this.#most) : 0);
  }

  /** 1 and 2 change the number by one, 3 and 4 by ten, 5 confirms. */
  onclickButton(_event: unknown, button: string): Promise<void> | undefined {
    const number = this.#number || 0;
    if (button === '1') this.#choose(Math.max(number, Math.min(number + 1, this.#most)));
    if (button === '2') this.#choose(number > 1 ? number - 1 : number);
    if (button === '3') this.#choose(Math.min(number + 10, this.#most));
    if (button === '4') this.#choose(number > 10 ? number - 10 : playerData.bag.getAmount(ITEM) > 1 ? 1 : 0);
    return button === '5' ? this.#confirm() : undefined;
  }

  get #most(): number {
    const left = Math.max(this.#end - getSecond(), 0);
    // Rounded first, so that the last digit of a division does not cost an item.
    const needed = Math.ceil(Number((left / playerData.cycle.itemtime).toFixed(5)));
    return Math.min(playerData.bag.getAmount(ITEM), needed);
  }

  #choose(number: number): void {
    this.#number = number;
    this.edit.text = Number.isNaN(number) ? '' : String(number);
    this.time.text = `可加速时间:${timeConvert((number || 0) * playerData.cycle.itemtime)}`;
  }

  async #confirm(): Promise<void> {
    if (!(this.#number > 0)) {
      this.viewManage.showTips('请输入正确的数量');
      return;
    }
    // The timer has gone on since the number was chosen.
    const amount = Math.min(this.#number, this.#most);
    if (amount === 0) {
      this.close();
      return;
    }
    const result = await gameApi.boxApi.useSpeedUpItem(this.cycleTimeType, amount);
    if (result.code === MsgCode.OK) {
      const { newTime = 0, consumeItems } = result.data;
      playerData.cycle.updateData(this.cycleTimeType, newTime);
      void playerData.bag.resultData(consumeItems);
      this.commonSpeedUpCallback?.(result);
    } else CCError('useSpeedUpItem:', result);
    this.close();
  }
}
