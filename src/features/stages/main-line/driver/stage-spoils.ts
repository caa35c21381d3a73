import { pauseTweens, resumeTweens } from '#engine/motion/tween';
import type { Vec2, Vec3 } from '#engine/vec3';
import type { Equip } from '#messages/records/equipment';
import type { ItemChange } from '#messages/records/item-change';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { greetings } from '#ui/home/greetings';
import { EquipView } from '../../../equipment/screen/equip-view';
import { type DropEntry, dropEquips, dropItems } from '../../drops';
import { StageField } from './stage-field';

const { ItemIdCoin } = ItemIdStatic;

/** Seconds until drops have come to rest. */
const DROPPING = 2.1;
/** Kinds of rewards that are seen flying. */
const MOST_SEEN = 3;
/** Design units above the hero's feet. */
const ABOVE = 150;

const POPUP = 'equipPop';

export const Hold = { decision: 1, connection: 2 } as const;
export type Hold = (typeof Hold)[keyof typeof Hold];

/** What a fight has brought, as replies tell it. */
interface Spoils {
  rewards?: ItemChange[];
  equips?: Equip[];
  sellRewards?: ItemChange[];
}

/** What monsters leave behind, and the popup in which the player decides about it. Meanwhile the fight stands still. */
export abstract class StageSpoils extends StageField {
  /** What the fight stands still for. */
  readonly #holds = new Set<Hold>();
  /** The next steps of the fight, which wait as well. */
  #nextSteps: (() => void)[] = [];
  #wasPaused = false;

  /** The popup with drops is open. */
  get equipViewShow(): boolean {
    return this.#holds.has(Hold.decision);
  }

  get isHeld(): boolean {
    return this.#holds.size > 0;
  }

  /** At once, or when the fight goes on. */
  whenFree(step: () => void): void {
    if (this.isHeld) this.#nextSteps.push(step);
    else step();
  }

  takeSpoils({ rewards = [], equips = [], sellRewards = [] }: Spoils, from: Vec3): void {
    void playerData.bag.resultData(rewards, true);
    playerData.equip.drawEquip(equips);
    if (playerData.isEffect) {
      this.dropItems(rewards, from);
      this.dropEquips(equips, sellRewards, from);
    }
    if (equips.length > 0) this.scheduleOnce(this.showEquipPop, DROPPING);
  }

  get #aboveHero(): Vec2 {
    const { mapCamera, main } = this.ff;
    const { x, y } = mapCamera.worldToScreen(main?.node.worldPosition ?? { x: 0, y: 0, z: 0 });
    return { x, y: y + ABOVE };
  }

  dropItems(rewards: readonly ItemChange[], from: Vec3): void {
    const seen = rewards.filter(({ amount = 0 }) => amount > 0).slice(0, MOST_SEEN);
    const { flyWPos } = this._levelInHome;
    const entries = seen.map((item): DropEntry => {
      return { item, itemFlyPos: flyWPos.get(item.itemId ?? 0) ?? this.#aboveHero };
    });
    void dropItems(entries, from, this.ff, this.dropItemPrefab);
  }

  /** Those without an id were sold. */
  dropEquips(equips: readonly Equip[], decompItems: readonly ItemChange[], from: Vec3): void {
    const flyWPos = this._levelInHome.flyWPos.get(ItemIdCoin);
    const entries = equips.map((item): DropEntry => {
      const common = { item, isEquip: true as const, itemFlyPos: this.#aboveHero };
      return item.id ? common : { ...common, decomp: true, decompItems, flyWPos };
    });
    void dropEquips(entries, from, this.ff, this.dropItemPrefab);
  }

  // Decisions

  /** Shows the first drop that waits, as soon as nothing but the home screen is open. */
  showEquipPop = (): void => {
    const [drop] = playerData.equip.getEquipSlot0();
    const screen = EquipView.instance;
    if (!drop || !screen || this.equipViewShow || this.hero?.isAlive === false) return;
    // It comes out of its box first, and after what the game has to tell.
    if (screen._inOpenningBox || greetings.areWaiting) return;
    screen.presentDrop(drop.id ?? 0);
  };

  viewOpened = (name: string): void => {
    if (name === POPUP) this.hold(Hold.decision);
  };

  viewClosed = (name: string): void => {
    if (name !== POPUP || !this.equipViewShow) return;
    // Who closes it without a decision has had enough.
    if (this.isAuto && playerData.equip.getEquipSlot0().length > 0) EquipView.instance?.autoRun.stop();
    this.release(Hold.decision);
  };

  // Standing still

  get #moving(): object[] {
    const { hero, node, swapMask } = this;
    return [node, swapMask, ...(hero ? [hero.node] : [])];
  }

  /** Until the next scene, also when a hold ends before that. */
  pauseField(): void {
    this.#wasPaused = true;
    this.ff._pause = true;
  }

  hold(reason: Hold): void {
    const { ff, isHeld } = this;
    this.#holds.add(reason);
    if (isHeld) return;
    this.#wasPaused = ff.pause;
    ff.setAniPause(true);
    ff._pause = true;
    for (const target of this.#moving) pauseTweens(target);
  }

  release(reason: Hold): void {
    if (!this.#holds.delete(reason) || this.isHeld) return;
    this.ff.setAniPause(false);
    this.ff._pause = this.#wasPaused;
    for (const target of this.#moving) resumeTweens(target);
    for (const step of this.#nextSteps.splice(0)) step();
    this.takeNewModel();
  }
}
