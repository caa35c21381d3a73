/*
 * Shows one decoration in the yard and lets the player carry it to another spot. setData has to
 * come first, because it sets the id and hides the buttons and the ground that carry then shows.
 * While it is carried, each touch move turns the finger's point into an area and an offset, kept
 * in one private place record. The confirming button sends that record to the server, and done is
 * called when the carrying is over.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import { Sprite } from '#engine/ui/sprite';
import type { PracticeDecoration } from '#messages/records/practice';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { areas, canStand } from '../rules';
import { RoomKind } from '../shown-room';

const CAN = '#23fa08';
const CANNOT = '#fa3a12';
/** Seconds for which a standing one has to be held. */
const HOLD = 1;

/** A decoration in the yard: it stands there, or the player carries it about. */
export class PraticeDecoMove extends Component {
  decoIcon = ref(Sprite);
  /** The ground that it takes. */
  grid = ref(Sprite);
  buttons = ref(Node);
  id = 0;
  /** Somebody has held it long enough to take it up. */
  held: (() => void) | null = null;
  /** It stands again, or has been put away. */
  done: () => void = () => {};
  #keepPoint: PracticeDecoration = {};
  #isCarried = false;

  override onLoad(): void {
    this.node.on('touch-start', this.#touched, this);
    this.node.on('touch-move', this.#moved, this);
    this.node.on('touch-end', this.#left, this);
    this.node.on('touch-cancel', this.#left, this);
  }

  setData(id: number): void {
    this.id = id;
    const picture = sysData.sysHome.getPratiseDecoraConf(id)?.mapIcon;
    void setSprite(this.decoIcon, picture ? `${DRD.icon.pratice}deco/${picture}` : '');
    this.buttons.active = this.grid.node.active = false;
  }

  stand(place: PracticeDecoration): void {
    // Areas count from 1, so pos 1 reads areas[0]; a pos without an area, such as 0, falls back to
    // the origin.
    const { x = 0, y = 0 } = areas[(place.pos ?? 1) - 1] ?? {};
    this.#keepPoint = place;
    this.node.setPosition(x + (place.x ?? 0), y + (place.y ?? 0));
  }

  carry(place: PracticeDecoration): void {
    this.#isCarried = true;
    this.buttons.active = this.grid.node.active = true;
    this.stand(place);
    this.#look();
  }

  get #canStand(): boolean {
    return canStand(this.#keepPoint, playerData.pratice.standingIn(RoomKind.own));
  }

  #look(): void {
    this.grid.color = this.#canStand ? CAN : CANNOT;
  }

  #touched = (): void => {
    // Letting go within the second unschedules the callback, so a short tap does nothing.
    if (this.held && !this.#isCarried) this.scheduleOnce(this.#hold, HOLD);
  };

  #hold = (): void => this.held?.();

  #left = (): void => this.unschedule(this.#hold);

  #moved = (event: TouchEvent): void => {
    if (!this.#isCarried) return;
    const point = event.placeIn(this.node.parent!);
    const [x, y] = [Math.trunc(point.x), Math.trunc(point.y)];
    this.node.setPosition(x, y);
    // The same point, measured from the middle of each area: x 130 in an area at x 100 becomes 30,
    // and stand adds the 100 again.
    const at = areas.map((area, i) => ({ id: this.id, pos: i + 1, x: x - area.x, y: y - area.y }));
    const all = playerData.pratice.standingIn(RoomKind.own);
    // The first area that accepts it wins. Otherwise the record keeps no pos, though the picture
    // still follows the finger.
    this.#keepPoint = at.find(place => canStand(place, all)) ?? { id: this.id };
    this.#look();
  };

  async onClickBtn(_event: unknown, choice: string): Promise<void> {
    const { pos = 0, x, y } = this.#keepPoint;
    if (choice === '1') {
      if (!this.#canStand) {
        viewManage.showTips('位置无法摆放');
        return;
      }
      // After a failed request the buttons stay, so that he can try again; a choice other than '1'
      // ends the carrying without asking the server.
      if (!(await playerData.pratice.placeDecoration(this.id, pos, x, y))) return;
    }
    if (this.valid) this.done();
  }
}
