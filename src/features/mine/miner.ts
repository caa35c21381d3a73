import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { loadUIRoleModel } from '#state/utils';
import { PACE, STEP } from './mine-grid';

const PICK = 'pick';
/** Seconds to the next cell that he hits. */
const LEAP = 0.16;

/** Hears the mark of the clip on the model. */
export class MinerArm extends Component {
  struck: () => void = () => {};

  hit(): void {
    const { struck } = this;
    this.struck = () => {};
    struck();
  }
}

/** The player's hero with a pickaxe. */
export class Miner extends Component {
  body = ref(Node);
  #arm: MinerArm | null = null;

  override start(): void {
    void this.#dress();
  }

  async #dress(): Promise<void> {
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    const { model } = playerData.getNewModel(roleType, equipSkinSet);
    const node = await loadUIRoleModel(DRD.model.role + model, '', null, this.body, 0, PICK);
    if (node) this.#arm = node.addComponent(MinerArm);
  }

  /** Goes beside the cell and hits it; `struck` runs with the blow. */
  strike(cell: Vec2, struck: () => void): void {
    const side = cell.x < this.node.x ? 1 : -1;
    stopTweens(this.node);
    this.body.setScale(-side, 1);
    tween(this.node)
      .to(LEAP, { x: cell.x + side * 74, y: cell.y - 50 }, 'quadOut')
      .call(() => this.#hit(struck))
      .start();
  }

  #hit(struck: () => void): void {
    const clips = this.#arm?.getComponent(ModelView)?.clips;
    if (!this.#arm || !clips?.play('dig')) {
      struck();
      return;
    }
    this.#arm.struck = struck;
    clips.once('finished', () => {
      // A blow that was cut short counts, too.
      this.#arm?.hit();
      if (!this.node.ending) clips.play('await');
    });
  }

  /** With the ground that moves up. */
  rise(rows: number): void {
    tween(this.node)
      .by(PACE * rows, { y: STEP.y * rows }, 'sineInOut')
      .start();
  }
}
