/*
 * Lets the player try on and wear the looks of one piece of equipment. `init` has to run first: it
 * finds the worn look, fills the list with the usual look and all others, and draws the hero. The
 * cells hold a reference to the view and share its current choice, and `slots` supplies what
 * differs between weapon, hat and robe. When the worn look changes, an event refreshes the cells
 * in place.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { loadUIRole, setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { OcclusionView } from '#ui/views/view-object';
import { LookCell, type LookList } from './look-cell';
import { __ImageBtnType, type Look, slots } from './look-slots';

/** Where a look comes from that the player lacks, by its `skinType`. */
const sources = ['', '抽取', '进阶', '活动'];

/** A look of a piece of equipment. */
export class EquipImageItem extends LookCell {
  text_label = ref(Label);

  override setUsed(): void {
    const { data } = this;
    // The usual look has no data and is therefore never locked.
    this.lock.active = !!data && !slots[this.type]!.isAvailable(data);
    // A look without a known source, or the usual one, shows no text.
    this.text_label.text = sources[data?.exterior?.skinType ?? 0] ?? '';
  }
}

/** How weapon, hat or robe can look, opened from the piece that is worn there. */
export class EquipImageView extends OcclusionView implements LookList {
  bg = ref(Sprite);
  icon = ref(Sprite);
  model_node = ref(Node);
  name_label = ref(Label);
  use_btn = ref(Node);
  used_btn = ref(Node);
  lock_node = ref(Node);
  /** The usual look first. */
  content = ref(RowList);
  type: SkinType = SkinType.weapon;
  /**
   * The place in the list, where 0 is the usual look; `cliclindex` beside it holds the id of the
   * look.
   */
  index = 0;
  data: Look | null = null;
  cliclindex = 0;

  override onLoad(): void {
    overallEventTarget.on('SkinSetChange', this.upClickActive, this);
  }

  init(type: SkinType): void {
    const slot = slots[type]!;
    const looks = slot.looks();
    this.type = type;
    const worn = slot.worn();
    // A worn id that is not among the looks counts as the usual one, so both `index` and
    // `cliclindex` become 0.
    this.data = looks.find(({ id }) => id === worn) ?? null;
    this.cliclindex = this.data?.id ?? 0;
    // One more than the place in `looks`, because the list begins with the usual look: the third
    // look, at 2, has index 3.
    this.index = this.data ? looks.indexOf(this.data) + 1 : 0;
    this.content.showRows([null, ...looks], EquipImageItem, (cell, look, index) => {
      cell.view = this;
      cell.init(type, index, look);
    });
    this.initModel();
  }

  initModel(): void {
    const { data, type } = this;
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    // For the usual look the slot may name what to wear; if it names nothing, the hero keeps what
    // `equipSkinSet` gives.
    const wears = data?.wears ?? slots[type]!.usual?.();
    // The look is spread last, so it replaces that part of the hero's present model and leaves the
    // others.
    void loadUIRole({ ...playerData.getNewModel(roleType, equipSkinSet), ...wears }, this.model_node);
    this.name_label.text = data?.name ?? '默认装扮';
    // Hats are too small to be seen on the hero.
    for (const { node } of [this.bg, this.icon]) node.active = !!data;
    // The plate depends on the quality of the look; without a picture for it the sprite is not
    // changed.
    const plate = data && sysData.sysEquip.fingColorId(data.quality)?.bottom;
    if (plate) void setSprite(this.bg, DRD.icon.equipQuality + plate);
    if (data) void setSprite(this.icon, DRD.icon.equipIcon + data.icon);
  }

  upClickActive = (): void => {
    // Goes over the cells that exist instead of filling the list anew, which leaves the player's
    // choice alone.
    for (const cell of this.content.node.getComponentsInChildren(EquipImageItem)) {
      cell.setclickActive();
      cell.setUsed();
    }
  };

  /**
   * At most one of the three nodes shows, since each is compared with the same state.
   */
  initBtnNode(state: __ImageBtnType): void {
    this.use_btn.active = state === __ImageBtnType.use;
    this.used_btn.active = state === __ImageBtnType.used;
    this.lock_node.active = state === __ImageBtnType.lock;
  }

  async onclickUse(): Promise<void> {
    // Hands over the id of the look, with 0 standing for the usual one.
    await slots[this.type]!.wear(this.cliclindex);
  }
}
