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
import { ROWS } from './rules';

const PICK = 'pick';
/** Seconds to the next place from which he strikes. */
const LEAP = 0.16;
/** To the bottom of a shaft that the drill has made. */
const CLIMB = 0.6;
/** From the middle of a cell to its ground, and to somebody in front of it. */
const FEET = 54;
const ASIDE = 74;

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

  /** With his feet on the ground of a cell. */
  standIn({ x, y }: Vec2): void {
    stopTweens(this.node);
    this.node.setPosition(x, y - FEET);
  }

  /** Hits a cell from the hole beside it, or from in front of it where there is none; `struck` runs with the blow. */
  strike(cell: Vec2, hole: Vec2, struck: () => void): void {
    const isInFront = hole.x === cell.x && hole.y === cell.y;
    const side = cell.x < this.node.x ? 1 : -1;
    const x = isInFront ? cell.x + side * ASIDE : hole.x;
    stopTweens(this.node);
    if (cell.x !== x) this.body.setScale(cell.x < x ? -1 : 1, 1);
    tween(this.node)
      .to(LEAP, { x, y: hole.y - FEET }, 'quadOut')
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

  /** With the ground that moves up. Whom it would carry out of sight climbs down to `hole`. */
  rise(rows: number, hole: Vec2): void {
    const y = this.node.y + STEP.y * rows;
    const rising = tween(this.node).to(PACE * rows, { y }, 'sineInOut');
    const top = STEP.y * (ROWS / 2 - 1);
    if (y > top) rising.to(CLIMB, { x: hole.x, y: hole.y - FEET }, 'sineInOut');
    rising.start();
  }
}
