/*
 * Opens the shared page of looks on advanced wings by handing it `wingLooks` as its kind on load.
 */
import { ref } from '#engine/refs';
import { OwnLooksPage } from '#features/advanced-looks/own-looks-page';
import { FullScreenView } from '#ui/views/full-screen-view';
import { wingLooks } from './wing-looks';

/** The player's advanced wings. */
export class WingAdvanceView extends FullScreenView {
  looks = ref(OwnLooksPage);

  override onLoad(): void {
    this.looks.kind = wingLooks;
  }
}
