/*
 * Indexes the card, event, reward and rank tables once in the constructor and answers lookups from
 * those maps afterwards. Event texts come from one private builder that takes a marking function,
 * so the plain and the rich wording differ in how values are set off and in how the remaining
 * rounds are appended. The random helpers draw cards from the pool and make up names for opponents
 * without changing the tables.
 */
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { CardConfig, CardEventRow, CardGameRow, CardRankRow, CardRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysCard: SysCard;
  }
}

const names: Readonly<Record<number, string>> = { 1: '虎', 2: '狐', 3: '鸟', 4: '牛' };
const qualities: Readonly<Record<number, string>> = { 6: '橙', 7: '红', 8: '粉' };

type Mark = (value: string | number | undefined) => string;

const inBrackets: Mark = value => `[${value}]`;
const inColour: Mark = value => `<color=#EEEE2B>${value}</color>`;

/** What a kind of opponent without a name of his own is called. */
const ROBOT = '练习人机';
const PLAYER = 3;

/** From the first of a range of characters, so many further on. */
const kinds = [
  { first: 65, further: 25 },
  { first: 97, further: 25 },
  { first: 48, further: 9 },
] as const;

/** Cards, the events that raise them, and what duels are played for. */
export class SysCard {
  isDailyGame = false;
  readonly confLibRef: readonly CardRow[];
  readonly confLibRefDic: ReadonlyMap<number, CardRow>;
  readonly confEventRef: ReadonlyMap<number, CardEventRow>;
  readonly confConstRef: CardConfig;
  readonly confTypeDic: ReadonlyMap<number, readonly CardGameRow[]>;
  readonly confRankRef: ReadonlyMap<number, readonly CardRankRow[]>;

  constructor({
    activityGenericGameCardPoolRef = [],
    activityGenericGameCardEventRef = [],
    activityGenericGameCardConfigRef,
    activityGenericGameCardRef = [],
    activityGenericGameCardRankRef = [],
  }: Partial<Configuration>) {
    // The pool is kept both as a list, for random draws, and as a map by id, for lookups.
    this.confLibRef = activityGenericGameCardPoolRef;
    this.confLibRefDic = new Map(activityGenericGameCardPoolRef.map(row => [row.id, row]));
    this.confEventRef = new Map(activityGenericGameCardEventRef.map(row => [row.id, row]));
    this.confConstRef = activityGenericGameCardConfigRef!;
    // Empty rows are dropped first, because taking the group out of one would throw.
    this.confTypeDic = groupBy(activityGenericGameCardRef.filter(Boolean), ({ group }) => group);
    this.confRankRef = groupBy(activityGenericGameCardRankRef.filter(Boolean), ({ group }) => group);
  }

  getRewardByGroup(group: number): readonly CardGameRow[] | undefined {
    return this.confTypeDic.get(group);
  }

  getRankConfByGroup(group: number): readonly CardRankRow[] | undefined {
    return this.confRankRef.get(group);
  }

  getEventConf(id: number): CardEventRow | undefined {
    return this.confEventRef.get(id);
  }

  getCardConf(cid: number): CardRow | undefined {
    return this.confLibRefDic.get(cid);
  }

  getNameByType(type: number): string | undefined {
    return names[type];
  }

  getQualityByType(quality: number): string | undefined {
    return qualities[quality];
  }

  /**
   * An unknown event gives an empty text, and the suffix is then left out too, as it is when no
   * rounds are left.
   */
  getEventDes(eventId: number, roundsLeft = 0): string {
    const text = this.#describe(eventId, inBrackets);
    return text && roundsLeft ? `${text}，剩余${inBrackets(roundsLeft)}回合` : text;
  }

  getEventRichDes(eventId: number, roundsLeft = 0): string {
    const text = this.#describe(eventId, inColour);
    return text && roundsLeft ? `${text}(剩余${inColour(roundsLeft)}回合)` : text;
  }

  /**
   * The first effect value depends on the row type: an animal for 1 and 5, a hand size for 2 and
   * 3, a quality for 4. The name is looked up before the switch and goes unused where the value is
   * no animal. Type 5 with effect [2, 3] and brackets gives [狐]卡牌点数+[3].
   */
  #describe(eventId: number, mark: Mark): string {
    const row = this.getEventConf(eventId);
    if (!row) return '';
    const [first, bonus] = row.effect;
    const name = mark(names[first]);
    switch (row.type) {
      case 1:
        return `每有1张${name}卡牌，${name}卡牌点数+${mark(bonus)}`;
      case 2:
        return `手牌数少于${mark(first)}时，全点数+${mark(bonus)}`;
      case 3:
        return `手牌数少于${mark(first)}时，每少1张则全点数+${mark(bonus)}`;
      case 4:
        return `${mark(qualities[first])}卡牌点数+${mark(bonus)}`;
      case 5:
        return `${name}卡牌点数+${mark(bonus)}`;
      default:
        return '';
    }
  }

  /** So many different cards in any order. */
  getRandomSubArray(count: number): CardRow[] {
    // Works on a copy, so that taking a card out prevents repeats without shrinking the shared
    // pool. The count must not exceed the pool, or the surplus entries are undefined.
    const left = [...this.confLibRef];
    return Array.from({ length: count }, () => left.splice(Math.floor(Math.random() * left.length), 1)[0]!);
  }

  randomName(intoType: number): string {
    if (intoType !== PLAYER) return ROBOT;
    let name = '勇者';
    let code = 0;
    for (let i = 0; i < 6; i++) {
      // The previous character picks the next range by its remainder. The start value 0 picks
      // capitals; a B, code 66, leaves 0 and picks capitals again, while a C, 67, leaves 1 and
      // picks small letters.
      const { first, further } = kinds[code % kinds.length]!;
      code = first + Math.ceil(further * Math.random());
      name += String.fromCharCode(code);
    }
    return name;
  }

  randomScore<T>(score: T): T {
    return score;
  }
}
