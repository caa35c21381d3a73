/*
 * Lets a player dig through a grid that moves down with the deepest hole, using pickaxes that are
 * made as time passes. A click, a tool or the automatic digging empties cells through take and
 * clear; then goDown drops the upper rows and fetches new ones from the grid module. All of this
 * works on player.mine, whose cells are replaced by copies when the grid moves, so a cell has to
 * be struck and read before goDown is called. Boxes of an event are no items: they are counted
 * before a cell is emptied and reported once for each request.
 */
import { BombId, DrillId, HammerId, MineralId } from '#features/mine/items';
import {
  COLUMNS,
  canClickMine,
  FIRST_ITEM,
  getBombCellList,
  isTreasure,
  lightFromAbove,
  litCells,
  MineType,
  ROWS,
  Tool,
} from '#features/mine/rules';
import type { MineCell } from '#messages/connector/home-res-handler';
import type { ItemChange } from '#messages/records/item-change';
import { systemUsed } from '#server/activities/system-use';
import { contextOf } from '#server/context';
import { bonusOn, type Context, type Feature, numbersIn, refuse, serve, type World } from '#server/feature';
import { change, give, giveAll, held, pay } from '#server/items';
import { isOpenTo } from '#server/open-functions';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { cardBonus, hasCard } from '#server/privilege-cards';
import { tables } from '#server/tables';
import { SystemActiveType } from '#state/public-def/activities';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { TaskConditionType } from '#state/public-def/tasks';
import { WHOLE } from '#state/utils/number-texts';
import { cellAt, firstGrid, rowAt } from './grid';

declare module '#server/players' {
  interface Player {
    /**
     * The cells lie row by row, COLUMNS to a row, and are empty until the mine is first looked at.
     */
    mine: {
      cells: MineCell[];
      /** Rows that lie above the grid. */
      gone: number;
      /** The cells that the client has lit, as it wants to have them back. Gone once the grid has moved. */
      light?: { top: number[]; all: string } | undefined;
      /**
       * The deepest row opened so far, counted from the surface and not from the top of the grid;
       * 0 before any digging.
       */
      depth: number;
      /** Since when the next pickaxe is made; 0 while there is no room for more. */
      time: number;
    };
  }
}

const { gaoziMax, gaoziTime } = tables.homeConfigRef;
const { RES_CARD } = PRIVILEGE_CARD_ID;
const { RES_RATE, RES_AUTO_MAX, RES_ITEM_MAX } = PRIVILEGE_EFFECT;

/** Rows that stay in sight above the deepest hole. */
const ABOVE = 4;

const mostOf = (player: Player): number => gaoziMax + cardBonus(player, RES_CARD, RES_ITEM_MAX);

/** Those that have been made since somebody looked; the first ones lie ready. */
function makePickaxes(player: Player, now: number): void {
  const { mine } = player;
  // Can be negative, since finds may lift a player above the maximum. Nothing is taken away then;
  // the making just stops.
  const room = mostOf(player) - held(player, HammerId);
  // An empty grid means that the mine was never looked at: the ground is made and the pickaxes are
  // filled up to the maximum.
  if (mine.cells.length === 0) {
    mine.cells = firstGrid(player);
    if (room > 0) change(player, HammerId, room);
  } else if (room > 0 && mine.time > 0) {
    // Only whole pickaxes count, and the time left over is kept. If one takes 600,000 and
    // 1,500,000 have passed, two are made and mine.time moves on by 1,200,000, which leaves
    // 300,000 towards the third. Once there is no more room the time becomes 0, and the next call
    // that finds room starts it at now.
    const made = Math.min(room, Math.floor((now - mine.time) / gaoziTime));
    if (made > 0) change(player, HammerId, made);
    mine.time = made < room ? mine.time + made * gaoziTime : 0;
  } else mine.time = room > 0 ? now : 0;
}

/** The client counts them up itself: whatever else it hears of them shall be right. */
function look(player: Player, { now }: World): void {
  if (!isTownsman(player) && isOpenTo(player, Functions.MINE)) makePickaxes(player, now);
}

/** Boxes of an event among some cells. */
const boxesIn = (cells: readonly MineCell[]): number =>
  cells.filter(({ reward = 0 }) => reward > 0 && reward < FIRST_ITEM).length;

/** All that a request opens are opened together. */
const openBoxes = (player: Player, boxes: number): void =>
  systemUsed(player, SystemActiveType.homeResBox, boxes);

