/*
 * Fills the views of the fairies with made-up but plausible data, so that each can be shown on its
 * own. Most samples first put the player into the same state and then hand the view its data
 * before showing it. The main view needs more: a board that has been built, fairies on it, terms
 * and gold.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { GridPlaceMapCom } from '../board/grid-place-map-com';
import { TFInfoType } from '../fight/events';
import { TFFightMgr } from '../fight/tf-fight-mgr';
import { TFFightTermMgr } from '../state/tf-fight-term-mgr';
import { TFSpriteData } from '../state/tf-sprite-data';
import type { GridPlaceFightView } from '../views/grid-place-fight-view';
import type { TFAddInfoView } from '../views/tf-add-info-view';
import type { TFAttributeView } from '../views/tf-attribute-view';
import { TFBookView } from '../views/tf-book-view';
import type { TFInfoMainView } from '../views/tf-info-main-view';
import type { TFMainView } from '../views/tf-main-view';
import type { TFResultFail } from '../views/tf-result-fail';

/** Who stands where: kind, level and cell. */
const STAGE = [
  [303, 3, 11],
  [101, 2, 12],
  [102, 2, 15],
  [104, 4, 21],
  [203, 1, 17],
  [106, 3, 18],
  [105, 2, 23],
] as const;

/**
 * Used anew by each sample that reads the player's state, so they can be shown in any order. What
 * was kept of an earlier run is cleared, and the line-up set, before the new run begins.
 */
function prepare(): void {
  own({ 1006: 12_345 });
  const { tfGameData } = playerData;
  Object.assign(tfGameData, { copyLevel: 12, copyWave: 8, waveIndex: 33 });
  tfGameData.haloList = [303, 101, 102, 104, 203, 106].map((id, pos) => ({ id, pos }));
  tfGameData.kvRecord.clear();
  tfGameData.beginRun();
}

/**
 * A function and not a list, because each showing needs pieces with new ids.
 */
const onStage = () =>
  STAGE.map(([type, level, anchorIndex]) =>
    Object.assign(playerData.tfGameData.pieces.getSpriteByType(type, level), {
      id: playerData.tfGameData.getNewId(),
      anchorIndex,
    }),
  );

const samples = {
  tfMainView: async (view: TFMainView) => {
    prepare();
    // The chapter is set before the view is shown, and the fairies come only after that, once the
    // board exists.
    const fight = view.getComponent(TFFightMgr)!;
    fight.setCurChapter(12);
    view.show();
    const board = view.getComponent(GridPlaceMapCom)!;
    // It is built in one of the next frames, however long they take.
    while (board.mapOpenMarking.length === 0) await new Promise<void>(resolve => board.scheduleOnce(resolve));
    for (const info of onStage()) board.onSprite(board.createSprite(info), info.anchorIndex);
    board.arranged();
    for (const row of sysData.sysTFGame.haloElfTermRef.slice(0, 6))
      TFFightTermMgr.instance.selectTerm({ id: row.id, ref: row, effectId: row.effectId });
    // The amount is a change, not a new total: prices are passed to the same call with a minus.
    fight.updateInfo(TFInfoType.Gold, 12_345);
    // Tells the views to read everything again, now that terms and gold have changed.
    overallEventTarget.emit('TFUpdateAllInfo');
  },
  tfInfoMainView: (view: TFInfoMainView) => {
    prepare();
    view.show();
  },
  'tf/book': (page: Node) => {
    prepare();
    page.active = true;
    page.getComponent(TFBookView)!.setData();
  },
  tfAttributeView: (view: TFAttributeView) => {
    prepare();
    // Without a `ref` the halo counts as having no stars, so this piece needs no place in the
    // line-up.
    view.setData(new TFSpriteData({ type: 106, level: 5 }));
    view.show();
  },
  tfAddInfoView: (view: TFAddInfoView) => {
    prepare();
    // Rows start at level 1, so index 0 is the first level.
    view.setData(sysData.sysTFGame.haloElfRef.get(203)![0]!);
    void view.show();
  },
  tfTermSelectView: (view: { show(): void }) => {
    prepare();
    view.show();
  },
  tfTermTipsView: (view: { show(): void }) => {
    prepare();
    for (const row of sysData.sysTFGame.haloElfTermRef.slice(0, 9))
      TFFightTermMgr.instance.selectTerm({ id: row.id, ref: row, effectId: row.effectId });
    view.show();
  },
  gridPlaceFightView: (view: GridPlaceFightView) => {
    view.setData(12, 12);
    view.show();
  },
  tfRewardPreview: (view: { show(): void }) => view.show(),
  tfResultFail: (view: TFResultFail) => {
    // The cast switches off the type check for this object, so fields that the view comes to need
    // must be added here by hand.
    view.setData({ chapter: 12, wave: 10, maxWave: 15, damage: 12_345_678 } as never);
    view.show();
  },
} satisfies Samples;

/**
 * The keys become full paths: `tf/book` turns into `tactical_fairies/view/tf/book`.
 */
export default Object.fromEntries(
  Object.entries(samples).map(([key, fill]) => [`tactical_fairies/view/${key}`, fill]),
) as Samples;
