import { placeUnder } from '#battle/effects/placing';
import { stopTweens, tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import type { FightDriver } from './fight-driver';
import { ENTRANCE } from './hero-walk';

/** Seconds until a door appears, and until the hero sets out for it, at the usual speed of fights. */
const BEFORE_DOOR = 1.2;
const BEFORE_RUN = 0.5;
/** Where it stands, seen from the hero: a little further, and it would be off the screen. */
const DOOR_WAY = 3;
const DOOR_DEPTH = -1;

/** Doors lead the hero from one scene to the next. */
export class Doors {
  /** He is on his way through one. */
  __openDoor = false;
  #door: Node | null = null;

  constructor(readonly driver: FightDriver) {}

  /** False while he passes another. `appeared` runs when the door is there, `passed` behind it: in the dark, the field empty. */
  open(prefab: Prefab, appeared: () => void, passed: () => void): boolean {
    const { ff, node, pause, walk } = this.driver;
    const { timeScale } = ff;
    const hero = ff.main;
    if (this.__openDoor || !hero) return false;
    pause.pauseField();
    this.__openDoor = true;
    walk.rest();
    tween(node)
      .delay(BEFORE_DOOR / timeScale)
      .call(() => {
        this.#show(prefab);
        hero.setLR(true);
        appeared();
      })
      .delay(BEFORE_RUN / timeScale)
      .call(() => this.#pass(passed))
      .start();
    return true;
  }

  #show(prefab: Prefab): void {
    const { ff } = this.driver;
    const door = instantiate(prefab);
    placeUnder(ff.sprineNode, door);
    door.setPosition((ff.main?.node.x ?? 0) + DOOR_WAY, 0, DOOR_DEPTH);
    this.#door = door;
  }

  #pass(passed: () => void): void {
    const { ff, curtain, walk } = this.driver;
    const hero = ff.main;
    if (!hero) return;
    ff.autoCamera = false;
    walk.walkTo(hero.node.x + DOOR_WAY, () => {
      this.#showHero(false);
      curtain.dark(() => {
        this.#close();
        this.#showHero(true);
        this.__openDoor = false;
        ff.clear();
        ff.reset();
        ff.setMainPosition(ENTRANCE, 0, 0);
        passed();
      });
    });
  }

  #showHero(isShown: boolean): void {
    const hero = this.driver.ff.main;
    if (!hero) return;
    hero.node.active = isShown;
    if (hero.statsView) hero.statsView.node.active = isShown;
  }

  #close(): void {
    this.#door?.destroy();
    this.#door = null;
  }

  /** He turns back: nothing that was under way goes on. */
  forget(): void {
    stopTweens(this.driver.node);
    this.#close();
    this.__openDoor = false;
    this.#showHero(true);
  }
}
