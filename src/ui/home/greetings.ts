import { localTime } from '#startup/clock';
import { playerData } from '#state/player-data';
import { viewManage } from '../views/view-manage';
import type { HomeView } from './home-view';
import { roleData } from './role-data';
import { HomeGuide } from './slots';

/** What the game shows of its own accord, by importance. */
export const Greeting = {
  // What the player has earned; the boss does not wait for him
  boss: 1,
  stages: 2,
  income: 3,
  drops: 4,
  recovered: 5,
  // What is soon over: he would miss it, were it to wait like an offer
  round: 6,
  // What takes a moment, and drops to decide about: also in the middle of a fight
  opened: 7,
  // From the box that he has just tapped: these wait for nothing else
  drawn: 8,
  finds: 9,
  // What waits for nothing but a guide, and comes wherever the hero is
  signIn: 10,
  charge: 11,
  gift: 12,
  // What he may want
  offer: 13,
  fund: 14,
  activity: 15,
  event: 16,
} as const;
export type Greeting = (typeof Greeting)[keyof typeof Greeting];

/** Where the hero is. All that is due comes in the town; elsewhere only what begins with these. */
const FIRST = { town: Greeting.boss, field: Greeting.round, fight: Greeting.opened } as const;

/**
 * Milliseconds after an invitation, and after what the player had to hear of his time away: who comes to the home screen
 * after that finds the next one.
 */
const QUIET = { invited: 600_000, told: 120_000 } as const;

/**
 * Milliseconds: whoever comes back to the home screen may have a button in mind, and another one after each tap, and
 * nothing shall take his tap. But the hero doesn't set out while something is due, so that this ends.
 */
const NEXT_TAP = { pause: 3000, most: 10_000 } as const;

/** The level from which on players are invited to anything: until then they get to know the game. */
const EXPERIENCED = 10;

const isAtHome = (): boolean => viewManage.getTopView()?.getViewName() === 'homeview';

/** Undefined while the player looks at something else, or is shown what to tap. */
function placeOfHero(): keyof typeof FIRST | undefined {
  const { guideMask, shortLoadView, sysNode } = viewManage;
  if (!isAtHome() || shortLoadView.node.active) return undefined;
  if (guideMask?.isGuide || sysNode.children.some(({ active }) => active)) return undefined;
  const { _levelBattle, equipView } = viewManage.getTopView() as HomeView;
  if (equipView?._inOpenningBox || _levelBattle?.hasFallen) return undefined;
  if (_levelBattle?.isBusy) return 'fight';
  return _levelBattle?.isFight ? 'field' : 'town';
}

const homeGuide = () => viewManage.getTopView()?.getComponent(HomeGuide);

/** What he has still to be shown comes before all that he is invited to. */
function isLedOn(): boolean {
  homeGuide()?.exGuide();
  return viewManage.guideMask?.isGuide === true;
}

const areDropsWaiting = (): boolean => (playerData.equip?.getEquipSlot0().length ?? 0) > 0;

/**
 * The one place that decides when a window opens that nobody has asked for. A guide comes before all of them, then what
 * the player has earned, one after another, what is soon over, drops, the sign-in and gifts. Of all else he sees one at
 * each visit to the home screen, and the rest at later ones.
 */
class Greetings {
  readonly #waiting = new Map<Greeting, () => void>();
  #isHeld = false;
  #isVisit = true;
  #quietUntil = 0;
  /** When the player was last seen elsewhere. */
  #awayAt = 0;
  #goOn: (() => void) | null = null;

  /** A new home screen: until it is known what there is to show first, only what is in his boxes comes. */
  hold(): void {
    this.#waiting.clear();
    this.#goOn = null;
    this.#isHeld = true;
    this.#isVisit = true;
    this.#quietUntil = 0;
    this.#awayAt = 0;
  }

  release(): void {
    this.#isHeld = false;
    this.next();
  }

  /** It waits for its turn. One that was added before under the same name is replaced. */
  add(greeting: Greeting, show: () => void): void {
    this.#waiting.set(greeting, show);
    this.next();
  }

  /** What needs no invitation and can be seen now: the next fight comes after it. */
  get #due(): Greeting | undefined {
    const place = placeOfHero();
    if (place && this.#isHeld) return this.#first(Greeting.drawn, Greeting.drawn);
    return place && this.#first(FIRST[place], homeGuide()?.isTeaching ? Greeting.finds : Greeting.gift);
  }

  /** Of those that wait. */
  #first(from: Greeting, to: Greeting): Greeting | undefined {
    const found = [...this.#waiting.keys()].filter(greeting => greeting >= from && greeting <= to);
    return found.sort((a, b) => a - b)[0];
  }

  has(greeting: Greeting): boolean {
    return this.#waiting.has(greeting);
  }

  get areDue(): boolean {
    return this.#due !== undefined;
  }

  /** Does the step at once, or when the player has seen what he earned while he was away. */
  whenSeen(step: () => void): void {
    if (this.#isHeld || this.areDue) this.#goOn = step;
    else step();
  }

  /** The home screen asks again and again. */
  next = (): void => {
    if (!isAtHome()) this.#leave();
    const isInTown = placeOfHero() === 'town';
    if (!isInTown) this.#isVisit ||= localTime() >= this.#quietUntil;
    const due = this.#due;
    if (due) {
      if (due === Greeting.drawn || !this.#mayTap) this.#show(due);
    } else if (isInTown && !this.#isHeld) this.#beAtRest();
  };

  #leave(): void {
    this.#awayAt = localTime();
    // When he comes back, he has something else in mind than the box that he has tapped.
    const drawn = this.#waiting.get(Greeting.drawn);
    if (!drawn) return;
    this.#waiting.delete(Greeting.drawn);
    this.#waiting.set(Greeting.finds, drawn);
  }

  /** Not right after the login, when he has not been away. */
  get #mayTap(): boolean {
    // Taps are noted in whole seconds.
    const lastTap = Math.max(this.#awayAt, 1000 * (playerData.lastClickTime + 1));
    return localTime() < Math.min(lastTap + NEXT_TAP.pause, this.#awayAt + NEXT_TAP.most);
  }

  #beAtRest(): void {
    const goOn = this.#goOn;
    const invitation = this.#first(Greeting.offer, Greeting.event);
    this.#goOn = null;
    if (goOn) goOn();
    else if (!this.#mayTap && invitation && this.#mayInvite && !isLedOn()) this.#show(invitation);
  }

  get #mayInvite(): boolean {
    return this.#isVisit && !areDropsWaiting() && (roleData().level ?? 0) >= EXPERIENCED;
  }

  #leaveInPeace(time: number): void {
    this.#isVisit = false;
    this.#quietUntil = Math.max(this.#quietUntil, localTime() + time);
  }

  #show(greeting: Greeting): void {
    if (greeting <= Greeting.recovered) this.#leaveInPeace(QUIET.told);
    else if (greeting >= Greeting.signIn) this.#leaveInPeace(QUIET.invited);
    const show = this.#waiting.get(greeting);
    this.#waiting.delete(greeting);
    // It may have been added just now, because of an answer.
    if (show) viewManage.errands.insist(show);
  }
}

export const greetings = new Greetings();
