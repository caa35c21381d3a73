import { viewManage } from '../views/view-manage';

/** What the game shows of its own accord to whoever comes back, in this order. */
export const Greeting = {
  stages: 1,
  income: 2,
  drops: 3,
  signIn: 4,
  activity: 5,
  event: 6,
  offer: 7,
  fund: 8,
} as const;
export type Greeting = (typeof Greeting)[keyof typeof Greeting];

function isHomeBare(): boolean {
  const isOnTop = viewManage.getTopView()?.getViewName() === 'homeview';
  return isOnTop && !viewManage.shortLoadView.node.active && !viewManage.guideMask?.isGuide;
}

/** Windows that nobody has asked for: one after another, each over the bare home screen. */
class Greetings {
  readonly #waiting = new Map<Greeting, () => void>();
  #isHeld = false;

  /** Until it is known what there is to show first. */
  hold(): void {
    this.#waiting.clear();
    this.#isHeld = true;
  }

  release(): void {
    this.#isHeld = false;
    this.next();
  }

  add(greeting: Greeting, show: () => void): void {
    this.#waiting.set(greeting, show);
    this.next();
  }

  /** Also while they are held: nothing else shall come first. */
  get areWaiting(): boolean {
    return this.#waiting.size > 0;
  }

  next = (): void => {
    if (this.#isHeld || !this.areWaiting || !isHomeBare()) return;
    const first = Math.min(...this.#waiting.keys()) as Greeting;
    const show = this.#waiting.get(first);
    this.#waiting.delete(first);
    show?.();
  };
}

export const greetings = new Greetings();
