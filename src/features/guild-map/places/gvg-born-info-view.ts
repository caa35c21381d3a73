/*
 * Tells about the place where guilds set out and sends the player back there at a tap. init has to
 * come first, because the button needs the row and the main view that it keeps.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { setSprite } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import type { MapPlaceRow } from '../rows';
import type { GvgMainView } from '../screen/gvg-main-view';

/** Where guilds set out, and where their troops recover. */
export class GvgBornInfoView extends ViewObject {
  objectName = ref(Label);
  objectTipsName = ref(Label);
  objectTipsDetail = ref(Label);
  objectTipsEffe = ref(Label);
  cityWallIcon = ref(Sprite);
  #row!: MapPlaceRow;
  #view!: GvgMainView;

  init(row: MapPlaceRow, view: GvgMainView): void {
    this.#row = row;
    this.#view = view;
    this.objectName.text = row.name;
    this.objectTipsName.text = row.name;
    this.objectTipsDetail.text = row.des;
    // The table's amount already counts for five minutes and is not converted: 20 is shown as +20.
    this.objectTipsEffe.text = `+${row.personalSupplies}/5分钟`;
    void setSprite(this.cityWallIcon, DRD.icon.gvgArch + row.model);
  }

  onclickBackHome(): void {
    this.#view.gotoBorn(this.#row.id);
    this.close();
  }
}