/** What lay in a cell. Of the mineral, talents and the card make more. */
function take(player: Player, cell: MineCell): ItemChange[] {
  const { reward = 0, count = 0 } = cell;
  // Emptied before anything is given, so the same cell cannot give twice.
  Object.assign(cell, { reward: 0, count: 0 });
  // Ids below FIRST_ITEM are boxes or nothing, and put no item into the bag.
  if (reward < FIRST_ITEM) return [];
  // Each bonus is rounded up by itself: 5 minerals with two shares of a tenth give 5 + 1 + 1 = 7.
  const more = (share: number) => Math.ceil((count * share) / WHOLE);
  const bonus =
    reward === MineralId
      ? more(bonusOn(player, 'minerals', contextOf(player))) + more(cardBonus(player, RES_CARD, RES_RATE))
      : 0;
  return give(player, reward, count + bonus);
}

/** Nothing is left there. */
function clear(player: Player, cell: MineCell): ItemChange[] {
  const won = take(player, cell);
  // Treasures keep their type even when they are empty; what tells that they were taken is the
  // reward of 0.
  if (!isTreasure(cell.type)) cell.type = MineType.Mine_None;
  return won;
}

/** The grid follows the deepest hole. Gives the rows that have come. */
function goDown(player: Player, y: number, context: Context): MineCell[] {
  const { mine } = player;
  // Digging in a higher row never lowers the depth.
  mine.depth = Math.max(mine.depth, mine.gone + y);
  context.reach(TaskConditionType.value_homeResLevel, mine.depth);
  // With no rows gone and a hole in row 6, the depth is 6 and two rows go, which puts the hole
  // into row 4 of the grid.
  const rows = Math.max(0, mine.depth - mine.gone - ABOVE);
  if (rows === 0) return [];
  // The stored light belongs to cells by their index, and the indexes shift now.
  mine.light = undefined;
  // Has to be raised before the new rows are made, as their depth is counted from it. With two of
  // eight rows gone, the new rows 7 and 8 lie at depths 9 and 10.
  mine.gone += rows;
  const kept = mine.cells
    .slice(rows * COLUMNS)
    .map((cell, i) => ({ ...cell, x: (i % COLUMNS) + 1, y: Math.floor(i / COLUMNS) + 1 }));
  const fresh = Array.from({ length: rows }, (_, i) => {
    const row = ROWS - rows + i + 1;
    return rowAt(player, mine.gone + row, row);
  }).flat();
  mine.cells = [...kept, ...fresh];
  return fresh;
}

/** One blow of the pickaxe; treasures are only taken. */
function strike(player: Player, cell: MineCell): ItemChange[] {
  if (isTreasure(cell.type)) return clear(player, cell);
  const cost = pay(player, [HammerId, 1]);
  // Rock takes two blows and so two pickaxes: the first only turns it into cut rock and leaves
  // what lies in it, the second clears it like soil.
  if (cell.type !== MineType.Mine_Hard) return [...cost, ...clear(player, cell)];
  cell.type = MineType.Mine_Hard_Cut;
  return cost;
}

/** What a tool strikes. */
function areaOf(player: Player, x: number, y: number, item: number): MineCell[] {
  const { cells } = player.mine;
  // The assertion holds only as long as getBombCellList names places inside the grid.
  if (item === Tool.bomb) return getBombCellList(x, y).map(([cx, cy]) => cellAt(cells, cx, cy)!);
  if (item !== Tool.drill) refuse('no such tool');
  // A drill goes through the whole column from top to bottom, whatever y was asked for.
  return Array.from({ length: ROWS }, (_, i) => cellAt(cells, x, i + 1)!);
}

/**
 * The place in this list is the type that the client sends, less one, so the order matters. The
 * keys have to be spelled as in homeConfigRef.
 */
const ads = [
  { counter: CycleOperType.Day0_homeRes1, most: 'miningAdNunm1', award: 'miningAdNunm1award' },
  { counter: CycleOperType.Day0_homeRes2, most: 'miningAdNunm2', award: 'miningAdNunm2award' },
  { counter: CycleOperType.Day0_homeRes3, most: 'miningAdNunm3', award: 'miningAdNunm3award' },
] as const;

