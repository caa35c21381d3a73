import { GEM_BAG } from '#features/equipment/items';
import { valuesOfPart } from '#features/equipment/part-values';
import type {
  AttributeRow,
  AttrPair,
  BoxRow,
  EquipRow,
  ExteriorRow,
  PartRow,
  QualityRow,
  RareEntryRow,
  StrengthRow,
} from '#features/equipment/rows';
import { qualityWeights } from '#features/equipment/rows';
import { ItemIdStatic } from '#state/public-def/items';
import type { Configuration } from '#state/tables/configuration';
import type { Formulas } from '#tools/tables/formulas';
import { boxesAtOnce, coinsAMinute, LEVELS_A_BOX, sale, strength, tidy } from '#tools/tables/growth';
import { type Highest, sum } from '#tools/tables/highest';
import type { References } from '#tools/tables/references';
import { qualities as looks } from '#ui/theme';

const { ItemIdCoin, ItemIdEquipUpgrade, ItemIdExp, ItemIdSpeedUp } = ItemIdStatic;

/** What a piece of the lowest quality adds at level 1, and what its pictures and it are called; weapons follow the career. */
const parts: { name: string; atk?: number; hp?: number; def?: number; icon: string; nouns: string[] }[] = [
  { name: '武器', atk: 16, hp: 100, icon: '', nouns: ['短剑', '长剑', '阔剑', '战刃', '重剑', '圣剑'] },
  {
    name: '头盔',
    atk: 4,
    hp: 160,
    def: 4,
    icon: 'helmet',
    nouns: ['头盔'],
  },
  { name: '衣服', atk: 4, hp: 200, def: 5, icon: 'armour', nouns: ['护甲'] },
  { name: '手套', atk: 10, hp: 100, def: 2, icon: 'gloves', nouns: ['手套'] },
  { name: '裤子', atk: 4, hp: 180, def: 4, icon: 'legs', nouns: ['护腿'] },
  { name: '鞋子', atk: 4, hp: 120, def: 3, icon: 'boots', nouns: ['战靴'] },
  { name: '护盾', atk: 4, hp: 160, def: 8, icon: 'shield', nouns: ['护盾'] },
  { name: '戒指', atk: 12, hp: 60, icon: 'ring', nouns: ['戒指'] },
  { name: '项链', atk: 10, hp: 100, icon: 'necklace', nouns: ['项链'] },
  { name: '护符', atk: 8, hp: 120, def: 2, icon: 'amulet', nouns: ['护符'] },
];

/** Strength and price of a quality against the lowest. */
const qualities = [
  { prefix: '朴素', value: 1, price: 1 },
  { prefix: '青铜', value: 1.15, price: 1.3 },
  { prefix: '秘银', value: 1.35, price: 1.6 },
  { prefix: '影牙', value: 1.6, price: 2 },
  { prefix: '烈日', value: 1.9, price: 2.5 },
  { prefix: '星辰', value: 2.3, price: 3.2 },
];

/** Careers of one series hold the same weapons: sword, staff, gun. */
const weapons = [
  { series: 1, model: 'sword', nouns: parts[0]!.nouns },
  { series: 2, model: 'staff', nouns: ['木杖', '法杖', '魔杖', '咒杖', '权杖', '圣杖'] },
  { series: 3, model: 'gun', nouns: ['火铳', '短枪', '长枪', '连枪', '重炮', '圣枪'] },
];

/** Bodies, worn as armour, by the same series. */
const bodies = ['jian', 'fashi', 'qiang'];

const step = <T>(list: readonly T[], index: number, of: number): T =>
  list[Math.floor((index * list.length) / of)]!;

function equipPartRef(): PartRow[] {
  return parts.map(({ name }, i) => ({ refId: i + 1, typeName: name }));
}

/** Weapon, hat and robe of the higher qualities belong to the first suits of the dress book, one for each quality. */
const SUIT_PARTS = 3;
const QUALITY_BEFORE_SUITS = 3;

