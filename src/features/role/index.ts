// The hero: levels, careers, talents and awakening. On the screen: 职业; in messages: playerInfo.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import { CareerApi } from './career/career-api';
import { AwakenData } from './career/career-data';
import { takeHero } from './career/returned';
import { SysCareer } from './career/sys-career';
import { HeroPage, heroDot } from './hero/hero-pages';
import { PlayerApi } from './level-up/player-api';
import { RoleData } from './role-data';
import { SysHero } from './sys-hero';
import { TalentApi } from './talent/talent-api';
import { TalantData } from './talent/talent-data';

/**
 * The empty tuples mean that both events are sent without arguments.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    CareerRoleChangeVisible: [];
    EvolveCloseCallBack: [];
  }
}

/**
 * Returns an opener instead of opening at once, since the table below needs functions to call
 * later. The page is asked for in the callback, when there is a view; if its function is closed,
 * the view stays on its current page and shows a tip.
 */
const openHero = (page: HeroPage) => () =>
  viewManage.open('view/home/hero/hero_view', view => view.showPagebyIndex(page));

export default feature({
  player: { role: RoleData, awakenData: AwakenData, talant: TalantData },
  tables: { sysHero: SysHero, sysCareer: SysCareer },
  requests: { playerApi: PlayerApi, careerApi: CareerApi, talantApi: TalentApi },
  // Wrapped in a function, so that the talents are read when the buffs are asked for and not while
  // the module loads.
  heroBuffs: () => playerData.talant.getBuff(),
  dots: {
    [Functions.CAREER]: heroDot,
    // Titles, sign-in and mail have a dot here but no opener.
    [Functions.TITLES]: () => playerData.role.getTittleRed(),
    [Functions.SIGN_IN]: () => playerData.role.sevenSignReddot(),
    [Functions.MAIL]: () => playerData.role.getEamilRed(),
  },
  opens: {
    [Functions.CAREER]: openHero(HeroPage.career),
    [Functions.TALENTS]: openHero(HeroPage.talent),
    [Functions.AWAKENING]: openHero(HeroPage.awaken),
  },
  returned: takeHero,
});
