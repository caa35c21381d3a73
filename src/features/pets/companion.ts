/*
 * Draws the current line-up, the list of pets and the red dots, and turns taps and drops into
 * changes of the line-up. `init` draws everything; later events redraw the part they touch.
 * `changeid` carries a pet from `isChangeNode` to `replaceAt`, and placing by tap or by drop both
 * end in `deployPet`. `_redPointPetList` is a snapshot that keeps new pets marked after the server
 * has been told that they were seen.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { Vec2 } from '#engine/vec3';
import { CCError } from '#startup/cc-log';
import { gameApi, replyOf } from '#startup/game-api';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getLocalStorage, getPosHaveNode, revealNum, setLocalStorage, showRedPoint } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { pointAt } from '../guide/guide-mask';
import { PetListRow } from './cells/pet-list-row';
import { PetPosNode } from './cells/pet-pos-node';
import { joinPets, tellNothingToJoin } from './compound/compound-pets';
import { deployPet, repairLineUp } from './line-up';

/** Once "1", the player has seen the suggested line-ups. */
const SEEN = 'suggestPet';

interface FilledView extends ViewObject {
  init(): void;
}

/** A page of the pet view. */
export abstract class PetPage extends Component {
  /** Runs each time the page is shown. */
  abstract init(): void;
}

/** The line-up of pets, and all that the player has. */
export class Companion extends PetPage {
  /** The positions in their order. */
  posNode = refs(PetPosNode);
  scroll = ref(ScrollView);
  petitem = ref(Prefab);
  /** Of the line-up in use. */
  optionlabel = ref(Label);
  haveattr = ref(Label);
  /** All line-ups. */
  optionNode = ref(Node);
  /** What the line-up is worth. */
  usedtype = ref(Node);
  /** Asks for the position that a waiting pet shall take. */
  change = ref(Node);
  craft_btn = ref(Node);
  used_btn = ref(Node);
  up_btn = ref(Node);
  codex_btn = ref(Node);
  suggest_btn = ref(Node);
  /** What the tutorial points at. */
  guideNode = ref(Node);

