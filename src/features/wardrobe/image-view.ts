/*
 * Lists the looks of one kind as cells and shows the chosen one on the hero or as a picture.
 * `initView` rebuilds the list for a kind, taking its looks and rules from `slots`; the cells then
 * write `index`, `data` and `cliclindex` here when tapped and call back for the preview and the
 * redraw. Wearing goes through the slot, and the screen follows when `SkinSetChange` arrives.
 * Model changes are merged into `modeldata`, so a part stays on the hero until another change
 * names it.
 */
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import type { ModelLook } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import { loadUIRole, showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { ImageItem1 } from './image-item';
import type { LookList } from './look-cell';
import { LookPicture } from './look-picture';
import { __ImageBtnType, type Look, slots } from './look-slots';
import { ImageBtnNode } from './type-buttons';

/** The wardrobe: the hero tries on what he has, and wears it for all to see. */
export class ImageView extends FullScreenView implements LookList {
  model_node = ref(Node);
  picture = ref(LookPicture);
  name_label = ref(Label);
  use_btn = ref(Node);
  used_btn = ref(Node);
  unused_btn = ref(Node);
  lock_node = ref(Node);
  text_label = ref(Label);
  btnnode = ref(ImageBtnNode);
  /** In the order of `dressTabRef`. */
  tabs = refs(Toggle);
  view1 = ref(Node);
  content1 = ref(Node);
  view2 = ref(Node);
  content2 = ref(Node);
  item1 = ref(Prefab);
  item2 = ref(Prefab);
  item3 = ref(Prefab);

  type: SkinType = SkinType.weapon;
  index = 0;
  data: Look | null = null;
  cliclindex = 0;
  modeldata: ModelLook = { model: '', weapon: '', mount: '', god: '', wing: '' };
  #cells: ImageItem1[] = [];
  /** Counts the lists that were asked for; a model may arrive after the next one. */
  #turn = 0;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('SkinSetChange', this.#showWorn);
    on('SkinExpired', this.#showWorn);
    watchDots(this, this.isBtnNodeRed);
  }

  override start(): void {
    const { sysSet } = sysData;
    this.btnnode.view = this;
    // The kind opened last decides the tab; if its row is not found, the first tab does, and 1
    // when there are no tabs.
    const tab = sysSet.findById(sysSet.clickType)?.tab ?? sysSet.dressTabRef[0]?.id ?? 1;
    for (const [i, toggle] of this.tabs.entries()) {
      const row = sysSet.dressTabRef[i];
      toggle.node.active = row !== undefined;
      toggle.checked = row?.id === tab;
    }
    this.btnnode.init(tab, false);
    void this.initView(sysSet.clickType as SkinType);
  }

  // The list

  async initView(type: SkinType): Promise<void> {
    // Two quick taps take turns 1 and 2. When the load of turn 1 ends, `#turn` is already 2, so it
    // stops before adding its cells to the other kind's list.
    const turn = ++this.#turn;
    for (const list of [this.view1, this.view2]) list.active = false;
    for (const content of [this.content1, this.content2]) content.destroyAllChildren();
    // The nodes are destroyed above, and `#showWorn` may walk this array while the load below is
    // still running.
    this.#cells = [];
    this.type = type;
    this.index = 0;
    await this.loadUIRole();
    if (!this.valid || turn !== this.#turn) return;

    const slot = slots[type]!;
    const looks = slot.looks();
    // Has to come before `worn` is read, so that a bubble given just now is found as the worn one.
    if (type === SkinType.chat) giveFirstBubble(looks[0]);
    // Only equipment has a usual look, which stands before all others.
    const cells = slot.usual ? [null, ...looks] : looks;
    // `||` and not `??`, as a slot answers 0 for none. Careers with 0 worn and a `first` of 3
    // begin at the cell with id 3.
    const worn = slot.worn() || (slot.first?.() ?? 0);
    // A hat that is still worn from another career has no cell here.
    const isWorn = (look: Look | null) => (look?.id ?? 0) === worn;
    // With cells of ids [none, 1, 104] and 104 worn, the index is 2; with 0 worn, the usual look
    // matches at 0. A worn id without a cell gives -1, which is raised to 0.
    this.index = Math.max(0, cells.findIndex(isWorn));
    this.data = cells[this.index] ?? null;
    // Set before the cells are made: each compares itself with `cliclindex` in its `init`, and the
    // one that matches calls `initBtnNode`, which reads `data`.
    this.cliclindex = this.data?.id ?? 0;
    this.setview(slot.isWide ? 2 : 1);
    // Careers have a prefab of their own, yet share the wide list with kind 2.
    const kind = type === SkinType.role ? 3 : slot.isWide ? 2 : 1;
    for (const [i, look] of cells.entries()) this.createNode(kind, type, i, look);
    // Marks that are left belong to looks of other careers, which have no cell here.
    for (const id of playerData.role.skinredData[type] ?? []) playerData.role.removeSkinRed(type, id);
    this.initModel();
    // Making the cells has removed their marks, so the dots on buttons and tabs are worked out
    // again.
    this.isBtnNodeRed();
  }

  setview(list: 1 | 2): void {
    this.view1.active = list === 1;
    this.view2.active = list === 2;
  }

  createNode(kind: 1 | 2 | 3, type: SkinType, index: number, look: Look | null): void {
    const node = instantiate({ 1: this.item1, 2: this.item2, 3: this.item3 }[kind]);
    const cell = node.getComponent(ImageItem1)!;
    // `init` reads `view.cliclindex`, so the view must be there first.
    cell.view = this;
    cell.init(type, index, look);
    this.#cells.push(cell);
    (kind === 1 ? this.content1 : this.content2).addChild(node);
  }

  /**
   * The buttons need no call of their own: the chosen cell passes its state to `initBtnNode` from
   * `setclickActive`.
   */
  upClickActive(): void {
    for (const cell of this.#cells) {
      cell.setclickActive();
      cell.setUsed();
    }
  }

  /**
   * An arrow function, so that `this` holds when `watchDots` is handed the bare function. A tab
   * has a dot as soon as one of its kinds has one.
   */
  isBtnNodeRed = (): void => {
    const { sysSet } = sysData;
    this.btnnode.setRedActive();
    for (const [i, toggle] of this.tabs.entries()) {
      const types = sysSet.findByType(sysSet.dressTabRef[i]?.id ?? 0);
      showRedPoint(
        toggle.node,
        types.some(({ id }) => playerData.role.isRedByType(id)),
      );
    }
  };

  // The hero with the chosen look

  initModel(): void {
    const { data } = this;
    this.name_label.text = data?.name ?? '默认装扮';
    const { model, weapon, mount, god } = data?.wears ?? slots[this.type]?.usual?.() ?? {};
    // Kinds whose missing looks answer `tille` are those shown as pictures. For the rest the first
    // part that is not empty decides: a career with model '' and a weapon changes the weapon
    // alone. Hats have no parts, so the hero stays as he is.
    if (data?.dress && slots[this.type]?.whenMissing === __ImageBtnType.tille) this.changIcon(data);
    else if (model) void this.changeModel(model, weapon ?? this.modeldata.weapon);
    else if (weapon) void this.changeWeapon(weapon);
    else if (mount) void this.changHalo(mount);
    else if (god) void this.changeGod(god);
  }

  loadUIRole(): Promise<unknown> {
    const { roleType = 1, equipSkinSet } = playerData.role._roleData;
    return this.#tryOn(playerData.getNewModel(roleType, equipSkinSet));
  }

  changeModel(model: string, weapon: string): Promise<unknown> {
    return this.#tryOn({ model, weapon });
  }

  changeWeapon(weapon: string): Promise<unknown> {
    return this.#tryOn({ weapon });
  }

  changHalo(mount: string): Promise<unknown> {
    return this.#tryOn({ mount });
  }

  changeGod(god: string): Promise<unknown> {
    return this.#tryOn({ god });
  }

  #tryOn(change: Partial<ModelLook>): Promise<unknown> {
    this.picture.node.active = false;
    this.model_node.active = true;
    // `{ mount }` replaces the halo alone and leaves the weapon or body tried on before.
    this.modeldata = { ...this.modeldata, ...change };
    return loadUIRole(this.modeldata, this.model_node);
  }

  /** Titles, frames and bubbles show by themselves. */
  changIcon({ dress }: Look): void {
    this.model_node.active = false;
    this.picture.node.active = true;
    if (dress) this.picture.show(dress);
  }

  // What can be done with it

  initBtnNode(state: __ImageBtnType): void {
    const { use, used, unused, lock, tille } = __ImageBtnType;
    // `data` is the chosen look, whose text tells how to get it. An empty text counts as none, and
    // the lock below takes its place.
    const text = state === tille ? this.data?.dress?.text : undefined;
    this.use_btn.active = state === use;
    this.used_btn.active = state === used;
    this.unused_btn.active = state === unused;
    this.text_label.node.active = !!text;
    this.text_label.text = text ?? '';
    this.lock_node.active = state === lock || (state === tille && !text);
  }

  /** "1" wears the chosen look, "2" takes it off. */
  async onclickBtn(_event: unknown, action: string): Promise<void> {
    const { type, cliclindex } = this;
    playerData.role.removeSkinRed(type, cliclindex);
    // For the usual look `cliclindex` is 0, so wearing it takes the equipment look off. The result
    // is not needed here, as the redraw hangs on `SkinSetChange`.
    await slots[type]!.wear(action === '1' ? cliclindex : 0);
  }

  #showWorn = (): void => {
    this.btnnode.showWorn();
    this.upClickActive();
    // While a title, frame or bubble is on show the hero is not reloaded, because `#tryOn` would
    // hide the picture and bring the model back.
    if (!this.picture.node.active) void this.loadUIRole();
  };

  onclickTab(_event: unknown, data: string): void {
    const tab = sysData.sysSet.dressTabRef[Number(data)];
    if (!tab) return;
    this.btnnode.init(tab.id);
    void this.initView(sysData.sysSet.clickType as SkinType);
  }

  override getViewName(): string {
    return 'ImageView';
  }
}

/** Servers that have not given everybody the first bubble yet take it as worn. */
function giveFirstBubble(first: Look | undefined): void {
  const { role } = playerData;
  // Whoever has the first bubble keeps his choice: with 9001 as the first and unlocked, a worn
  // 9003 is not replaced.
  if (!first || role.getIsUnlock(SkinType.chat, first.id)) return;
  role.unlockSkin(SkinType.chat, first.id);
  role.setSkillType({ [SkinType.chat]: first.id });
}