function equipRef(): EquipRow[] {
  return parts.flatMap(({ atk = 0, hp = 0, def = 0 }, part) =>
    qualities.map(({ value, price }, quality) => ({
      id: (part + 1) * 100 + quality + 1,
      type: part + 1,
      quality: quality + 1,
      lv: 1,
      atk: Math.round(atk * value),
      hp: Math.round(hp * value),
      def: Math.round(def * value),
      suit: part < SUIT_PARTS ? Math.max(0, quality + 1 - QUALITY_BEFORE_SUITS) : 0,
      sell: [
        [ItemIdCoin, Math.round(sale.coins * price)],
        [ItemIdExp, Math.round(sale.experience * price)],
      ],
    })),
  );
}

function equipExteriorRef(): ExteriorRow[] {
  return parts.flatMap(({ icon: kind, nouns }, part) =>
    qualities.flatMap(({ prefix }, quality): ExteriorRow[] => {
      const sort = quality + 1;
      const common = { type: part + 1, sort, quality: sort, skinType: 1 };
      if (part === 0) {
        return weapons.map(({ series, model, nouns }) => ({
          id: series * 1000 + 100 + sort,
          ...common,
          roleRefid: [series],
          name: prefix + nouns[quality]!,
          icon: `part/${model}_item_${sort}`,
          model: `${model}_${sort}`,
        }));
      }
      const name = prefix + step(nouns, quality, qualities.length);
      const icon = `part/${kind}_item_${sort}`;
      if (part !== 2)
        return [{ id: (part + 1) * 100 + sort, ...common, roleRefid: [0], name, icon, model: '' }];
      return bodies.map((body, i) => ({
        id: (i + 1) * 1000 + 300 + sort,
        ...common,
        roleRefid: [i + 1],
        name,
        icon,
        model: sort < 4 ? body : `${body}_2`,
      }));
    }),
  );
}

/** One scale for all that has a quality. Equipment ends with the sixth, pets go further. */
export const qualityNames = ['普通', '高级', '精良', '稀有', '卓越', '史诗', '传说'];
/** Beyond the forms of pets, for what goes further still. */
const highestNames = ['神话', '永恒', '至尊'];

function equipQualityRef(): QualityRow[] {
  const names = [...qualityNames, ...highestNames];
  return looks.map(({ plate, text, light }, i) => {
    const name = names[i]!;
    return {
      refId: i + 1,
      name,
      bottom: `kit/cell_${i + 1}`,
      frame: i < 3 ? '' : `${i + 1}`,
      icon: '',
      equip: ['0', text],
      border: [plate[1], plate[0]],
      change: text,
      dark: light,
      colour: text,
      drop: i < 3 ? 'glow' : i < 6 ? 'rays' : 'blaze',
      probability: `kit/cell_${i + 1}`,
      skill: `kit/cell_${i + 1}`,
      skillName: name,
    };
  });
}

/** The chance of a quality falls off on both sides of one that rises with the level of the box. */
const BOX_LEVELS = 20;
const bestOf = (level: number) => 0.9 + 0.24 * level;
const SPREAD = 0.9;
/** Out of 10,000; less does not occur. */
const LEAST = 10;

/** Of the income while a level-up runs, so that the next one is always something to save for. */
const SAVINGS = 0.6;

/** From this level on level-ups take ever longer: the last one comes after two months. */
const SLOWER = 8;

/** A bag of coins, speed-ups or gems. */
export const GIFT = 3001;

/** From this box level on, parts can be strengthened and players fight in the arena, and boxes hold what helps with it. */
const STRENGTHENING_LEVEL = 3;
const laterFinds: BoxRow['gid'] = [
  [ItemIdStatic.ItemIdEquipLuck, 1, 1500],
  [ItemIdStatic.ItemIdEquipProtect, 1, 1500],
  [GEM_BAG, 1, 1500],
  [ItemIdStatic.ItemIdArena, 1, 4000],
];

