import { placeUnder } from '#battle/effects/placing';
import type { CObject } from '#battle/units/c-object';
import { AnimationName } from '#battle/units/unit-kinds';
import { tween } from '#engine/motion/tween';
import { instantiate } from '#engine/prefab';
import type { CopyHelper } from './copy-fight';

/** Where the door stands, seen from the main unit: right behind one alone, and behind all of a team. */
const WAY = 8;
const DEPTH = -1;
const TEAM_DEPTH = -4;
/** Seconds of darkness. */
const DARKNESS = 0.5;

/** Where a team stands, by its order; one alone stands in the middle. */
const places = [
  [0, 0],
  [-1, 3],
  [-1, -3],
] as const;

/** The way of all heroes through a door to the next wave. */
export class Passage {
  isOpen = false;

  constructor(readonly fight: CopyHelper) {}

  /** `arrived` runs when the light is back. While a passage is under way there is no second one. */
  showDoor(arrived: () => void): void {
    const { curtain, ff, paramFight: rules, copyFightView: view } = this.fight;
    const { main } = ff;
    if (this.isOpen || !main) return;
    this.isOpen = true;
    ff._pause = true;
    ff.autoCamera = false;
    const x = main.node.x + WAY;
    const door = instantiate(view.door);
    placeUnder(ff.sprineNode, door);
    const isTeam = ff.A.length > 1;
    door.setPosition(x, 0, isTeam ? TEAM_DEPTH : DEPTH);
    const seconds = rules.doorSeconds ?? (isTeam ? 1.5 : 1);
    for (const unit of ff.A) run(unit, x, seconds);
    const wake = () => {
      door.destroy();
      this.#place();
      curtain.light(() => {
        this.isOpen = false;
        arrived();
      });
    };
    this.fight.scheduleOnce(() => curtain.dark(() => this.fight.scheduleOnce(wake, DARKNESS)), seconds);
  }

  #place(): void {
    const { ff } = this.fight;
    ff.clear();
    ff.A.forEach((unit, i) => {
      const [x, z] = places[i] ?? places[0];
      show(unit, true);
      unit.node.setPosition(x, 0, z);
      unit.pet?.node.setPosition(x - 1, 0, z);
      unit.resetState();
    });
    ff.reset();
    ff.resetPos();
    this.fight.paramFight.changed?.(this.fight);
  }
}

function run(unit: CObject, x: number, seconds: number): void {
  unit.setLR(true);
  unit._canAnimation = true;
  unit.__playAnimation(AnimationName.Run);
  tween(unit.node)
    .to(seconds, { x })
    .call(() => show(unit, false))
    .start();
}

function show({ node, pet, statsView }: CObject, isShown: boolean): void {
  for (const shown of [node, pet?.node, statsView?.node]) if (shown) shown.active = isShown;
}
