/*
 * Begins a run with four kinds of fairy, loads the main view into it, and fills the board by hand
 * before the wave starts. When the promise resolves, the fight is running and can be measured
 * without either side dying out.
 */
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { viewManage } from '#ui/views/view-manage';
import { BUNDLE, GridPlaceHelper } from '../board/grid-place-helper';
import { TFFightMgr } from '../fight/tf-fight-mgr';
import type { TFMainView } from '../views/tf-main-view';

const KINDS = [303, 103, 104, 102];
/** Far more than anybody deals with. */
const LASTING = 1e12;

/** The last wave of the last chapter, against an island that is full of fairies. */
export default async function fullIsland(): Promise<void> {
  const { tfGameData } = playerData;
  tfGameData.haloList = KINDS.map((id, pos) => ({ id, pos }));
  tfGameData.beginRun();
  const view = await new Promise<TFMainView>(resolve =>
    viewManage.loadWithin(BUNDLE, DRD.viewObject.tfMainView, resolve),
  );
  const fight = view.getComponent(TFFightMgr)!;
  fight.setCurChapter(30);
  view.show();
  await new Promise(resolve => setTimeout(resolve, 200));
  const { board } = fight;
  board.mapOpenMarking = GridPlaceHelper.initMap.map(() => 1);
  for (const cell of board.mapOpenMarking.keys()) {
    const type = KINDS[cell % KINDS.length]!;
    // Kind and level both repeat every four cells, so each kind has one level: cell 5 gets 103 at
    // level 2, and 303 is at level 1 wherever it stands.
    const info = tfGameData.pieces.getSpriteByType(type, 1 + (cell % 4));
    // A shape of one cell lets neighbouring cells be filled without overlap.
    Object.assign(info, { id: tfGameData.getNewId(), shapes: [[0, 0]] });
    board.onSprite(board.createSprite(info), cell);
  }
  board.arranged();
  fight.info.wave = fight.info.maxWave;
  fight.monsterWave = [];
  await fight.startWave();
  // Nobody falls, on either side.
  for (const coming of fight.monsterWave) coming.extra = { hp: LASTING, atk: 0 };
}
