/*
 * Fills the views with made-up state so that they can be shown without a server. `explore` writes
 * one consistent picture into `playerData` and replaces the methods that would load it, so it has
 * to run before a view that reads this state. The entries then pass their arguments and show the
 * view; some add content a moment later, once showing has begun.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { WingLevelLog } from '#features/wing-chapters/chapters/wing-level-log';
import type { WingLevelSelectDiffculty } from '#features/wing-chapters/chapters/wing-level-select-diffculty';
import type { EventBuffView } from '#features/wing-chapters/events/event-buff-view';
import type { EventPetSelectView } from '#features/wing-chapters/events/event-pet-select-view';
import type { EventView } from '#features/wing-chapters/events/event-view';
import type { WingLevelSelectScene } from '#features/wing-chapters/map/wing-level-select-scene';
import type { ChapterDetail } from '#messages/records/wing-chapter';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils/server-time';

/** The exploration, half of it done, with pets on their way. */
function explore(): ChapterDetail {
  const { sysWingLevel } = sysData;
  const { wingLevelData } = playerData;
  const row = sysWingLevel.getLevelConf(3)!;
  const passNode = [2, 3, 4, 6, 7, 8];
  const nodes = sysWingLevel.nodesOf(row.mapId).filter(({ events }) => events.length > 0);
  // The same object becomes the open chapter and its entry in the list, as after a real load, so
  // the two cannot disagree.
  const detail: ChapterDetail = {
    id: 3,
    mapId: row.mapId,
    passNode,
    pass: 0,
    passEvent: { 301: 2, 305: 0 },
    buff: [21001],
    eventNode: nodes.map(({ node }) => node),
    bossLevel: 60,
    timeEvent: [{ key: `5+0+${getSecond() + 2399}`, value: '[11201,11301]' }],
    nodes: nodes.map(({ events, node }) => ({
      node,
      event: events.map(eId => ({ eId })),
    })),
  };
  // `nodes` only lends its length here. With enough of them, chapter 1 has passed nodes 2 to 10
  // and chapter 2 nodes 2 to 11. `passReward` is 0 for the first, whose reward still waits, and 1
  // for the second.
  const passed = [1, 2].map(id => ({
    id,
    mapId: id,
    passReward: id - 1,
    passNode: nodes.slice(0, 8 + id).map((_, i) => i + 2),
  }));
  own({ 200000: 12, 200001: 1, 200002: 0, 200003: 12, 200010: 1288 });
  // `nodeInfoDic` has to be filled by hand, because `requestChapterDetail`, which builds it, is
  // replaced below.
  Object.assign(wingLevelData, {
    chapterList: { list: [...passed, detail] },
    chapterDetail: detail,
    curSceneConf: row,
    mapResId: row.mapId,
    nodeInfoDic: new Map(detail.nodes!.map(node => [node.node ?? 0, node])),
    nodeLastTime: getSecond() + 1100,
    _curFbDiffculty: 2,
    // The server knows nothing of all this.
    requestChapterDetail: async () => {},
    requestChapterList: async () => {},
    // Null is also what the real method gives when no reply comes, so callers meet a case they
    // know.
    requestFindPoint: async () => null,
  });
  return detail;
}

/** Without points to explore with, nothing is asked of the server. */
const at =
  (event: number, node = 9, points = 12) =>
  (view: EventView) => {
    explore();
    // Has to follow `explore`, which hands out 12 of this item: the dialogue sample wants 0.
    own({ 200000: points });
    view.initData(event, node, 3, 0);
    void view.show();
  };

/** As far away as players can see it. */
const afar = (map: Node) => map.setScale(0.5);

export default {
  'view/wingLevelTileRes/1': afar,
  'view/wingLevelTileRes/2': afar,
  'view/wingLevelTileRes/3': afar,
  'view/wing_chapter/chapters_view': (view: { show(): void }) => {
    explore();
    view.show();
  },
  'view/wing_chapter/map_view': (view: WingLevelSelectScene) => {
    explore();
    view.show();
  },
  'view/wing_chapter/difficulty': (view: WingLevelSelectDiffculty) => {
    // Needs no `explore`, as the row of the chapter is passed in directly.
    view.initData(sysData.sysWingLevel.getLevelConf(3)!);
    view.show();
  },
  'view/wingLevelLogView': (view: WingLevelLog) => {
    explore();
    void view.show();
    const reward = [
      { itemId: 190001, amount: 240 },
      { itemId: 200010, amount: 40 },
    ];
    // The four entries cover the shapes of `content`: a reward, a chosen `idx` and a `buffId`.
    // They come 0.1 seconds after `show`, which is not awaited.
    view.scheduleOnce(
      () =>
        view.createLogItem([
          { eId: 301, time: getSecond(), content: JSON.stringify({ reward }) },
          { eId: 302, time: getSecond(), content: '{"idx":0}' },
          { eId: 306, time: getSecond(), content: '{"buffId":21024}' },
          { eId: 304, time: getSecond(), content: JSON.stringify({ reward }) },
        ]),
      0.1,
    );
  },
  'view/wingEventMonsterView': at(305),
  'view/wingEventDialogueView': at(302, 9, 0),
  'view/wingEventPetView': at(304, 5),
  'view/wingEventShop': at(307),
  'view/wingEventBuffView': (view: EventBuffView) => {
    // Runs the whole preparation and shows the view; the three buffs follow half a second later,
    // without an event reply to bring them.
    at(306)(view);
    view.scheduleOnce(() => view.showBuffs([21001, 21024, 21064]), 0.5);
  },
  'view/wingEventPetSelect': (view: EventPetSelectView) => {
    view.initData([11101], 3, 9, 0, 304, 0, 3, []);
    view.show();
  },
} satisfies Samples;
