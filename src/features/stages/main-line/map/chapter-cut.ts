import { ffManage } from '#battle/field/ff-manage';
import { resources } from '#engine/bundles';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { ChapterItem } from './chapter-item';

/** Stages of a chapter, and chapters of a map. */
const TEN = 10;
const BEFORE_FIRST = 10_000;

const placeOf = (number: number): number => number % TEN || TEN;

/** Seconds before the map fades, and for that. */
const PAUSE = 0.3;
const FADE = 0.3;

/** How far the map is moved towards its upper or lower half. */
const SHIFT = 50;
const LOWER_HALF = 4;

/** Shows on the map how the hero walks into the next chapter; the fight is hidden meanwhile. */
export class ChapterCut extends ViewObject {
  content = ref(Node);
  item_pref = ref(Prefab);
  txt_name = ref(Label);
  closeCallback: (() => void) | null = null;
  /** The chapter that he enters. */
  curChapter = 0;

  initData(left: number, entered: number): void {
    const { sysLevel } = sysData;
    const { stageId = 0 } = playerData.role._roleData;
    ffManage.hideFF();
    this.curChapter = entered;
    const { name, reelMap } = sysLevel.getLordLevelReelRef(sysLevel.getlordLevelChapterRef(entered).refId);
    this.txt_name.text = `${name}-${sysLevel.getChapterId(stageId)}-${placeOf(stageId - BEFORE_FIRST)}`;
    const board = this.#board;
    board.closeCallback = () => this.call_back();
    board.setData(placeOf(left), placeOf(entered), `sprite/battle/${reelMap}`);
    const place = entered % TEN;
    this.content.setPosition(0, place >= 1 && place <= LOWER_HALF ? SHIFT : -SHIFT);
  }

  get #board(): ChapterItem {
    const node = this.content.children[0] ?? instantiate(this.item_pref);
    if (!node.parent) this.content.addChild(node);
    return node.getComponent(ChapterItem)!;
  }

  /** The hero has arrived. */
  call_back(): void {
    ffManage.showFF();
    tween(this.node)
      .delay(PAUSE)
      .to(FADE, { opacity: 0 })
      .call(() => this.onClose())
      .start();
  }

  onClose(): void {
    this.close();
  }

  /** However it ends, the fight goes on. */
  override onDestroy(): void {
    ffManage.showFF();
    this.closeCallback?.();
  }
}

const VIEW = 'view/stages/chapter_cut';

/** Resolves once the hero is there; at once if there is no map to be had. */
export async function showWay(left: number, entered: number): Promise<void> {
  if ((await resources.load('prefab', VIEW)) instanceof Error) return;
  await new Promise<void>(resolve => {
    const opened = viewManage.open(VIEW, view => {
      view.closeCallback = resolve;
      view.initData(left, entered);
    });
    void opened.then(view => view ?? resolve());
  });
}
