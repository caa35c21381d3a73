/*
 * Lets the player page through the chapters, look at their bosses and rewards, pick favourite
 * races and start a run. What shows hangs on the index of the selected chapter: paging changes it
 * and then draws the chapter afresh. The chosen races are kept here, but written by the select
 * view, which then calls updateSelectPet. Entering loads the main view, puts the covered nodes to
 * sleep and closes this view; when the main view closes, the nodes wake and the entrance may be
 * opened again.
 */
import { application } from '#engine/application';
import { bundleOf } from '#engine/bundles';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { pointAt } from '#features/guide/guide-mask';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { GuideType, HELP_VIEW_ID } from '#state/public-def/functions';
import { ToplistType } from '#state/public-def/ranks';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { getServerOpenDay, openHelpWindow } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent, ViewObject } from '#ui/views/view-object';
import type { TDChapterRow } from '../rows';
import { PRACTICE } from '../run/earned';
import { progress } from '../run/progress';
import { TDGameData } from '../run/td-game-data';
import { BUNDLE, openAsScene, openInRun } from './open';
import { showRewards } from './show-rewards';
import { TDBossItem } from './td-boss-item';
import { TDPetItem } from './td-pet-item';

const Box = { open: 'box/open', closed: 'box/closed' };
/**
 * Stands for no open bubble, since the boxes count from 0.
 */
const NONE = -1;
/** From one box to the next. */
const BOX_TOP = 44;

const Led = { here: 3, entered: 4 };

/** The chapters, what they bring, and the way into a run. */
export class TDEntranceView extends ViewObject {
  chapterTitle = ref(Label);
  boss = ref(TDBossItem);
  prevBtn = ref(Node);
  nextBtn = ref(Node);
  practice = ref(Label);
  rewardBar = ref(ProgressBar);
  waveLabels = refs(Label);
  boxes = refs(Sprite);
  /** A tap anywhere but on the boxes closes the bubble. */
  bubbleSheet = ref(Node);
  bubble = ref(Node);
  bubbleBody = ref(Node);
  bubbleTitle = ref(Label);
  bubbleItems = ref(Node);
  propItem = ref(Prefab);
  slots = refs(TDPetItem);
  gotoBtn = ref(Node);
  testNode = ref(Node);
  testBox = ref(EditBox);

  /**
   * Types of the chosen pets in the order of choice; the slots show them by position.
   */
  selectRace: number[] = [];
  extraSummonCount = 0;
  #chapters: readonly TDChapterRow[] = [];
  #selected = 0;
  #bubble = NONE;

