import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { getSecond, loadUItBossModel } from '#state/utils';
import type { CityState } from '../gvg-data';
import type { GvgObject } from './gvg-object';

/** Seconds for which the result of a fight stays over a city. */
const RESULT = 3;

/** What stands over a city: its garrison, its protection, the mark of the guild, and how the player's fight went. */
export class GvgStateItem extends Component {
  garrison = ref(Node);
  count = ref(Label);
  protect = ref(Node);
  assemble = ref(Node);
  /** Somebody is on his way to take the city. */
  attack = ref(Node);
  /** Lost, won. */
  results = refs(Node);
  #object: GvgObject | null = null;
  /** Server seconds. */
  #attackedUntil = 0;
  #protectedUntil = 0;

  override onLoad(): void {
    this.schedule(this.#lookAtClock, 1);
  }

  init(state: CityState, object: GvgObject): void {
    this.#object = object;
    this.garrison.active = state.num > 0;
    this.count.text = String(state.num);
    this.#protectedUntil = state.countDown;
    this.#lookAtClock();
    this.updateOccState(state);
    this.updateAccState(state);
  }

  /** 1 for a victory, 0 for a defeat. */
  showBattleResult(result: number): void {
    for (const [i, node] of this.results.entries()) node.active = i === result;
    this.unschedule(this.#hideResult);
    this.scheduleOnce(this.#hideResult, RESULT);
  }

  #hideResult = (): void => {
    for (const node of this.results) node.active = false;
  };

  /** Until the last of those who come is there. */
  showAttack(seconds: number): void {
    this.#attackedUntil = Math.max(this.#attackedUntil, getSecond() + seconds);
    this.#lookAtClock();
  }

  /** Nobody tells of it when a protection ends. */
  #lookAtClock = (): void => {
    const now = getSecond();
    this.protect.active = this.#protectedUntil > now;
    this.attack.active = this.#attackedUntil > now;
  };

  updateOccState(state: CityState): void {
    this.#object?.showOwner(state);
  }

  updateAccState({ isAssemble }: CityState): void {
    this.assemble.active = isAssemble;
  }
}

const SIZE = 50;

/** A beast on the map, while it is there. */
export class GvgBossItem extends Component {
  bossName = ref(Label);
  bossNode = ref(Node);
  #isLoaded = false;

  async init(object: GvgObject, { num }: CityState): Promise<void> {
    const row = object.__crossGVGArchConfig;
    const isThere = num > 0;
    object.canClick = isThere;
    this.bossNode.active = isThere;
    this.bossName.node.parent!.active = isThere;
    if (!isThere || !row) return;
    this.bossName.text = row.name;
    if (this.#isLoaded) return;
    this.#isLoaded = true;
    const [monster] = sysData.sysMonster.findCampById(row.garrison[0] ?? 0)?.Monstercamp?.[0] ?? [];
    const model = monster ? await loadUItBossModel(monster) : null;
    if (!model) {
      this.#isLoaded = false;
      return;
    }
    if (!this.valid || !this.bossNode.valid) {
      model.destroy();
      return;
    }
    model.setScale(SIZE);
    this.bossNode.addChild(model);
  }
}
