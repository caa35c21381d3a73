/*
 * Runs one position of the line-up: its pet, its marks, and what a tap or a drag does. `init`
 * stores the entry and the page, and `state` derives from them what a tap means at that moment, so
 * `onclickButton` needs no state of its own. The page carries out replacing, details and drops,
 * while taking a pet down goes straight to the line-up. A separate component records the touches
 * on its node.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import { localTime } from '#startup/clock';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { sysData } from '#state/sys-data';
import { loadUItModelByPet, setSprite } from '#state/utils';
import { CommonTouchMoveItem } from '#ui/common/controls/common-touch-move-item';
import { viewManage } from '#ui/views/view-manage';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import type { Companion } from '../companion';
import { takePetDown } from '../line-up';
import type { PetSchemeEntry } from '../pet-data';

/**
 * Numbers from 1 up, because `onclickButton` takes 0 to mean that no action was given.
 */
export const _PetPos = { reduce: 1, change: 2, this: 3, non: 4, lock: 5, replace: 6 } as const;
type State = (typeof _PetPos)[keyof typeof _PetPos];

/** A position of the line-up with its pet. */
export class PetPosNode extends Component {
  addnode = ref(Node);
  masknode = ref(Node);
  bg = ref(Sprite);
  /** Takes taps as long as there is no pet, which takes them itself. */
  free = ref(Button);
  emptybg = ref(SpriteFrame);
  /** Holds the model. */
  icon = ref(Node);
  /** What a finger carries away. */
  moveIcon = ref(Sprite);
  reduce = ref(Node);
  change = ref(Node);
  /** Marks of the one that fights and of those that assist. */
  zhan = ref(Node);
  zhu = ref(Node);
  moveItem = ref(CommonTouchMoveItem);
  petStarItem = ref(PetStarItem);
  petLockTips = ref(Label);
  petView: Companion | null = null;
  /**
   * Stands for an empty position until `init` brings the real one; id 0 means no pet.
   */
  entry: PetSchemeEntry = { iPos: 0, id: 0, iSId: 0 };

  init(entry: PetSchemeEntry, page: Companion): void {
    const { sysPet, sysEquip } = sysData;
    // Compared before the fields are overwritten below. The model is loaded only for another pet
    // or on the first call, so refreshing a position does not load it again.
    const isNew = entry.id !== this.entry.id || this.petView === null;
    const pet = sysPet.findById(entry.id);
    const { type: isOpen, optips } = sysPet.unlockPetPos(entry.iPos);
    this.entry = entry;
    this.petView = page;
    this.addnode.active = !pet && isOpen;
    this.masknode.active = !pet && !isOpen;
    // A pet outranks the lock: where one stands, neither the mask nor the hint shows, even if the
    // position counts as closed.
    this.petLockTips.text = pet || isOpen ? '' : optips;
    this.reduce.active = pet !== undefined;
    this.free.interactable = !pet;
    this.zhan.active = pet !== undefined && entry.iPos === 1;
    this.zhu.active = pet !== undefined && entry.iPos > 1;
    // `changeid` is above 0 while the page has a pet waiting to be swapped in.
    this.change.active = pet !== undefined && page.changeid > 0;
    const star = sysPet.starOf(entry.id);
    this.petStarItem.node.active = star > 0;
    this.petStarItem.init(star);
    const plate = sysEquip.fingColorId(pet?.quality ?? 0)?.bottom;
    // Begun for both branches, as the empty frame is set directly and not through `setSprite`.
    beginLoad(this.bg.node);
    if (plate) void setSprite(this.bg, DRD.icon.equipQuality + plate);
    else this.bg.frame = this.emptybg;
    this.moveItem.node.active = pet !== undefined;
    if (isNew) this.#showModel(pet?.id ?? 0);
    if (!pet) return;
    void setSprite(this.moveIcon, DRD.icon.peticon + pet.icon);
    this.moveItem.picture = this.moveIcon.node;
    // There is no list to scroll here, hence null. The tap is passed in because `free` is switched
    // off while a pet is present.
    this.moveItem.init(
      null,
      () => true,
      this.#tapped,
      place => page.dropPet(pet.id, place),
    );
  }

  #showModel(petId: number): void {
    if (petId > 0) void loadUItModelByPet(petId, this.icon);
    else {
      beginLoad(this.icon);
      // With no pet there is no load to replace the old model, so it is removed by hand.
      this.icon.destroyAllChildren();
    }
  }

  get state(): State {
    const { id, iPos } = this.entry;
    // The order matters: an empty closed position stays locked even during a swap. With a swap
    // under way, an open position gives `replace` whether or not it holds a pet.
    if (id === 0 && !sysData.sysPet.unlockPetPos(iPos).type) return _PetPos.lock;
    if (this.petView?.changeid) return _PetPos.replace;
    return id > 0 ? _PetPos.this : _PetPos.non;
  }

  /**
   * An arrow field keeps `this` when handed over as a callback, and drops the result.
   */
  #tapped = (): void => void this.onclickButton();

  /** Without a `kind`, as the position is. */
  onclickButton(_event?: unknown, kind = ''): unknown {
    const { id, iPos } = this.entry;
    const page = this.petView;
    // `kind` comes as text: "1" takes the pet down, while an empty one becomes 0 and falls back to
    // the state.
    const action = Number(kind) || this.state;
    if (action === _PetPos.reduce) return takePetDown(id);
    // Both lead to the same swap; one comes from the state, the other from a `kind`.
    if (action === _PetPos.replace || action === _PetPos.change) page?.replaceAt(iPos);
    else if (action === _PetPos.this) page?.openDetails(id);
    else if (action === _PetPos.lock) viewManage.showTips(sysData.sysPet.unlockPetPos(iPos).optips);
    else viewManage.showTips('请在列表中选择宠物上阵');
    return undefined;
  }
}

/** Milliseconds between two moves after which a finger no longer counts as held. */
const REST = 1000;

/** Remembers where and when its node was touched, and whether it is held. */
export class PetPosTouch extends Component {
  startPos: Vec2 = { x: 0, y: 0 };
  startTime = 0;
  endPos: Vec2 = { x: 0, y: 0 };
  endTime = 0;
  movetype = true;
  #lastMove = 0;

  override onEnable(): void {
    // The handlers are arrow fields, so `onDisable` can remove the very same functions.
    this.node.on('touch-start', this.#started);
    this.node.on('touch-move', this.#moved);
    this.node.on('touch-end', this.#ended);
    this.node.on('touch-cancel', this.#ended);
  }

  override onDisable(): void {
    this.node.off('touch-start', this.#started);
    this.node.off('touch-move', this.#moved);
    this.node.off('touch-end', this.#ended);
    this.node.off('touch-cancel', this.#ended);
  }

  #started = ({ x, y }: TouchEvent): void => {
    this.startPos = { x, y };
    this.startTime = localTime();
    // Lets the first move be measured from the touch itself.
    this.#lastMove = this.startTime;
  };

  #moved = (): void => {
    const now = localTime();
    // A rest is noticed only with the next move: moves at 400 and 1500 ms lie 1100 apart and end
    // the hold, while exactly 1000 does not. It then stays ended until the finger lifts.
    if (now - this.#lastMove > REST) this.movetype = false;
    this.#lastMove = now;
  };

  #ended = ({ x, y }: TouchEvent): void => {
    this.endPos = { x, y };
    this.endTime = localTime();
    // Ready for the next touch; whoever wants to know about this one has to ask before this runs.
    // A cancelled touch ends the same way.
    this.movetype = true;
  };
}
