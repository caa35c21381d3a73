/*
 * Compares the speed of the project's message codec with that of protobufjs on a set of sample
 * records. For each sample, benchMessages builds the matching protobufjs type from the same field
 * table with reflect and makes sure that both write the same bytes. Then time measures round trips
 * of writing and reading, and the lowest result of each side counts.
 */
import protobuf from 'protobufjs';
import { int32, string, uint32, uint64 } from '#messages/fields';
import { MessageType } from '#messages/message-type';
import { clientProtos, serverProtos } from '#messages/protos';

const range = (length: number) => Array.from({ length }, (_, index) => index);
/**
 * Keys start at 1 and values grow by 37, so that later ones need more than one byte: table(3)
 * gives { 1: 0, 2: 37, 3: 74 }, and table(120) ends with 4403.
 */
const table = (length: number) => Object.fromEntries(range(length).map(key => [key + 1, key * 37]));

/**
 * Takes the number alone, so that it can go straight to map, which passes the element first:
 * range(12).map(equip) gives ids 0 to 11 with levels 40 to 51.
 */
const equip = (id: number) => ({
  id,
  equip_id: 20_100 + id,
  quality: 3,
  level: 40 + id,
  slot: 1,
  skin_sort: 2,
  attr: { 1: 5200, 2: 81_000, 3: 930, 4: 12, 21: 300 },
});
const change = (itemId: number) => ({ itemId, amount: 25, newAmount: 104_000 + itemId });
const stamp = { _time: 423_113, _sign: '0123456789abcdef0123456789abcdef' };

const login = {
  playerInfo: {
    playerId: 90_210,
    serverId: 12,
    name: '小勇者',
    sex: 1,
    head: '12',
    level: 87,
    roleType: 5,
    titleLevel: 9,
    boxLevel: 21,
    boxUpStage: 3,
    equipSkinSet: table(8),
    equipSkin: '{"1":[1,2,3],"3":[4,5]}',
    taskStatus: table(120),
    taskConditions: table(40),
    stageId: 10_123,
    copyLevel: table(8),
    fightScore: 1_204_551,
    attr: '{"1":52000,"2":810000,"3":9300,"4":120}',
  },
  equips: range(12).map(equip),
  bagItems: range(180).map(index => ({ itemId: 1001 + index, amount: index * 11 })),
  cycleRefresh: table(70),
  curServerTime: 1_714_550_000,
  skillInfo: {
    skillIdLvs: table(30),
    skillIdStar: table(30),
    allGroup: '{"1":[3,4,5,0,0]}',
    skillGroupId: 1,
  },
  companionInfo: { iCurScheme: 1, infos1: range(25).map(id => ({ id, iLv: 2 })) },
  shopInfo: { buyLimit: table(20), buyTotal: table(20) },
  guideData: '{"1":11,"3":4,"25":2}',
};

/** The login reply and what the client sends and gets most while it is played. */
const samples: [Record<string, MessageType>, string, object][] = [
  [serverProtos, 'connectorloginHandlerlogin', login],
  [clientProtos, 'connectorequipHandleropenBox', { amount: 1, ...stamp }],
  [
    serverProtos,
    'connectorequipHandleropenBox',
    { equips: [equip(1)], newAmount: 311, rewards: [change(1001), change(1002)] },
  ],
  [clientProtos, 'connectorequipHandlerequipSell', { idList: '[90211]', ...stamp }],
  [clientProtos, 'connectormainlineHandlerkillMonster', { qualitys: { 1: 4, 3: 2 }, autoSell: 1, ...stamp }],
  [
    serverProtos,
    'connectormainlineHandlerkillMonster',
    { rewards: range(4).map(change), equips: [equip(4), equip(5)], sellRewards: [change(1001)] },
  ],
  [serverProtos, 'connectormainlineHandleruseBox', { newAmount: 310, dropCounts: table(4) }],
  [serverProtos, 'connectormainlineHandlerpassStage', { stageId: 10_124, stageBoss: 0, passTimes: 2 }],
  [
    serverProtos,
    'connectorstageHandlercheckGuajiReward',
    { begindt: 1_714_550_000, fixedReward: range(3).map(change), randomReward: range(5).map(change) },
  ],
  [serverProtos, 'connectorplayerHandlertaskFinish', { taskStatus: { 1001: 3 }, rewards: [change(1002)] }],
  [serverProtos, 'onTaskUpdate', { taskStatus: table(6), conditionRecord: table(3) }],
];

/**
 * Microseconds to write a record and read it back as a plain record: our codec and the code that protobufjs
 * generates from the same table, each at the best of many short turns taken in alternation.
 */
export function benchMessages(): { name: string; ours: number; theirs: number }[] {
  return samples.map(([protos, name, record]) => {
    const message = protos[name]!;
    const reflected = reflect(message, new protobuf.Root());
    const bytes = message.toBytes(record);
    // Speeds compare only if both do the same work, so a difference stops the benchmark. This
    // first call also has protobufjs generate its encoder before the clock runs.
    if (Buffer.compare(bytes, reflected.encode(record).finish()) !== 0)
      throw new Error(`${name}: bytes differ`);

    const ours = () => message.decode(message.toBytes(record));
    // protobufjs decodes to an instance of its message class; toObject adds the step to a plain
    // record, so that both end with the same kind of result.
    const theirs = () => reflected.toObject(reflected.decode(reflected.encode(record).finish()));
    const times = range(64).map(() => [time(ours, bytes.length), time(theirs, bytes.length)] as const);
    // Some names, such as connectorequipHandleropenBox, stand for both a request and a reply. The
    // mark keeps them apart, also in run.ts, which uses the name as a key.
    return {
      name: protos === clientProtos ? `${name} (request)` : name,
      ours: Math.min(...times.map(([own]) => own)),
      theirs: Math.min(...times.map(([, other]) => other)),
    };
  });
}

function time(run: () => unknown, size: number): number {
  // Longer messages run fewer times, so that turns last about equally long: 200 bytes give 1000
  // runs, 4950 bytes give 50.
  const runs = Math.ceil(250_000 / (size + 50));
  const start = performance.now();
  for (let i = 0; i < runs; i++) run();
  return ((performance.now() - start) / runs) * 1000;
}

/**
 * Kinds are recognised by the identity of their read function. In reflect, one that is neither a
 * message nor listed here counts as uint32.
 */
const SCALARS = new Map<unknown, string>([
  [uint32.read, 'uint32'],
  [int32.read, 'int32'],
  [uint64.read, 'uint64'],
  [string.read, 'string'],
]);

/** The same message in protobufjs. Our larger numbers stay below 2^32 here, so that it reads them as such. */
function reflect(message: MessageType, root: protobuf.Root): protobuf.Type {
  const known = root.get(message.name);
  if (known) return known as protobuf.Type;
  const type = new protobuf.Type(message.name);
  // Added before its fields are, so that a message which contains itself finds this type in the
  // root instead of recursing without end.
  root.add(type);
  for (const [name, { number, shape, kind }] of Object.entries(message.fields)) {
    const value =
      kind instanceof MessageType ? reflect(kind, root).name : (SCALARS.get(kind.read) ?? 'uint32');
    if (shape === 'map') type.add(new protobuf.MapField(name, number, 'uint32', value));
    else type.add(new protobuf.Field(name, number, value, shape === 'list' ? 'repeated' : 'optional'));
  }
  return type;
}
