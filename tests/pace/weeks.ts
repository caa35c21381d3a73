import { planWave } from '#features/stages/main-line/driver/wave-plan';
import { contextOf } from '#server/context';
import { boxOf } from '#server/features/equipment';
import { stageOf } from '#server/features/main-line';
import { Friend } from '#server/friend';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { WHOLE } from '#state/number-texts';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import type { Play } from '../play/bench';
import { Journal } from './journal';
import { KeenPlayer } from './keen-player';
import { fightUnseen, type Outcome } from './unseen-fights';

const HOUR = 3600;
const DAY = 24 * HOUR;

/** Seconds in which nobody fights: after a wave, on the way to a boss, from him to the next stage, and after a defeat. */
const Pause = { wave: 2.2, boss: 7, stage: 9, defeat: 8 } as const;
/** Seconds for a look at a piece that is worth wearing. */
const DECISION = 2;
/** Seconds between two rounds of growing. */
const GROWS = 60;
const BOSS_TIME = 40;
/** He challenges a boss anew when he has grown by so much, or after so many seconds. */
const STRONGER = 1.03;
const PATIENCE = 300;
/** A fight is fought anew when the hero has grown by so much since the last one of its kind. */
const ALIKE = 1.08;

interface Sample extends Outcome {
  key: string;
  score: number;
}

/** Somebody who plays an hour a day, and plays well. His fights are real; the ways between them are only counted. */
export class Weeks {
  readonly hero: KeenPlayer;
  readonly journal: Journal;
  #friend: Friend;
  #played = 0;
  #nextRound = 0;
  #score = 0;
  readonly #random = new Random(1);
  readonly #samples = new Map<string, Sample>();
  #defeat = { score: 0, at: 0 };

  constructor(readonly play: Play) {
    this.#friend = new Friend(play, 'keen');
    this.hero = new KeenPlayer(this.#friend.player);
    this.journal = new Journal(this.hero);
  }

  get #player() {
    return this.hero.player;
  }

  async playDay(day: number, seconds = HOUR): Promise<void> {
    if (day > 1) this.#friend = new Friend(this.play, 'keen');
    this.journal.begin(day, this.#played / 60);
    this.hero.ask('connector.stageHandler.getOfflineReward', {});
    this.hero.visits = {};
    this.#nextRound = 0;
    const end = this.#played + seconds;
    while (this.#played < end) {
      if (this.#played >= this.#nextRound) this.#grow();
      if (this.#player.info.stageBoss && this.#dares) await this.#fightBoss();
      else await this.#fightWave();
    }
    this.#grow();
    this.#friend.leave();
    this.play.clock.sleep((DAY - seconds) * 1000);
  }

  /** In whole seconds: the clock knows no parts of milliseconds. */
  #pass(time: number): void {
    const seconds = Math.round(time);
    this.#played += seconds;
    this.play.clock.sleep(seconds * 1000);
  }

  #grow(): void {
    this.hero.grow();
    this.#pass(this.hero.away);
    this.hero.away = 0;
    this.#nextRound = this.#played + GROWS;
    this.#score = contextOf(this.#player).totals().fightScore;
    this.journal.look(this.#played / 60, this.#score);
  }

  get #dares(): boolean {
    const { score, at } = this.#defeat;
    return this.#score > score * STRONGER || this.#played > at + PATIENCE;
  }

  get #speed(): number {
    return this.hero.isOpen(FunctionOpenId.openid_10058) ? 2 : 1;
  }

  /** Fights like one that was fought a moment ago end like it. */
  async #fight(key: string, monsters: Parameters<typeof fightUnseen>[1], limit?: number): Promise<Outcome> {
    const known = this.#samples.get(key);
    if (known && this.#score < known.score * ALIKE) return known;
    const { add = 0 } = this.hero.ask('connector.mainlineHandler.getInfo', {}) ?? {};
    const rules = { bonus: 1 + add / WHOLE, speed: this.#speed, ...(limit && { limit }) };
    const outcome = await fightUnseen(this.#player, monsters, rules);
    this.#samples.set(key, { ...outcome, key, score: this.#score });
    return outcome;
  }

  async #fightWave(): Promise<void> {
    const { info, mainLine } = this.#player;
    const { sysEquip, sysLevel } = sysData;
    const { id: stageId, baseCamp } = stageOf(this.#player);
    const [total, waves, monsterLv] = baseCamp;
    const chapter = sysLevel.getlordLevelChapterRef(sysLevel.getChapterId(stageId));
    const isElite = mainLine.waves % 2 === 1;
    const wave = planWave({
      ...{ stageId, chapterId: chapter.id, monsterCount: Math.ceil(total / waves), monsterLv },
      ...{ baseCampIndex: Number(isElite), isBossDue: false, candidates: chapter.MonsterCamp2 },
      dropCounts: {},
      carriersOf: dropId => sysEquip.getMonsterGroup(info.boxLevel ?? 1, dropId),
      random: () => this.#random.next(),
    });
    const { isWon, seconds, strikes } = await this.#fight(`wave ${stageId} ${isElite}`, wave);
    this.#pass(seconds + Pause.wave);
    if (!isWon) {
      this.journal.today.defeats++;
      this.#pass(Pause.defeat);
      this.#grow();
      return;
    }
    this.#openBoxes(strikes);
    const kinds = { ...Object.fromEntries(Object.keys(mainLine.opened).map(kind => [kind, 1])) };
    const rest = wave.length - Object.keys(kinds).length;
    kinds[1] = Math.max(0, (kinds[1] ?? 0) + rest);
    const { equips = [] } =
      this.hero.ask('connector.mainlineHandler.killMonster', { qualitys: kinds, autoSell: 1 }) ?? {};
    this.#decide(equips.flatMap(({ id }) => id || []));
    this.hero.ask('connector.mainlineHandler.passStage', {});
  }

  #openBoxes(strikes: number): void {
    const most = Math.max(...tables.equipBoxRef.map(({ refId, openNumber }) =>
      refId <= boxOf(this.#player).refId ? openNumber : 1));
    for (let i = 0; i < strikes; i++) {
      const amount = Math.min(most, this.hero.held(1003));
      this.journal.today.boxes += amount;
      if (amount > 0) this.hero.ask('connector.mainlineHandler.useBox', { amount });
    }
  }

  /** What automatic opening has kept is better than what he wears. */
  #decide(kept: readonly number[]): void {
    for (const id of kept) {
      this.hero.ask('connector.equipHandler.equipDress', { id });
      this.#pass(DECISION);
    }
    const idList = JSON.stringify(this.#player.equips.filter(({ slot }) => !slot).map(({ id }) => id));
    this.hero.ask('connector.equipHandler.equipSell', { idList });
  }

  async #fightBoss(): Promise<void> {
    const { id, boss } = stageOf(this.#player);
    const [monster, lv] = boss;
    const { isWon, seconds } = await this.#fight(`boss ${id}`, [{ id: monster, lv, hpb: 1 }], BOSS_TIME);
    this.#pass(Pause.boss + seconds);
    if (!isWon) {
      this.journal.today.defeats++;
      this.#defeat = { score: this.#score, at: this.#played };
      this.#pass(Pause.defeat);
      return;
    }
    const { equips = [] } = this.hero.ask('connector.mainlineHandler.passBoss', {}) ?? {};
    this.hero.courage = Math.max(this.hero.courage, lv);
    this.#defeat = { score: 0, at: 0 };
    this.#decide(equips.flatMap(({ id }) => id || []));
    this.#pass(Pause.stage);
  }
}
