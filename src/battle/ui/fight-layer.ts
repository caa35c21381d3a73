import { ScreenLayer } from '#engine/field/camera';
import { screen } from '#engine/screen';

/** As large as the visible screen, so that what lies on it can be pinned to its edges. */
export class FightLayer extends ScreenLayer {
  override follow(): void {
    this.node.setSize(screen.visibleWidth, screen.visibleHeight);
    super.follow();
  }
}
