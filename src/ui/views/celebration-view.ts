import { getSecond } from '#state/utils';
import { FullScreenView } from './full-screen-view';

/** Seconds for which a finger that was busy with something else cannot close the view. */
const STAYS = 2;

/** Presents something that is worth a moment. `init` of each one begins with `hold`. */
export class CelebrationView extends FullScreenView {
  override hasFreeFoot = true;
  /** When it was filled; 0 before. */
  _canCloseDt = 0;

  protected hold(): void {
    this._canCloseDt = getSecond();
  }

  onclickClose(): void {
    if (this._canCloseDt > 0 && getSecond() - this._canCloseDt >= STAYS) this.close();
  }
}