  /**
   * Needs an index within the list. init sets it from the progress and #choose refuses those
   * outside.
   */
  get #chapter(): TDChapterRow {
    return this.#chapters[this.#selected]!;
  }

  init(): void {
    this.#chapters = [...sysData.sysTowerDefend.tdChapterConfig];
    // Chapters count from 1 and the list from 0, so chapter 3 is at index 2.
    this.#selected = progress.chapter - 1;
    this.extraSummonCount = playerData.role.getTaskConditions(TaskConditionType.total_extractCompanionNew);
    this.testNode.active = application.development;
    this.#showChapter();
    this.updateSelectPet();
    this.#guide();
  }

  /** A run may have been noted meanwhile. */
  override refresh(): void {
    // Unlike init this keeps the selected chapter and only draws it again.
    this.#showChapter();
  }

  #showChapter(): void {
    const { id, levelAward } = this.#chapter;
    // The last wave with an extraAward is taken as that of the boss.
    const bossWave = sysData.sysTowerDefend
      .getTowerDefendWaveConfigs(id)
      ?.findLast(({ extraAward }) => extraAward !== undefined);
    if (bossWave) void this.boss.init(bossWave);
    this.prevBtn.active = this.#selected > 0;
    this.nextBtn.active = this.#selected < this.#chapters.length - 1;
    this.chapterTitle.text = `第${id}关`;
    this.practice.text = progress.isReached(id) ? '' : PRACTICE;
    const passed = progress.wavesOf(id);
    // The last reward whose wave has been passed, or -1 for none; the waves must rise for this to
    // hold. With rewards at waves 10, 20 and 30 and 25 waves passed it is 1, so the first two
    // boxes are open.
    const reached = levelAward.findLastIndex(([wave]) => wave <= passed);
    // Three rewards span the bar: index 0 gives 0, 1 gives 0.5 and 2 gives 1. The lower bound
    // catches the -0.5 that comes of no reward.
    this.rewardBar.progress = Math.max(0, reached / 2);
    for (const [i, [wave]] of levelAward.entries()) {
      this.waveLabels[i]!.text = `${wave}波`;
      void TDGameData.setTDSprite(this.boxes[i], i <= reached ? Box.open : Box.closed);
    }
    // An open bubble would still tell of the chapter shown before.
    this.onclickHideBubble();
  }

  onclickPrevChapter(): void {
    this.#choose(this.#selected - 1);
  }

  onclickNextChapter(): void {
    this.#choose(this.#selected + 1);
  }

  #choose(index: number): void {
    // Steps before the first or past the last chapter end here.
    if (!this.#chapters[index]) return;
    this.#selected = index;
    this.#showChapter();
  }

  // What waves bring

  onclickChapterGiftIcon(_event: unknown, box: string): void {
    // The number of the box comes as text and must be turned into a number to be compared with
    // #bubble and used as an index.
    const index = Number(box);
    // A second tap on the same box closes its bubble.
    if (this.#bubble === index) {
      this.onclickHideBubble();
      return;
    }
    const [wave, group] = this.#chapter.levelAward[index]!;
    this.#bubble = index;
    this.bubble.active = this.bubbleSheet.active = true;
    this.bubbleTitle.text = `第${wave}波通关奖励`;
    showRewards(this.bubbleItems, this.propItem, sysData.sysTowerDefend.awardOf(group));
    // The box and the bubble lie under different parents, so the place of the box is taken in
    // world coordinates and brought into those of the bubble.
    const { x, y } = this.bubble.fromWorld(this.boxes[index]!.node.worldPosition);
    this.bubbleBody.setPosition(x, y + BOX_TOP);
  }

  onclickHideBubble(): void {
    this.#bubble = NONE;
    this.bubble.active = this.bubbleSheet.active = false;
  }

  onclickChapterRewardPreview(): void {
    openInRun('towerDefendChapterRewardPreview', view => {
      view.show();
      view.init();
    });
  }

  // Races

  updateSelectPet(): void {
    for (const [i, slot] of this.slots.entries()) {
      // Only the first pet of a race stands for it. A slot beyond the chosen races asks for type
      // 0; if no pet comes back, the slot shows its add mark.
      const [pet] = sysData.sysPet.getPetListByType(this.selectRace[i] ?? 0);
      slot.init(pet);
      slot.setAddActive(!pet);
      slot.hideText();
      // The pet in the slot does not matter here: a tap opens the choice of races.
      slot.setClickCallback(() => this.onclickSelectPetView());
    }
  }

  onclickSelectPetView(): void {
    openInRun('towerDefendPetSelectView', view => {
      view.show();
      view.init(this);
    });
  }

  onclickEffectPreview(): void {
    openInRun('towerDefendEffectPreview', view => {
      view.show();
      view.init(this.extraSummonCount, this);
    });
  }

  onclickHelp(): void {
    openHelpWindow(HELP_VIEW_ID.towerDefend);
  }

  onclickRank(): void {
    viewManage.open(DRD.viewObject.commonRank, view => {
      view.type = ToplistType.copyCompanion;
    });
  }

  // The run

  onclickEnter(): void {
    const { day } = this.#chapters[progress.chapter - 1]!;
    // With a day of 5, day 4 still gives the tip and day 5 lets the player in.
    if (getServerOpenDay() < day) {
      viewManage.showTips(`开服${day}天后解锁`);
      return;
    }
    // Both are read before the load, so paging while it is under way does not change which chapter
    // is started.
    const chapter = this.#chapter;
    const { extraSummonCount } = this;
    openAsScene('towerDefendMainView', view => {
      // Nobody sees them, and they need not go on.
      const covered = viewManage.layer0.children.filter(({ active }) => active);
      // Remembered in a list, so that afterwards only nodes which were active before are woken.
      for (const node of covered) node.active = false;
      view.show();
      viewManage.removeAllViewObjects();
      view.init(chapter, extraSummonCount);
      // Comes after view.init, because close looks for a running game before it releases the
      // bundle. The views were just removed, so this one may be gone already.
      if (this.valid) this.close();
      view.setEventCallback(event => {
        if (event !== ViewEvent.close) return;
        // The covered nodes wake before the entrance opens, and they do so even if the run does
        // not lead back to it.
        wake(covered);
        if (view.leadsBack) openEntrance();
      });
    });
  }

  #guide(): void {
    // The pointer shows at this one step of the guide only; a tap on the button moves the guide
    // on, so it does not come again.
    if (playerData.guideData[GuideType.towerDefend] !== Led.here) return;
    const tapped = () => playerData.setGuideData(GuideType.towerDefend, Led.entered);
    pointAt(this.gotoBtn, { view: this, tapped });
  }

  /** For those who build the game. */
  testProgress(): void {
    const role = playerData.role._roleData;
    // Empty text, 0 or anything that is no number counts as chapter 1. The role data gets a new
    // copyLevel, and init then reads the progress anew.
    role.copyLevel = { ...role.copyLevel, [FbId.towerDefend]: Number(this.testBox.text) || 1 };
    this.init();
  }

  /** Who leaves takes nothing with him; a run goes on with all that there is. */
  override close(): void {
    super.close();
    if (!TDGameData.instance?.tdGameCtrl?.valid) this.deleteBundle();
  }

  /** Lets go of all pictures and models of the tower defence. */
  deleteBundle(): void {
    bundleOf(BUNDLE).releaseAll();
  }
}

function wake(nodes: readonly Node[]): void {
  // A node may have been destroyed during the run and must then be left alone.
  for (const node of nodes) if (node.valid) node.active = true;
}

export function openEntrance(): void {
  openAsScene('towerDefendEntranceView', view => {
    view.show();
    view.init();
  });
}
