import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { TDGameCheckHero } from '../heroes/td-game-check-hero';
import type { TDHeroGrid } from '../heroes/td-hero-grid';
import { TDBagItem, TDGameData, TDStatsType } from '../run/td-game-data';
import { TDGameScheduledTask } from '../run/td-game-scheduled-task';
import type { TDGameTips } from '../run/td-game-tips';
import { TDGameTipsType } from '../run/td-game-tips';
import type { TDMain } from '../run/td-main';
import { MonsterKind } from '../run/td-monster-ctrl';
import type { TDPauseView } from '../run/td-pause-view';
import type { TDResultView } from '../run/td-result-view';
import type { TDBossResultView } from '../summon/td-boss-result-view';
import type { TDCallQualityTipsView } from '../summon/td-call-quality-tips-view';
import type { TDEffectPreview } from '../summon/td-effect-preview';
import type { TDChapterRewardPreview } from '../views/td-chapter-reward-preview';
import type { TDEntranceView } from '../views/td-entrance-view';
import type { TDPetDetailView } from '../views/td-pet-detail-view';
import type { TDPetSelectView } from '../views/td-pet-select-view';
import type { TDPetSkillTips } from '../views/td-pet-skill-tips';

/**
 * Pet ids in the order in which they are put on the field. An id that stands here three times is
 * added three times.
 */
const STAGE = [
  11203, 11203, 11203, 11104, 11104, 11304, 11304, 11304, 11505, 11505, 11505, 11905, 11905, 11706, 11403,
  11110,
];

/** The seventh wave of a run, in which much goes on. */
async function startRun(view: TDMain): Promise<void> {
  const { sysPet, sysTowerDefend } = sysData;
  // The list counts from 0, so this is its seventh chapter; the second argument is the number of
  // draws.
  view.init(sysTowerDefend.tdChapterConfig[6]!, 1234);
  const { tdGameCtrl: field, tdGameUICtrl: screen } = view;
  // Can be read only after init, which has to leave an instance behind.
  const data = TDGameData.instance!;
  for (const id of STAGE) field.addHero(field.node, sysPet.findById(id)!);
  data.resultBagItem(TDBagItem.SUMMON_COINS, 12_345);
  data.resultBagItem(TDBagItem.LUCK_COINS, 25);
  const row = field.towerDefendWaveConfig[9]!;
  for (let i = 0; i < 14; i++) {
    // The first thirteen take the ids 1 to 10 and then 1 to 3 again; the last, with i at 13, is
    // the boss with id 201.
    const id = i === 13 ? 201 : 1 + (i % 10);
    const monster = await TDGameScheduledTask.loadRes(id);
    // An id that loads nothing leaves a gap. The others keep their places, as these depend on i
    // and not on how many have come.
    if (!monster) continue;
    monster.type = i === 13 ? MonsterKind.boss : MonsterKind.usual;
    monster.init(field, row, id, 40);
    field.addMonster(monster, row);
    // The hold is lifted for this single update and set again right after it. The step grows with
    // i, from 2.4 for the first to 33.6 for the boss, so the monsters are spread out and do not
    // stand in one heap.
    field.holds.release('start');
    monster.update(2.4 * (i + 1));
    field.holds.hold('start');
    // Leaves the first with 40% of its health and the boss with 92%, so that bars of many lengths
    // are seen. The value is changed directly, hence the call that redraws the bar.
    monster.hp *= 0.4 + 0.04 * i;
    monster.hpBar?.updateHp();
  }
  screen.taskCB({ task: row } as TDGameScheduledTask, 10, 30);
  screen.timeUpdate(12);
  screen.updateBossAtkTime(45);
  // It is for those who build the game.
  field.testZH!.active = false;
}

