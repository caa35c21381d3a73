/*
 * Plays the fight without a person, through the hand, the land and the views that a player would
 * use. Before a wave, the board is worked on one move at a time until no move is left and the gold
 * is too low for new offers. The wave itself then runs in frames that are stepped by hand, with a
 * turn of the event loop wherever promises have to settle.
 */
import { game } from '#engine/game';
import type { Node } from '#engine/node';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { GridPlaceHelper } from '../board/grid-place-helper';
import type { GridPlaceMapCom } from '../board/grid-place-map-com';
import { TFInfoType } from '../fight/events';
import type { TFFightMgr } from '../fight/tf-fight-mgr';
import { TFTermSelectView } from '../views/tf-term-select-view';

const FRAME = 1 / 60;
const LONGEST = 240;

/**
 * Stepping a frame is synchronous, so promise callbacks get to run only when the loop is given a
 * turn like this.
 */
const turn = () => new Promise<void>(resolve => setImmediate(resolve));

/** Drops a fairy on a cell, as a finger would. */
function dropAt(board: GridPlaceMapCom, node: Node, cell: number): void {
  board.hand.pickUpSprite(node.worldPosition);
  board.hand.putDownSprite(board.nodeFloorContainer.toWorld(GridPlaceHelper.placeOf(cell)), false);
}

/**
 * Returns after one merge, because the drop may change the very list that is being walked; the
 * caller simply asks again. Pairs come up in both orders, so a fairy from the tray is dropped on
 * its match on the board, while two that are both in the tray are left alone.
 */
function mergeOne(board: GridPlaceMapCom): boolean {
  const { hand, nodeSprites } = board;
  for (const a of nodeSprites)
    for (const b of nodeSprites) {
      if (a === b || !hand.canMerge(board.infoOf(a), board.infoOf(b))) continue;
      const { anchorIndex } = board.infoOf(b);
      if (anchorIndex === -1) continue;
      dropAt(board, a, anchorIndex);
      return true;
    }
  return false;
}

const cellsAt = (board: GridPlaceMapCom, node: Node, anchor: number) =>
  GridPlaceHelper.getShapeIndex(anchor, board.infoOf(node).shapes);

const allCells = Array.from({ length: GridPlaceHelper.Col * GridPlaceHelper.Row }, (_, i) => i);

/** Where it is free, or in place of one that is worth less. */
function placeOne(board: GridPlaceMapCom): boolean {
  const ids = board.getMapSpriteIds();
  const levelOf = (id: number) =>
    board.nodeSprites.map(node => board.infoOf(node)).find(info => info.id === id)?.level ?? 0;
  for (const node of board.getElfList()) {
    const { level } = board.infoOf(node);
    // The check for length matters: `every` is true for an empty list, so a cell where the shape
    // does not fit would pass both searches below.
    const fitting = allCells.filter(cell => {
      const cells = cellsAt(board, node, cell);
      return cells.length > 0 && board.isFloorOpen(cells);
    });
    const free = fitting.find(cell => cellsAt(board, node, cell).every(each => ids[each] === 0));
    // An empty cell counts as level 0, so a shape may cover free and weaker cells together: level
    // 3 may go over a level 1 and a gap. Equal levels do not qualify, which keeps two fairies from
    // replacing each other without end.
    const worse = fitting.find(cell => cellsAt(board, node, cell).every(each => levelOf(ids[each]!) < level));
    const goal = free ?? worse;
    if (goal === undefined) continue;
    dropAt(board, node, goal);
    return true;
  }
  return false;
}

function layTile(board: GridPlaceMapCom): boolean {
  const { land } = board;
  for (const node of board.getTileList()) {
    // A tile must have an open cell beside at least one of its own, besides being allowed on the
    // land.
    const goal = allCells.find(cell => {
      const cells = cellsAt(board, node, cell);
      const isBeside = cells.some(each =>
        GridPlaceHelper.besides(each).some(next => board.mapOpenMarking[next]),
      );
      return cells.length > 0 && land.canTempTileOn(cells) && isBeside;
    });
    if (goal === undefined) continue;
    land.pickUpTile(node.worldPosition);
    land.putDownTile(board.nodeFloorContainer.toWorld(GridPlaceHelper.placeOf(goal)));
    land.confirmTile();
    return true;
  }
  return false;
}

/** Merges what can be merged, lays all tiles, fills the island, and buys new offers with the rest. */
export function prepare(fight: TFFightMgr): void {
  const { board } = fight;
  const { refreshMana } = sysData.sysHalo.haloParameter;
  // A limit on the moves, so that preparing ends even if some move keeps succeeding without
  // changing anything.
  for (let step = 0; step < 300; step++) {
    // One move per step, and merging is tried again after each: it frees cells before anything is
    // placed.
    if (mergeOne(board) || layTile(board) || placeOne(board)) continue;
    if (fight.info.gold < refreshMana) return;
    fight.updateInfo(TFInfoType.Gold, -refreshMana);
    board.refreshNewSprite();
  }
}

function chooseTerm(): void {
  const view = viewManage.layer0.children.flatMap(node => node.getComponent(TFTermSelectView) ?? [])[0];
  if (!view || view.node.ending) return;
  // The sort works on a copy, and of equal qualities the first in the list wins.
  const [best] = [...view.getList()].sort((a, b) => b.ref.quality - a.ref.quality);
  if (best) view.termItemClick(best.ref);
}

/** Plays one wave. False when the island has fallen. */
export async function playWave(
  fight: TFFightMgr,
): Promise<{ isWon: boolean; seconds: number; lowest: number }> {
  const { wave } = fight.info;
  game.step(FRAME);
  game.step(FRAME);
  prepare(fight);
  // The start is not awaited, since the frames go on only through the steps in this loop.
  for (let i = 0; i < 200 && !fight.isFight; i++) {
    void fight.startWave();
    game.step(FRAME);
    await turn();
  }
  // Noted after the purchases, so that what prepare spent does not hide the gold that the wave
  // brings.
  const { gold } = fight.info;
  let seconds = 0;
  let lowest = 1;
  for (; fight.isFight && seconds < LONGEST; seconds += FRAME) {
    game.step(FRAME);
    if (fight.isFight && fight.info.maxHp > 0) lowest = Math.min(lowest, fight.info.hp / fight.info.maxHp);
    if (fight.isPause) {
      await turn();
      chooseTerm();
    } else if (fight.info.boots >= 60) fight.setBoost(true);
  }
  // Offers of terms may still open once the fight is over; they are answered here so that none is
  // left for the next wave.
  for (let i = 0; i < 10; i++) {
    game.step(FRAME);
    await turn();
    chooseTerm();
  }
  if (seconds >= LONGEST) throw new Error(`wave ${wave} does not end`);
  // Each wave that is won brings some.
  const isWon = fight.info.gold > gold;
  return { isWon, seconds: Math.round(seconds), lowest };
}
