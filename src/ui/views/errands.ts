import type { ItemChange } from '#messages/records/item-change';
import type { Asking } from '#startup/game-api';
import { isMarkedForToday, showCommonReward, unionSameItem } from '#state/utils';
import type { ViewManage } from './view-manage';

/** The time from one touch of the screen to the next. */
interface Stay {
  /** The view on top at the touch that has ended it. While it lasts there is none. */
  view?: string | undefined;
}

/** What the server was asked for, with all that was asked because of an answer that was late. */
interface Errand {
  /** The view on top at that moment. */
  askedIn: string | undefined;
  stay: Stay;
  /** The answer has found the player elsewhere. */
  isLate: boolean;
  /** What it has brought, for when the window that would have told of it stays closed. */
  won: ItemChange[];
  isHeldBack: boolean;
}

/**
 * Answers may come when the player has turned to something else: he has touched the screen since, and no longer sees the
 * view in which he did. Then nothing opens over what he looks at.
 */
export class Errands {
  #stay: Stay = {};
  /** The one whose answer features act on now. */
  #present: Errand | null = null;

  constructor(readonly manager: ViewManage) {}

  /** Before the touch acts. Under the overlay it won't. */
  touched(): void {
    if (this.manager.shortLoadView.node.active) return;
    this.#stay.view = this.#viewOnTop;
    this.#stay = {};
  }

  /** For each request. */
  begin(): Asking {
    const errand = this.#present?.isLate ? this.#present : this.#newErrand();
    const before = this.manager.names;
    return {
      answered: () => {
        const { view } = errand.stay;
        errand.isLate = view !== undefined && ![view, errand.askedIn].includes(this.#viewOnTop);
        this.#present = errand;
      },
      stored: () => {
        if (this.#present === errand) this.#present = null;
        if (errand.isHeldBack) this.#tell(errand.won);
        Object.assign(errand, { won: [], isHeldBack: false });
        this.manager.refreshReopened(before);
      },
    };
  }

  #newErrand(): Errand {
    return { askedIn: this.#viewOnTop, stay: this.#stay, isLate: false, won: [], isHeldBack: false };
  }

  /** False for what would now open over something else. Item tips then tell what was won. */
  mayOpen(): boolean {
    const errand = this.#present;
    if (!errand?.isLate) return true;
    errand.isHeldBack = true;
    return false;
  }

  /** For what the player has to see wherever he is, such as goods that he has paid for. */
  insist(show: () => void): void {
    const errand = this.#present;
    this.#present = null;
    show();
    this.#present = errand;
  }

  /** Features store what an answer has brought. */
  store(changes: readonly ItemChange[]): void {
    this.#present?.won.push(...changes.filter(({ amount = 0 }) => amount > 0));
  }

  #tell(won: readonly ItemChange[]): void {
    const items = unionSameItem(won);
    if (isMarkedForToday('items_tips')) showCommonReward(items);
    else if (items.length > 0) this.manager.showItemTips(items, null);
  }

  get #viewOnTop(): string | undefined {
    return this.manager.getTopView()?.node.name;
  }
}
