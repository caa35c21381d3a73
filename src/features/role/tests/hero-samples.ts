/*
 * Sample data for looking at the views of careers and talents without playing up to them. Each
 * entry is keyed by the path of a view and fills it once it is there. Those that depend on the
 * player's state call beKnight first, since the views read playerData as they draw.
 */
import { afterMainLine, own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { CareerEvolve, careerEvolveEffect, EvolveSuccess } from '#features/role/career/career-evolve';
import type { CareerPreview } from '#features/role/career/career-preview';
import type { EvolvePreview } from '#features/role/career/evolve-preview';
import { HeroPage } from '#features/role/hero/hero-pages';
import type { HeroView } from '#features/role/hero/hero-view';
import type { TalentPreview } from '#features/role/talent/talent-preview';
import type { TalentSkillTips } from '#features/role/talent/talent-skill-tips';
import { playerData } from '#state/player-data';

/** A swordsman on his way, with talents in all three trees. */
function beKnight(): void {
  own({ 10001: 1280, 10002: 64, 10003: 12_345 });
  Object.assign(playerData.role._roleData, { level: 66, roleType: 8 });
  // The career id doubles as the time, which puts the changes in the order 1, 2, 7.
  playerData.role.zhuanzhiList = [1, 2, 7].map(iCareer => ({ iCareer, iTime: iCareer }));
  // The 50 points match the levels: four seats at 5, one at 10 and four more at 5.
  playerData.initTalant({
    infos: [
      ...[1, 2, 3, 4].map(iPos => ({ iType: 1, iPos, iLv: 5 })),
      ...[1, 2, 3, 4, 5].map(iPos => ({ iType: 6, iPos, iLv: iPos === 1 ? 10 : 5 })),
    ],
    iCostCount: 50,
  });
  // Stamp 4 is left out to show a gap; the others stand at levels 4, 8, 12 and 20.
  playerData.initAwakenData({ infos: [1, 2, 3, 5].map(id => ({ id, iLv: id * 4 })), status: 4 });
}

/** Another one each time. */
const pages = [HeroPage.awaken, HeroPage.skill, HeroPage.talent, HeroPage.career];
/**
 * Counts on across openings, so the fifth one comes round to the awakening page again.
 */
let opened = 0;

export default {
  'view/home/hero/hero_view': (view: HeroView) => {
    beKnight();
    afterMainLine(() => {
      view.show();
      view.showPagebyIndex(pages[opened++ % pages.length]!);
    });
  },
  'view/careerPreview': (view: CareerPreview) => view.setData(28, 66),
  'view/evolvePreview': (view: EvolvePreview) => {
    beKnight();
    view.initData(8, null);
  },
  'view/careerEvolve': (view: CareerEvolve) => view.initData([2, 11, 20], null),
  'view/home/hero/career/career_evolve_effect': (view: careerEvolveEffect) => void view.showBeforeRole(15),
  'view/home/hero/career/evolve_success': (view: EvolveSuccess) => {
    beKnight();
    view.initView(null);
  },
  'view/previewTalent': (view: TalentPreview) => {
    beKnight();
    view.initView(10);
  },
  'view/talentSkillTips': (view: TalentSkillTips) => view.setData(1099),
} satisfies Samples;
