import type { Arrival } from '#features/stages/fight/arrivals';
import { planWave } from '#features/stages/main-line/driver/wave-plan';
import { contextOf } from '#server/context';
import { stageOf } from '#server/features/stages/main-line';
import { Random } from '#server/random';
import { tables } from '#server/tables';
import { Friend } from '#server/testing/friend';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { WHOLE } from '#state/utils/number-texts';
import type { Play } from '../play/bench';
import { Journal } from './journal';
import { KeenPlayer } from './keen-player';
import { fightUnseen, type Outcome } from './unseen-fights';

const HOUR = 3600;
const DAY = 24 * HOUR;

/**
 * Seconds in which nobody fights: after a wave, on the way to a boss, from him to the next stage, and after a defeat; at
 * the usual speed and at the double one. `first-minutes` measures them.
 */
const pauses = [
  { wave: 2.2, boss: 6.5, stage: 6.5, defeat: 6 },
  { wave: 1.2, boss: 4.5, stage: 4, defeat: 5 },
] as const;
/** Seconds for a look at a piece that is worth wearing. */
const DECISION = 2;
/** Seconds between two rounds of growing. */
const GROWS = 60;
const BOSS_TIME = 40;
/** He challenges a boss anew when he has grown by so much, or after so many seconds. */
const STRONGER = 1.03;
const PATIENCE = 600;
/** Waves of a stage end like the last one, until the hero has grown by so much. */
const ALIKE = 1.08;

/** Somebody who plays an hour a day, and plays well. His fights are real; the ways between them are only counted. */
export class Weeks {
  readonly hero: KeenPlayer;
  readonly journal: Journal;
  #friend: Friend;
  /** Seconds of play. */
  #played = 0;
  #nextRound = 0;
  #score = 0;
  readonly #random = new Random(1);
  readonly #waves = new Map<string, Outcome & { score: number }>();
  #defeat = { score: 0, at: 0 };

  constructor(readonly play: Play) {
    this.#friend = new Friend(play, 'keen');
    this.hero = new KeenPlayer(this.#friend.player);
    this.journal = new Journal(this.hero);
  }

  get #player() {
    return this.hero.player;
  }

  /** `evening` happens when he has gone. */
  async playDay(day: number, time = HOUR, evening?: () => Promise<void>): Promise<void> {
    if (day > 1) this.#friend = new Friend(this.play, 'keen');
    this.journal.begin(`day ${day}`);
    this.hero.ask('connector.stageHandler.getOfflineReward', {});
    this.hero.visits = {};
    this.#nextRound = 0;
    for (const end = this.#played + time; this.#played < end; ) {
      if (this.#played >= this.#nextRound) this.#grow();
      if (this.#player.info.stageBoss && this.#dares) await this.#fightBoss();
      else await this.#fightWave();
    }
    this.#grow();
    this.#friend.leave();
    await evening?.();
    this.play.clock.sleep((DAY - time) * 1000);
  }

  /** In whole seconds: the clock knows no parts of milliseconds. */
  #pass(time: number): void {
    const seconds = Math.round(time);
    this.#played += seconds;
    this.play.clock.sleep(seconds * 1000);
  }

  #grow(): void {
    this.hero.grow(() => this.#look());
    this.#look();
    this.#nextRound = this.#played + GROWS;
  }

  #look(): void {
    this.#pass(this.hero.away);
    this.hero.away = 0;
    this.#score = contextOf(this.#player).totals().fightScore;
    this.journal.look(this.#played / 60, this.#score);
  }

  get #dares(): boolean {
    const { score, at } = this.#defeat;
    return this.#score > score * STRONGER || this.#played > at + PATIENCE;
  }