/** A mine that everybody digs for himself, ever deeper. */
export default {
  needs: Functions.MINE,
  begin(player, context) {
    player.mine ??= { cells: [], gone: 0, depth: 0, time: 0 };
    look(player, context);
  },
  asked: look,
  services: [
    serve('connector.homeResHandler.onResInfo', player => {
      const { cells, depth, time, light } = player.mine;
      return {
        cell: cells,
        depth,
        time,
        flushtime: gaoziTime,
        gaoziMax: mostOf(player),
        ...(light && { infos: light.top.map(state => ({ state })), allstate: light.all }),
      };
    }),
    serve('connector.homeResHandler.onCellRecord', ({ mine }, { infos, allstate }) => {
      const states = numbersIn(allstate);
      // There must be one state for each cell of the present grid. The text itself is then kept as
      // it came and sent back by onResInfo.
      if (states.length !== mine.cells.length || states.some(state => state > 1)) refuse('another mine');
      mine.light = { top: infos.map(({ state = 0 }) => Math.min(1, state)).slice(0, COLUMNS), all: allstate };
      return {};
    }),
    serve('connector.homeResHandler.onClick', (player, { x, y }, context) => {
      const cell = cellAt(player.mine.cells, x, y) ?? refuse('no such cell');
      if (!canClickMine(cell)) refuse('nothing there');
      const boxes = boxesIn([cell]);
      const cost = strike(player, cell);
      // Counts what the blow has really opened: a box under rock is still there after the first
      // blow, so the difference is 0 until the second.
      openBoxes(player, boxes - boxesIn([cell]));
      // Read before goDown, which may put copies in place of the cells.
      const { type, reward, count } = cell;
      const isOpen = type !== MineType.Mine_Hard_Cut;
      const fresh = isOpen ? goDown(player, y, context) : [];
      // If this blow was the first to make room, the time for the next pickaxe starts here.
      makePickaxes(player, context.now);
      const { depth, time } = player.mine;
      return { type, reward, count, depth, cost, time, cell: fresh };
    }),
    serve('connector.homeResHandler.onUseTool', (player, { x, y, item }, context) => {
      if (!cellAt(player.mine.cells, x, y)) refuse('no such cell');
      const area = areaOf(player, x, y, item).filter(canClickMine);
      if (area.length === 0) refuse('nothing there');
      const cost = pay(player, [item === Tool.bomb ? BombId : DrillId, 1]);
      // These places belong to the grid as it was before goDown moves it.
      const changeList = area.map(cell => ({ row: cell.y, col: cell.x }));
      // Counted before clear empties the cells. A tool clears rock at once and costs no pickaxe,
      // which is why strike is not used.
      openBoxes(player, boxesIn(area));
      const reward = area.flatMap(cell => clear(player, cell));
      const newRow = goDown(player, Math.max(...area.map(cell => cell.y!)), context);
      return { changeList, depth: player.mine.depth, cost, reward, newRow };
    }),
    serve('connector.homeResHandler.onAuto', (player, _, context) => {
      if (!hasCard(player, RES_CARD)) refuse('not without the card');
      const { mine } = player;
      let lit = lightFromAbove(mine.cells, mine.depth);
      const changes: ItemChange[] = [];
      let boxes = 0;
      const most = cardBonus(player, RES_CARD, RES_AUTO_MAX);
      // Treasures cost no pickaxe but do use up one of the rounds. Pickaxes found on the way can
      // be used at once.
      for (let i = 0; i < most && held(player, HammerId) > 0; i++) {
        // Treasures first, then the lowest.
        const cells = mine.cells.filter((cell, index) => lit[index] && canClickMine(cell));
        // Cells lie row by row, so the last one is in the lowest row that can be reached.
        const next = cells.find(({ type }) => isTreasure(type)) ?? cells.at(-1);
        if (!next) break;
        boxes += boxesIn([next]);
        changes.push(...strike(player, next));
        boxes -= boxesIn([next]);
        // Cut rock is still closed: the light stays as it is, and the cell can be struck again in
        // a later round.
        if (next.type === MineType.Mine_Hard_Cut) continue;
        const { length } = goDown(player, next.y!, context);
        // As many cells have gone at the top as have come below, so cutting that many flags off
        // the front keeps the others in step with their cells.
        lit = litCells(mine.cells, lit.slice(length));
      }
      if (changes.length === 0) refuse('no pickaxe');
      openBoxes(player, boxes);
      // They may have held the same as the treasures.
      const cost = changes.map(each => ({ ...each, newAmount: held(player, each.itemId ?? 0) }));
      makePickaxes(player, context.now);
      const infos = lit.slice(0, COLUMNS).map(isLit => ({ state: Number(isLit) }));
      return { cell: mine.cells, depth: mine.depth, time: mine.time, infos, cost };
    }),
    serve('connector.homeResHandler.onAdReward', (player, { type }) => {
      const { counter, most, award } = ads[type - 1] ?? refuse('no such video');
      const seen = player.cycles[counter] ?? 0;
      // The counter goes up only when a reward is given, so a refused request costs no turn.
      if (seen >= tables.homeConfigRef[most]) refuse('no more today');
      player.cycles[counter] = seen + 1;
      return { reward: giveAll(player, [tables.homeConfigRef[award]]) };
    }),
  ],
} satisfies Feature;
