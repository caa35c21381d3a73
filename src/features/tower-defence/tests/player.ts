/*
 * Plays a whole run by itself: it steps the engine in fixed frames until the result view appears,
 * and reports victory, time, wave and the largest crowd. Between steps it takes boss cards, joins
 * pets, calls myth pets, and then enhances, summons or sells. Most moves use the same handlers as
 * the buttons, but enhance writes to the run's data directly. A run longer than the given limit
 * ends in an error.
 */
import { game } from '#engine/game';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { canJoin, nextQualityOf } from '../heroes/joining';
import type { TDHeroGrid } from '../heroes/td-hero-grid';
import { run, TDBagItem, TDEnhType } from '../run/td-game-data';
import type { TDMain } from '../run/td-main';
import { TDResultView } from '../run/td-result-view';
import { TDBossResultView } from '../summon/td-boss-result-view';

/** Frames of a slow device: a run takes a quarter of an hour. */
const FRAME = 1 / 15;

/**
 * Gives loading and other waiting work its turn between two frames; an already resolved promise
 * would let only microtasks through.
 */
const turn = () => new Promise<void>(resolve => setImmediate(resolve));

/**
 * Nodes without the component become empty lists and vanish in flatMap, so the result is the first
 * match or undefined.
 */
const found = <View extends ViewObject>(type: new () => View): View | undefined =>
  viewManage.layer0.children.flatMap(node => node.getComponent(type) ?? [])[0];

/** Plays a run as somebody would who joins what he can, summons, and enhances with the rest. */
export async function playRun(
  main: TDMain,
  isFast = false,
  most = 1600,
): Promise<{ isWon: boolean; seconds: number; wave: number; crowd: number }> {
  const { tdGameCtrl: field, tdSummonCtrl } = main;
  if (isFast) field.timeScale = 1.5;
  let seconds = 0;
  let crowd = 0;
  for (let frame = 0; seconds < most; frame++) {
    game.step(FRAME);
    seconds += FRAME;
    crowd = Math.max(crowd, field.liveCount);
    await turn();
    const result = found(TDResultView);
    if (result) return { isWon: result.won.active, seconds: Math.round(seconds), wave: run().waveNum, crowd };
    const cards = found(TDBossResultView);
    // Tried once in 15 frames, which is one second. While the cards are there, the next line keeps
    // every other move back.
    if (cards && frame % 15 === 0) cards.onclickTake();
    // Moves come on every eighth frame, about two in a second.
    if (cards || frame % 8 || field.pause) continue;
    if (joinOne(field.heroGrids)) continue;
    for (const pet of run().getAllCanCallPet()) {
      const { need, curr } = run().getCallMythCondition(pet.id);
      if (need === curr) main.tdGameUICtrl.callMyth(null, String(pet.id));
    }
    if (main.tdGameUICtrl.huntingBtn.active && field.liveCount < 10)
      main.tdGameUICtrl.onclickButton(null, '5');
    // Enhancing waits until three summons could be paid, and takes at most every second move,
    // since 16 is twice 8.
    if (
      run().amountOf(TDBagItem.SUMMON_COINS) >= 3 * tdSummonCtrl.price &&
      run().waveNum > 3 &&
      frame % 16 === 0
    )
      enhance();
    else if (!tdSummonCtrl.onclickSummon() && run().amountOf(TDBagItem.SUMMON_COINS) >= tdSummonCtrl.price)
      sellWorst(field.heroGrids);
  }
  throw new Error(`the run does not end; wave ${run().waveNum}, ${field.liveCount} monsters`);
}

function joinOne(grids: readonly TDHeroGrid[]): boolean {
  const grid = grids.find(each => each.heroCount === 3 && canJoin(each.gameCtrl, each.heroId));
  if (!grid) return false;
  const { checkHero } = grid.gameCtrl;
  // The grid has to be shown first, because onclickSynthesis takes no grid itself.
  checkHero.show(grid);
  checkHero.onclickSynthesis();
  return true;
}

function sellWorst(grids: readonly TDHeroGrid[]): void {
  // Quality decides and the number of pets breaks ties: three pets of quality 4 are worth 4.75,
  // one of quality 5 is worth 5.25.
  const worth = ({ heroId, heroCount }: TDHeroGrid) =>
    (sysData.sysPet.findById(heroId)?.quality ?? 0) + heroCount / 4;
  const [worst] = grids.filter(({ heroCount }) => heroCount > 0).sort((a, b) => worth(a) - worth(b));
  // The worst seat is kept if its pet has no next quality.
  if (!worst || !nextQualityOf(worst.heroId)) return;
  worst.gameCtrl.checkHero.show(worst);
  worst.gameCtrl.checkHero.onclickSell();
  worst.gameCtrl.checkHero.close();
}

/** As much for each quality as the pets there are worth. */
function enhance(): void {
  const order = [TDEnhType.RARE_PET, TDEnhType.EXCEL_PET, TDEnhType.LEGENDS_MYTHS_PET, TDEnhType.SUMMON_PROB];
  const { waveNum } = run();
  // Before wave 8 the odds come first, up to wave 13 the rare pets. From then on the remainder
  // rotates through the first three: wave 14 gives index 2, wave 15 index 0, wave 16 index 1.
  const type = waveNum < 8 ? order[3]! : order[waveNum < 14 ? 0 : waveNum % 3]!;
  const row = sysData.sysTowerDefend.tdEnhConfig.find(({ id }) => id === type)!;
  // Follows the same formula as the price in TDEnhItem.
  const price = row.consume[1] + row.up[1] * (run().levelOf(type) - 1);
  if (run().amountOf(row.consume[0]) < price || run().levelOf(type) >= 6) return;
  run().resultBagItem(row.consume[0], -price);
  run().enhLvData.set(type, run().levelOf(type) + 1);
}