  get #speed(): 1 | 2 {
    return this.hero.isOpen(Functions.DOUBLE_SPEED) ? 2 : 1;
  }

  get #pause() {
    return pauses[this.#speed - 1]!;
  }

  #fight(monsters: readonly Arrival[], limit?: number): Promise<Outcome> {
    const { add = 0 } = this.hero.ask('connector.mainlineHandler.getInfo', {}) ?? {};
    return fightUnseen(this.#player, monsters, { bonus: 1 + add / WHOLE, speed: this.#speed, limit });
  }

  #lose(): void {
    this.journal.now.defeats++;
    this.#pass(this.#pause.defeat);
  }

  // Waves

  async #fightWave(): Promise<void> {
    const { isWon, seconds, strikes, monsters } = await this.#nextWave();
    this.#pass(seconds + this.#pause.wave);
    if (!isWon) {
      this.#lose();
      this.#grow();
      return;
    }
    this.#openBoxes(strikes);
    // Each kind of box falls with the first monster that carries it.
    const { opened } = this.#player.mainLine;
    const qualitys = { 1: monsters, ...Object.fromEntries(Object.keys(opened).map(kind => [kind, 1])) };
    const reply = this.hero.ask('connector.mainlineHandler.killMonster', { qualitys, autoSell: 1 });
    this.#decide(reply?.equips);
    this.hero.ask('connector.mainlineHandler.passStage', {});
  }

  async #nextWave(): Promise<Outcome & { monsters: number }> {
    const { info, mainLine } = this.#player;
    const { sysEquip, sysLevel } = sysData;
    const { id: stageId, baseCamp } = stageOf(this.#player);
    const [total, waves, monsterLv] = baseCamp;
    const chapter = sysLevel.getlordLevelChapterRef(sysLevel.getChapterId(stageId));
    const monsterCount = Math.ceil(total / waves);
    const wave = planWave({
      stageId,
      chapterId: chapter.id,
      monsterCount,
      monsterLv,
      baseCampIndex: mainLine.waves,
      isBossDue: false,
      candidates: chapter.MonsterCamp2,
      dropCounts: {},
      carriersOf: dropId => sysEquip.getMonsterGroup(info.boxLevel ?? 1, dropId),
      random: () => this.#random.next(),
    });
    const kind = `${stageId} ${wave.length}`;
    const known = this.#waves.get(kind);
    if (known && this.#score < known.score * ALIKE) return { ...known, monsters: wave.length };
    const outcome = await this.#fight(wave);
    this.#waves.set(kind, { ...outcome, score: this.#score });
    return { ...outcome, monsters: wave.length };
  }

  #openBoxes(strikes: number): void {
    const own = tables.equipBoxRef.filter(({ refId }) => refId <= (this.#player.info.boxLevel ?? 1));
    const most = Math.max(...own.map(({ openNumber }) => openNumber));
    for (let i = 0; i < strikes; i++) {
      const amount = Math.min(most, this.hero.held(ItemIdStatic.ItemIdBox));
      if (amount > 0) this.hero.ask('connector.mainlineHandler.useBox', { amount });
    }
  }

  /** What automatic opening has kept is better than what he wears. */
  #decide(kept: readonly { id?: number }[] = []): void {
    for (const { id } of kept) {
      if (!id) continue;
      this.hero.ask('connector.equipHandler.equipDress', { id });
      this.#pass(DECISION);
    }
    const idList = JSON.stringify(this.#player.equips.filter(({ slot }) => !slot).map(({ id }) => id));
    this.hero.ask('connector.equipHandler.equipSell', { idList });
  }

  // Bosses

  async #fightBoss(): Promise<void> {
    const [id, lv] = stageOf(this.#player).boss;
    const { isWon, seconds } = await this.#fight([{ id, lv, hpb: 1 }], BOSS_TIME);
    this.#pass(this.#pause.boss + seconds);
    if (!isWon) {
      this.#defeat = { score: this.#score, at: this.#played };
      this.#lose();
      return;
    }
    const reply = this.hero.ask('connector.mainlineHandler.passBoss', {});
    this.hero.courage = Math.max(this.hero.courage, lv);
    this.#defeat = { score: 0, at: 0 };
    this.#decide(reply?.equips);
    this.#pass(this.#pause.stage);
  }
}