/** A run under way for the windows that belong to one. */
function run(): TDGameData {
  // Each call replaces the shared instance, so samples do not inherit coins or waves from one
  // another.
  const data = new TDGameData(1234);
  TDGameData.instance = data;
  data.petStageMax = 30;
  data.resultBagItem(TDBagItem.SUMMON_COINS, 12_345);
  data.resultBagItem(TDBagItem.LUCK_COINS, 25);
  // Has only what is listed here and just below. A window that comes to read anything else from
  // the field will find it undefined until it is added.
  const field = {
    damageTotal: 123_456_789,
    heroGrids: [],
    getHeroStageCount: () => 2,
    hasRoomFor: () => true,
    valid: true,
  };
  data.tdGameCtrl = Object.assign(field, {
    holds: { hold() {}, release() {} },
    towerDefendWaveConfig: { length: 30 },
    expected: [],
  }) as never;
  data.setStatsData(TDStatsType.TOTAL_KILL);
  data.passWaveNum = 30;
  data.alreadPassWave = 0;
  data.waveNum = 30;
  return data;
}

/**
 * Carries just the chapter and the field; it must come from a run made before, as the field is
 * taken from its data.
 */
const mainOf = (data: TDGameData) =>
  ({ chapterConfig: sysData.sysTowerDefend.tdChapterConfig[0]!, tdGameCtrl: data.tdGameCtrl }) as TDMain;

const pet = (id: number) => sysData.sysPet.findById(id)!;

/** For windows that need no more than a run. */
const inRun = (view: { init(): void }) => {
  // Pets and run both have to be there before init, which gets no arguments and must find them by
  // itself.
  own({ 11110: 1 });
  run();
  view.init();
};

const samples = {
  towerDefendMainView: async (view: TDMain) => {
    own({ 11107: 1, 11905: 1 });
    view.show();
    await startRun(view);
  },
  'td/check_hero': (panel: Node) => {
    own({ 11110: 1 });
    const gameCtrl = run().tdGameCtrl!;
    const _configData = sysData.sysTowerDefend.tdAttrConfigMap.get(11106)!;
    const hero = { pet: pet(11106), row: _configData, raised: () => 0 };
    const grid = { heroId: 11106, heroes: [hero], _configData, gameCtrl };
    panel.getComponent(TDGameCheckHero)!.show(grid as unknown as TDHeroGrid);
  },
  towerDefendEntranceView: (view: TDEntranceView) => {
    const role = playerData.role._roleData;
    // Copied before the change, so the other entries stay and the former object is not touched.
    role.copyLevel = { ...role.copyLevel, [FbId.towerDefend]: 4 };
    role.copyScore = { ...role.copyScore, [FbId.towerDefend]: 20 };
    playerData.role.setTaskConditions({ [TaskConditionType.total_extractCompanionNew]: 1234 });
    view.selectRace = [1, 3, 9];
    view.init();
    view.testNode.active = false;
  },
  towerDefendPauseView: (view: TDPauseView) => view.init(mainOf(run())),
  towerDefendResultView: (view: TDResultView) => void view.init(true, mainOf(run())),
  towerDefendInjuryStatsView: inRun,
  towerDefendGameTips: (view: TDGameTips) => view.init(TDGameTipsType.BOSS_WARNING, 10, 50),
  towerDefendEnhView: inRun,
  towerDefendRandSummonView: inRun,
  towerDefendCallMythView: inRun,
  towerDefendCallQualityTipsView: (view: TDCallQualityTipsView) => {
    run();
    view.init(11106, 60);
  },
  towerDefendBossResultView: (view: TDBossResultView) => {
    own({ 11110: 1 });
    run();
    // Index 9 is the tenth row of the wave list asked for with 1.
    view.init(true, sysData.sysTowerDefend.getTowerDefendWaveConfigs(1)![9]!);
  },
  towerDefendEffectPreview: (view: TDEffectPreview) => view.init(1234, view),
  towerDefendChapterRewardPreview: (view: TDChapterRewardPreview) => {
    view.show();
    view.init();
  },
  towerDefendPetSelectView: (view: TDPetSelectView) => {
    own({ 11110: 1 });
    view.init({ selectRace: [1, 3, 9] } as TDEntranceView);
  },
  towerDefendPetDetailView: (view: TDPetDetailView) => view.init(pet(12010)),
  towerDefendPetSkillTips: (view: TDPetSkillTips) => view.setData(106, 6),
} satisfies Samples;

/**
 * The keys above are short; 'td/check_hero' becomes 'tower_defence/view/td/check_hero'.
 */
export default Object.fromEntries(
  Object.entries(samples).map(([key, fill]) => [`tower_defence/view/${key}`, fill]),
) as Samples;
