import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { CCLog } from '#startup/cc-log';

export type NumberStep = 'sub' | 'tensub' | 'add' | 'tenadd' | 'minsub' | 'maxadd';

/** Where each button leads, from a number and its bound. */
const steps: Record<NumberStep, (number: number, bound: number) => number> = {
  sub: number => (number >= 1 ? number - 1 : number),
  tensub: number => (number >= 10 ? number - 10 : Math.min(number, 1)),
  add: (number, bound) => (number < bound ? number + 1 : number),
  tenadd: (number, bound) => (bound > 0 ? Math.min(number + 10, bound) : number),
  minsub: () => 1,
  maxadd: (_, bound) => bound,
};

/** Lets the player choose a number up to a bound, by buttons or by typing. */
export class CommonNumberInput extends Component {
  edit = ref(EditBox);
  /** The bound, usually the number owned. */
  ownNum = 0;
  curSelNum = 0;
  useCallback: ((number: number) => void) | null = null;
  /** Hears of a button before it takes effect. */
  operateCallback: ((step: NumberStep, before: number) => void) | null = null;
  limitCallback: ((number: number) => void) | null = null;

  initData(bound: number, changed: ((number: number) => void) | null = null, startsAtBound = false): void {
    this.ownNum = bound;
    this.useCallback = changed;
    if (bound > 0) this.setNum(startsAtBound ? bound : 1);
    else this.setNum(0);
  }

  /** More or less can be chosen from now on; what the player has chosen stays as far as it can. */
  setBound(bound: number): void {
    const chosen = this.ownNum > 0 ? this.curSelNum : 1;
    this.ownNum = bound;
    this.setNum(Math.min(chosen, bound));
  }

  getNum(): number {
    return this.curSelNum;
  }

  /** Without running the callbacks. */
  setNum(number: number): void {
    this.curSelNum = number;
    this.edit.text = String(number);
  }

  onTextChanged(): void {
    const digits = this.edit.text.replace(/\D/g, '');
    this.setNum(Math.min(digits === '' ? 1 : Number(digits), Math.max(this.ownNum, 0)));
    this.useCallback?.(this.curSelNum);
    this.limitCallback?.(this.curSelNum);
  }

  onClikChangeNum(_event: unknown, step: NumberStep): void {
    CCLog(`onClikChangeNum ${step}`);
    this.operateCallback?.(step, this.curSelNum);
    this.setNum(steps[step](this.curSelNum, this.ownNum));
    this.limitCallback?.(this.curSelNum);
    this.useCallback?.(this.curSelNum);
  }

  override onDestroy(): void {
    this.useCallback = null;
    this.operateCallback = null;
    this.limitCallback = null;
  }
}
