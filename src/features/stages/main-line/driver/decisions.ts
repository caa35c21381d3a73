import type { Vec3 } from '#engine/vec3';
import { playerData } from '#state/player-data';
import { EquipView } from '../../../equipment/screen/equip-view';
import { type Rewards, Spoils } from '../../fight/spoils';
import type { LevelBattle } from './level-battle';

/** Seconds until drops have come to rest. */
const DROPPING = 2.1;

const POPUP = 'equipPop';

/** Pieces that drop on the main line wait for the player to decide about them. Meanwhile the fight stands still. */
export class Decisions {
  readonly spoils: Spoils;

  constructor(readonly battle: LevelBattle) {
    this.spoils = new Spoils(battle);
  }

  takeSpoils(rewards: Rewards, from: Vec3): void {
    this.spoils.take(rewards, from);
    if ((rewards.equips ?? []).length > 0) this.battle.scheduleOnce(this.offerDrops, DROPPING);
  }

  offerDrops = (): void => EquipView.instance?.offerDrops();

  /** The player asks for them. */
  showDrops(): void {
    const screen = EquipView.instance;
    // The next one may still be on its way out of its box.
    if (!screen?._inOpenningBox) screen?.presentDrop(playerData.equip.getEquipSlot0Id()[0]);
  }

  viewOpened = (name: string): void => {
    if (name === POPUP) this.battle.pause.hold('decision');
  };

  viewClosed = (name: string): void => {
    const { isAuto, pause } = this.battle;
    if (name !== POPUP || !pause.isFor('decision')) return;
    // Who closes it without a decision has had enough.
    if (isAuto && playerData.equip.getEquipSlot0().length > 0) EquipView.instance?.autoRun.stop();
    pause.release('decision');
  };
}