function equipBoxRef(): BoxRow[] {
  return Array.from({ length: BOX_LEVELS }, (_, i) => i + 1).map(level => {
    const roleid = Math.max(1, (level - 1) * LEVELS_A_BOX);
    const weights = qualities.map((_, quality) => {
      const weight = Math.round(10_000 * Math.exp(-(((quality + 1 - bestOf(level)) / SPREAD) ** 2)));
      return [`qualityWeight${quality + 1}`, weight < LEAST ? 0 : weight];
    });
    const section = Math.min(10, 2 + Math.floor(level / 2));
    const time = Math.round(level ** 2.2 * Math.max(1, level / SLOWER) ** 2);
    const price = SAVINGS * time * coinsAMinute(roleid);
    return {
      refId: level,
      roleid,
      section,
      coin: tidy(price / section),
      time,
      openNumber: boxesAtOnce[level] ?? 0,
      luckyNum: level < 3 ? -1 : 20,
      consume: [
        [20, 3, 2],
        [100, 4, 5],
        [500, 5, 10],
      ],
      gid: [
        [ItemIdEquipUpgrade, 1, 8000 + 1000 * level],
        [ItemIdSpeedUp, 1, 3000],
        [GIFT, 1, 500],
        ...(level < STRENGTHENING_LEVEL ? [] : laterFinds),
      ],
      ...Object.fromEntries(weights),
    };
  });
}

/** Below which share of the drops of a box level a quality is carried by monsters of its own. */
const carriers = [
  { share: 0.03, monster: 1022 },
  { share: 0.15, monster: 1021 },
];

/** Players see from afar who brings a piece that is rare for them. A row holds until the next one of its quality. */
function equipMonsterRef(): Configuration['equipMonsterRef'] {
  const boxes = equipBoxRef();
  return qualities.flatMap((_, i) => {
    const drop = i + 1;
    let last: number | undefined;
    return boxes.flatMap(row => {
      const weights = qualityWeights(row);
      const share = weights[i]! / sum(weights);
      // The lowest become rare, too, but nobody waits for those.
      const isRare = share > 0 && drop > bestOf(row.refId);
      const monster = isRare ? carriers.find(each => share < each.share)?.monster : undefined;
      if (monster === last) return [];
      last = monster;
      return [{ boxLv: row.refId, drop, monsters: monster ? [monster] : [] }];
    });
  });
}

/**
 * Attribute ids with their names, and what a point of each is worth in a fight. Ratios come in units of 100,000. What
 * lowers damage is dear: it adds up, and nobody may come to 100 %.
 */
const attributes: [id: number, name: string, icon: string, worth: number, text?: string][] = [
  [1, '攻击', 'sword-clash@red', 40],
  [2, '生命', 'hearts@green', 4],
  [3, '防御', 'shield@blue', 60],
  [4, '速度', 'wingfoot@gold', 0],
  [5, '生命加成', 'hearts@green', 1.4],
  [6, '攻击加成', 'sword-clash@red', 1.4],
  [7, '防御加成', 'shield@blue', 1],
  [8, '速度加成', 'wingfoot@gold', 1],
  [9, '命中', 'bullseye@violet', 1, '攻击更难被闪避'],
  [10, '闪避', 'dodging@violet', 1.2, '有概率躲开攻击'],
  [14, '连击', 'crossed-swords@violet', 1.4, '普通攻击后有概率再次攻击'],
  [15, '反击', 'riposte@violet', 1.2, '受到攻击时有概率反击'],
  [19, '技能增伤', 'magic-swirl@violet', 1.2, '技能造成更多伤害'],
  [20, '技能减伤', 'magic-shield@violet', 4, '受到技能的伤害降低'],
  [23, '宠物增伤', 'paw@violet', 1.2, '宠物造成更多伤害'],
  [27, '暴击', 'bloody-sword@violet', 1.4, '攻击有概率造成更高伤害'],
  [29, '暴击伤害', 'heavy-lightning@violet', 0.8, '暴击造成更多伤害'],
  [33, '首领增伤', 'crown@orange', 0.8, '对首领造成更多伤害'],
  [34, '增伤', 'sword-spin@orange', 2],
  [35, '减伤', 'shield-reflect@orange', 10],
  [36, '回复', 'health-normal@violet', 3, '每秒回复生命'],
  [40, '击晕', 'stoned-skull@violet', 1.2, '攻击有概率击晕对手'],
  [41, '抗晕', 'brain@violet', 1, '更难被击晕'],
  [28, '技能暴击', 'lightning-storm@violet', 1.4, '技能有概率造成更高伤害'],
  [30, '技能暴击伤害', 'chain-lightning@violet', 0.8, '技能暴击造成更多伤害'],
  [46, '最终生命', 'hearts@green', 0],
  [47, '最终攻击', 'sword-clash@red', 0],
  [48, '最终防御', 'shield@blue', 0],
  [49, '最终速度', 'wingfoot@gold', 0],
];