  /** The pet that waits for a position, 0 for none. */
  changeid = 0;
  /**
   * Made by the first `initScrollView`, reused by later ones and destroyed together with the page.
   */
  xScrollView: XScrollView | null = null;
  /** Pets that are not new; the others stay so until the player leaves the page. */
  _redPointPetList: number[] | null = null;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    // These change who stands where, not which pets the list holds, so the rows are refreshed in
    // place instead of being built again.
    for (const event of ['PetUpAll', 'PetUsed', 'PetReduce', 'PetChangeiCurScheme'] as const) {
      on(event, this.#lineUpChanged);
    }
    // The handlers passed by name are arrow fields, so they keep `this` when something else calls
    // them.
    on('PetChangeName', this.initOptionLabel);
    on('upCodex', this.initBtn);
    watchDots(this, this.initBtn);
    // The fight under the view may bring some.
    on('BagItemChange', ({ id }) => sysData.sysPet.findById(id) && this.scheduleOnce(this.#petsChanged));
    // Runs the full `init`, which also drops a pet that waits for a position.
    on('SkillOrPetUpdate', () => this.init());
  }

  override onDisable(): void {
    // With the snapshot gone, the next time the list is filled it takes a new one, and pets seen
    // on this visit lose their mark.
    this._redPointPetList = null;
  }

  override onDestroy(): void {
    this.xScrollView?.destroy();
  }

  init(): void {
    // Also draws the positions, through `initTopNode`, so `init` has no call of its own for them.
    this.falseChangeNode();
    this.initOptionLabel();
    this.initScrollView();
    showRedPoint(this.suggest_btn, this.checkSuggestRed());
    // The hint needs both the right tutorial step and at least one pet that could be deployed.
    if (isTutored() && sysData.sysPet.sortPet().length > 0) pointAt(this.guideNode, { desId: 111 });
  }

  // What shows

  initTopNode = (): void => {
    // Entries and position nodes are matched by index; a node without an entry is hidden.
    const entries = playerData.pet.getIScheme();
    for (const [i, position] of this.posNode.entries()) {
      const entry = entries[i];
      position.node.active = entry !== undefined;
      if (entry) position.init(entry, this);
    }
    // The figure is asked for with the pet of the first entry, or with id 0 when the line-up has
    // no entries.
    const power = playerData.pet.getNowAnyAttr(entries[0]?.id ?? 0);
    this.haveattr.text = `伤害系数 ${revealNum(AttrNames.pet_coe, power, true)}`;
  };

  initOptionLabel = (): void => {
    const { pet } = playerData;
    this.optionlabel.text = pet.getSchemeName(pet.petdata.iCurScheme);
  };

  initScrollView(): void {
    this.xScrollView ??= new XScrollView(this.scroll);
    this.flushPetScrollView();
  }

  flushPetScrollView(): void {
    const pets = sysData.sysPet.getSortPetList();
    const { petdata } = playerData.pet;
    // Must be taken before `#markSeen` empties `rpList`. With pets 3, 4 and 5 and `rpList` [5],
    // the snapshot is [3, 4], so 5 counts as new. A pet 6 won during the visit is missing from it
    // too and counts as new as well.
    this._redPointPetList ??= pets.flatMap(({ id }) => (petdata.rpList.includes(id) ? [] : [id]));
    this.xScrollView?.showRows(pets, this.petitem, PetListRow, (row, pet, index) =>
      row.init(pet, index, this),
    );
    this.initBtn();
    // Not awaited: the list is on screen while the request is still under way.
    void this.#markSeen();
  }

  initBtn = (): void => {
    const { cratf, used, up, codex } = sysData.sysPet.isRedTitle();
    this.codex_btn.active = sysData.sysFuncOpen.hasScreen(Functions.PET_HANDBOOK);
    showRedPoint(this.craft_btn, cratf);
    showRedPoint(this.used_btn, used);
    showRedPoint(this.up_btn, up);
    showRedPoint(this.codex_btn, codex);
  };

  /**
   * Refreshes the rows that exist under the scroll content, and leaves the snapshot and the new
   * marks alone.
   */
  #lineUpChanged = (): void => {
    this.initTopNode();
    this.initOptionLabel();
    for (const row of this.scroll.content.getComponentsInChildren(PetListRow)) row.refresh();
  };

  /**
   * A field rather than an inline function, so every item event hands `scheduleOnce` the same
   * function object.
   */
  #petsChanged = (): void => this.flushPetScrollView();

  // New pets

  isNew(petId: number): boolean {
    // Compares with false because without a snapshot the expression is undefined, and then no pet
    // counts as new.
    return this._redPointPetList?.includes(petId) === false;
  }

  async #markSeen(): Promise<void> {
    // The local list is emptied after the call has come back; if the call throws, the marks remain
    // for the next visit.
    await gameApi.petApi.onCompanionRedPoint(0);
    playerData.pet.petdata.rpList = [];
  }

  // Buttons

  async onclickButton(_event: unknown, kind: string): Promise<void> {
    // Not only `change`: whoever does something else no longer looks for a position.
    if (this.changeid > 0) this.falseChangeNode();
    const actions: Record<string, () => unknown> = {
      usedAny: () => this.#deployBest(),
      option: () => toggle(this.optionNode),
      usedType: () => toggle(this.usedtype),
      craft: () => this.#joinAll(),
      codex: () => sysData.sysFuncOpen.goHome(Functions.PET_HANDBOOK),
      upgradePreview: () => openFilled(DRD.viewObject.petUpgratePreview),
      petPreview: () => openFilled(DRD.viewObject.petAllPreview),
      petSuggestLineView: () => {
        openFilled(DRD.viewObject.petSuggestLineupView);
        setLocalStorage(SEEN, '1');
        showRedPoint(this.suggest_btn, false);
      },
    };
    // A `kind` that is not in the table does nothing beyond ending the wait for a position.
    await actions[kind]?.();
  }

