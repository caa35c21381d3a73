/*
 * Ranks the pets of the running game by damage in a panel that slides in and out. A timer reads
 * the game's damage once a second, but only while the list is active. A tap moves the whole node
 * sideways, and the arrows change over once the slide is done. Rows get the damage together with
 * the total and work out their own share.
 */
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { ScrollView } from '#engine/ui/scroll-view';
import { PetItem } from '#features/pets/cells/pet-item';
import { sysData } from '#state/sys-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { run } from '../run/td-game-data';

interface Entry {
  petId: number;
  damage: number;
  total: number;
}

/**
 * How far the panel moves, to the right when it opens and back by as much when it closes.
 */
const WAY = 280;
const SLIDE = 0.2;

/** Slides out from the side: which pets have dealt how much. */
export class TDHurtRank extends Component {
  scroll = ref(ScrollView);
  row = ref(Prefab);
  list = ref(Node);
  openArrow = ref(Node);
  closeArrow = ref(Node);
  #rows: XScrollView | null = null;
  #isMoving = false;
  #isShown = false;

  override start(): void {
    // The panel starts closed, in keeping with #isShown.
    this.list.active = false;
    this.closeArrow.active = false;
    this.#rows = new XScrollView(this.scroll);
    this.schedule(this.#refresh, 1);
    this.#refresh();
  }

  override onDestroy(): void {
    this.#rows?.destroy();
  }

  /**
   * An arrow function, since the timer is given it without its object.
   */
  #refresh = (): void => {
    const game = run()?.tdGameCtrl;
    if (!game || !this.list.active) return;
    const { damageCount, damageTotal: total } = game;
    const entries = [...damageCount].map(([petId, damage]): Entry => ({ petId, damage, total }));
    // The highest damage comes first. Equal damage is ordered by id, so that such rows do not swap
    // places from one second to the next.
    entries.sort((a, b) => b.damage - a.damage || a.petId - b.petId);
    this.#rows?.showRows(entries, this.row, TDHurtRankItem, (row, entry) => row.init(entry));
  };

  onclickShowHideRank(): void {
    // The slide is relative to where the node stands, so a second one begun midway would overlap
    // the first. Taps are ignored until it ends.
    if (this.#isMoving) return;
    this.#isMoving = true;
    this.#isShown = !this.#isShown;
    const isShown = this.#isShown;
    // Must come before #refresh, which does nothing while the list is inactive. When closing, the
    // list stays active until the slide is over, so it does not vanish on the way.
    if (isShown) this.list.active = true;
    this.#refresh();
    tween(this.node)
      .by(SLIDE, { x: isShown ? WAY : -WAY })
      .call(() => {
        this.closeArrow.active = isShown;
        this.openArrow.active = !isShown;
        this.list.active = isShown;
        this.#isMoving = false;
      })
      .start();
  }
}

export class TDHurtRankItem extends Component {
  pet = ref(PetItem);
  petName = ref(Label);
  bar = ref(ProgressBar);
  percent = ref(Label);

  init({ petId, damage, total }: Entry): void {
    const pet = sysData.sysPet.findById(petId);
    // Before any damage has been dealt the total is 0, and the share is taken as 0 instead of
    // dividing. With 300 of 1200 the bar stands at 0.25 and the text reads 25.00%.
    const part = total > 0 ? damage / total : 0;
    this.pet.node.active = pet !== undefined;
    if (pet) this.pet.initSynPreivew(pet, 0, 0);
    this.petName.text = pet?.name ?? '';
    this.bar.progress = part;
    this.percent.text = `${(part * 100).toFixed(2)}%`;
  }
}
