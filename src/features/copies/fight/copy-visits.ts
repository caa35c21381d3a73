import { BattleResult } from '#battle/field/ff';
import type { CObject } from '#battle/units/c-object';
import type { Vec3 } from '#engine/vec3';
import type { ReplyOf } from '#messages/routes';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode, type Result, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { CopyType } from '#state/public-def/copies';
import { sysData } from '#state/sys-data';
import type { CopyEndReply } from '../copy-api';
import { type CopyFightParams, type CopyHelper, campOf, NOT_PASSED, openCopyFight } from './copy-fight';

type Entered = ReplyOf<'connector.copyHandler.enterCopy'>;

/** Seconds until a report is repeated. */
const PAUSE = 1;

/**
 * Tells the server until it has answered, for the connection may be broken. It counts nothing twice: where only the
 * answer was lost it refuses, and `returned` has brought what was won. Nothing then, and after any other refusal.
 */
export async function untilHeard<T>(
  fight: CopyHelper,
  ask: () => Promise<Result<T>>,
): Promise<T | undefined> {
  while (fight.valid) {
    const { code, data } = await ask();
    if (code === MsgCode.OK) return data;
    if (code === MsgCode.ERROR) return undefined;
    if (fight.valid) await fight.ff.wait(PAUSE);
  }
  return undefined;
}

/**
 * The player's challenges in one copy, which the server follows: it lets him in, hears of each kill and says which one
 * has cleared the level. What was entered is what is reported in the end, and once.
 */
export class CopyVisits {
  /** A level is being entered or fought. */
  isInWar = false;
  #level = 0;
  /** Monsters that still have to fall, by id. */
  readonly #left = new Map<number, number>();
  /** Kills of which the server has yet to say that it knows them. */
  #unheard = 0;
  /** The end is reported, or being so. */
  #isReported = false;

  constructor(
    readonly copyType: CopyType,
    /** All is stored. Shows what was won, over the field; `from` is where the last monster fell. */
    readonly show: (reply: CopyEndReply, fight: CopyHelper, from: Vec3) => Promise<void>,
    /** What the server doesn't accept ends no fight: the clock does, or the player. */
    readonly goesOn = false,
  ) {}

  /** Resolves when the fight runs, or will not. */
  async challenge(level: number, rulesOf: (entered: Entered) => CopyFightParams): Promise<boolean> {
    if (this.isInWar) return false;
    this.isInWar = true;
    this.#level = level;
    let fight: CopyHelper | null = null;
    try {
      const { copyApi } = gameApi;
      const entered = replyOf(await copyApi.enterCopy(this.copyType, level));
      if (entered) fight = await openCopyFight(this.#reporting(rulesOf(entered)));
    } finally {
      this.isInWar = fight !== null;
    }
    return this.isInWar;
  }

  /** The player is so strong that he need not fight there. */
  checkCurrLevelCanCursh(level: number): boolean {
    const { crushScore } = sysData.sysCopy.getLevelRef(this.copyType, level) ?? {};
    return crushScore !== undefined && playerData.attr.getFightScore() >= crushScore;
  }

  /** Passes the level without a fight, which only the strong can (`crushScore`). Nothing if he may not. */
  async crush(level: number): Promise<CopyEndReply | undefined> {
    if (this.isInWar) return undefined;
    this.isInWar = true;
    try {
      const { copyApi } = gameApi;
      const entered = replyOf(await copyApi.enterCopy(this.copyType, level));
      if (!entered) return undefined;
      return replyOf(await copyApi.copyEnd(this.copyType, level, 0, 0));
    } finally {
      this.isInWar = false;
    }
  }

  #reporting(rules: CopyFightParams): CopyFightParams {
    this.#isReported = false;
    this.#unheard = 0;
    this.#left.clear();
    for (const [id, , count] of rules.monsterGroups.flatMap(campOf))
      this.#left.set(id, (this.#left.get(id) ?? 0) + count);
    return {
      fallen: (fight, unit, isCleared) => void this.reportKill(fight, unit, isCleared),
      winCallback(fight) {
        CCError(NOT_PASSED, rules.title);
        fight.end(BattleResult.fail);
      },
      ...rules,
      ended: result => {
        this.isInWar = false;
        rules.ended?.(result);
      },
    };
  }

  /** Whether this was the last that had to fall. Those who have joined a wave later may stand in for others of their kind. */
  #isLast(monsterId: number): boolean {
    const left = this.#left.get(monsterId) ?? 0;
    if (left > 1) this.#left.set(monsterId, left - 1);
    else this.#left.delete(monsterId);
    return this.#left.size === 0;
  }

  /** With the kill that decides the level nothing can take the victory away any more, however long the answer takes. */
  async reportKill(
    fight: CopyHelper,
    unit: CObject,
    isCleared: boolean,
    monsterId: number = unit.mid,
    isDeciding = this.#isLast(monsterId),
  ): Promise<void> {
    // The unit will be gone when the rewards fall.
    const from = { ...unit.node.worldPosition };
    if (isDeciding) fight.settle();
    this.#unheard++;
    const reply = await untilHeard(fight, () => gameApi.copyApi.copyFight(monsterId));
    this.#unheard--;
    if (!fight.valid || this.#isReported) return;
    if (reply?.isPass === 1) await this.reportEnd(fight, from);
    // What came before the last kill may be on its way still.
    else if (fight.isSettle ? this.#unheard === 0 : !reply) {
      if (reply) CCError(NOT_PASSED, fight.paramFight.title);
      if (!this.goesOn) fight.end(BattleResult.fail);
      else if (isCleared || fight.isSettle) fight.unsettle();
    } else if (isCleared && !fight.isSettle) fight.goOn(unit);
  }

  /** The level is cleared. Whatever the answer is, the fight ends. */
  async reportEnd(fight: CopyHelper, from: Vec3): Promise<void> {
    if (this.#isReported) return;
    this.#isReported = true;
    fight.settle();
    const { copyApi } = gameApi;
    const reply = await untilHeard(fight, () => copyApi.copyEnd(this.copyType, this.#level, 0, 0));
    if (!fight.valid) return;
    try {
      if (reply) await this.show(reply, fight, from);
    } finally {
      fight.end();
    }
  }
}