  checkSuggestRed(): boolean {
    // A missing entry counts as not seen, so the dot shows until the suggestions have been opened
    // once on this storage.
    return getLocalStorage(SEEN) !== '1';
  }

  async #deployBest(): Promise<void> {
    const { pet } = playerData;
    // Read before the request, so the answer is stored under the line-up it was asked for even if
    // the player switches meanwhile.
    const iSId = pet.petdata.iCurScheme;
    const chosen = sysData.sysPet.sortPet();
    if (chosen.length === 0) {
      viewManage.showTips('没有同伴可以上阵');
      return;
    }
    const result = await gameApi.petApi.usedPetUpAll(iSId, chosen);
    const { infos } = replyOf(result) ?? {};
    // An answer without placements counts as a failure and leaves the line-up alone. Fields that
    // are absent from a placement are read as 0.
    if (infos?.length) pet.usedPet(infos.map(({ iPos = 0, id = 0 }) => ({ iPos, id, iSId })));
    else CCError('一键上阵失败', result);
    this.setGuide7();
  }

  /**
   * Just prepares the preview; the request is passed along as a function and is not sent until the
   * player agrees.
   */
  #joinAll(): void {
    const { sysPet } = sysData;
    if (sysPet.getAllPetCanSynType().length === 0) {
      tellNothingToJoin();
      return;
    }
    const { allSynCosePet, allSynNewPet } = sysPet.onKeySynAllPet();
    joinPets(allSynCosePet, allSynNewPet, () => gameApi.petApi.setPetCompoundAll(), this);
  }

  checkStagePetIsVaild(): Promise<void> {
    return repairLineUp();
  }

  openDetails(petId: number): void {
    // The place in the same sorted order that the list shows, or -1 for a pet that is not in it.
    const index = sysData.sysPet.getSortPetList().findIndex(({ id }) => id === petId);
    const pet = sysData.sysPet.findById(petId);
    if (!pet) return;
    viewManage.open(DRD.viewObject.petDetails, view => view.init(pet, index, this));
  }

  // Replacing

  /** The pet waits for the position that the player taps. */
  isChangeNode(petId: number): void {
    // Set before the positions are redrawn, because they are given this page and can read the
    // waiting pet from it.
    this.changeid = petId;
    this.change.active = true;
    this.initTopNode();
  }

  falseChangeNode(): void {
    this.changeid = 0;
    this.change.active = false;
    this.initTopNode();
  }

  replaceAt(position: number): void {
    // Copied first, since `falseChangeNode` sets `changeid` back to 0. A tap with no pet waiting
    // therefore deploys nothing.
    const petId = this.changeid;
    this.falseChangeNode();
    if (petId > 0) void deployPet(petId, position);
  }

  /** A pet that was carried to a place of the screen. */
  dropPet(petId: number, place: Vec2): void {
    // Hidden positions are left out, so a pet can't land on one that the line-up does not have.
    const position = this.posNode.find(({ node }) => node.active && getPosHaveNode(node, place));
    // A drop beside the positions, or on the one the pet already holds, sends no request.
    if (!position || position.entry.id === petId) return;
    const { type: isOpen, optips } = sysData.sysPet.unlockPetPos(position.entry.iPos);
    if (isOpen) void deployPet(petId, position.entry.iPos);
    else viewManage.showTips(optips);
  }

  setGuide7(): void {
    // The check keeps a player who is already past these steps from being set back to step 4.
    if (isTutored()) playerData.setGuideData(GuideType.Pet, 4);
  }
}

/** Between the first summoned pet and the first line-up. The home screen leads here in between. */
function isTutored(): boolean {
  // A player without a stored step counts as 0 and so as not in the tutorial.
  const step = playerData.guideData[GuideType.Pet] ?? 0;
  return step === 2 || step === 3;
}

const toggle = (node: Node): void => {
  node.active = !node.active;
};

/**
 * For views whose `init` takes no arguments; the path has to name such a view, as the type of
 * `view` is just asserted here.
 */
function openFilled(path: string): void {
  viewManage.open(path, (view: FilledView) => view.init());
}