const groupOf = (id: number) => (id >= 46 ? 3 : id <= 8 ? 1 : id >= 33 && id <= 35 ? 4 : 2);

function attrRef(): AttributeRow[] {
  return attributes.map(([id, name, icon, , text = ''], i) => ({
    id,
    name,
    EntryText: text,
    screen: text ? 1 : 0,
    Order: i + 1,
    show: 0,
    type: groupOf(id),
    icon: `skill/${icon}`,
  }));
}

function equipComatRef() {
  return attributes.filter(([, , , worth]) => worth > 0).map(([id, , , comat]) => ({ id, comat }));
}

const worths = new Map(equipComatRef().map(({ id, comat }) => [id, comat]));

/** The fight power of attributes. */
export const worthOf = (attr: readonly AttrPair[]) =>
  attr.reduce((sum, [id, value]) => sum + value * (worths.get(id) ?? 0), 0);

/** So many points of an attribute are worth the power. */
export const points = (attribute: number, power: number): number =>
  Math.round(power / worthOf([[attribute, 1]]));

/** A rare attribute of a piece, at level 1 and of the lowest quality. */
const RARE = 200;

function equipRareRef(): RareEntryRow[] {
  return attributes
    .filter(([, , , , text]) => text)
    .map(([attribute, , , worth], i) => ({ id: i + 1, attr: [attribute, Math.round((RARE * 1.4) / worth)] }));
}

/** Attempts get dearer and less certain; from +6 on a failure can cost a level. */
function equipIntensify(): StrengthRow[] {
  return Array.from({ length: 21 }, (_, lv) => ({
    lv,
    attr:
      lv === 0
        ? []
        : [
            [1, Math.round(6 * lv * strength(lv * 3))],
            [2, Math.round(60 * lv * strength(lv * 3))],
          ],
    consume: [ItemIdEquipUpgrade, 2 + lv * 2],
    numWeight: Math.max(10_000, 100_000 - Math.max(0, lv - 2) * 8000),
    numlucky: 10_000,
    loseLv: lv < 6 ? [] : [1],
  }));
}

export const formulas = {
  equipPartRef,
  equipRef,
  equipExteriorRef,
  equipQualityRef,
  equipBoxRef,
  equipMonsterRef,
  attrRef,
  equipComatRef,
  equipRareRef,
  equipIntensify,
} satisfies Formulas;

export const references: References = [
  ['equipRef.type', 'equipPartRef.refId'],
  ['equipRef.quality', 'equipQualityRef.refId'],
  ['equipRef.sell.0', 'itemRef.id'],
  ['equipExteriorRef.type', 'equipPartRef.refId'],
  ['equipBoxRef.gid.0', 'itemRef.id'],
  ['equipMonsterRef.monsters', 'monsterRef.*.id'],
  ['equipIntensify.consume.0', 'itemRef.id'],
  ['equipIntensify.attr.0', 'attrRef.id'],
  ['equipRareRef.attr.0', 'attrRef.id'],
  ['equipComatRef.id', 'attrRef.id'],
  ['attrForeverRef.type', 'attrRef.id'],
];

/** By the best entry three times on each part, and the best gems in all its holes. */
export const highest: Highest = ({ by }, tables) => {
  const { equipWashRef, equipPartRef, gemlvRef, equipConfigRef } = tables;
  const entry = equipWashRef.findLastIndex(({ attr }) => by(attr) > 0);
  const parts = equipPartRef.map(({ refId: type }) => {
    const gem = gemlvRef.findLast(row => row.type === type)!.refId;
    const gems = equipConfigRef.hole.map(() => gem);
    return sum(valuesOfPart({ type, lv: 15, rare: [entry, entry, entry], gems }, tables).map(by));
  });
  return sum(parts);
};
