import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import { CareerApi } from './career/career-api';
import { AwakenData } from './career/career-data';
import { takeHero } from './career/returned';
import { SysCareer } from './career/sys-career';
import { HeroPage, hasHeroDot } from './hero/hero-pages';
import { PlayerApi } from './level-up/player-api';
import { RoleData } from './role-data';
import { SysHero } from './sys-hero';
import { TalentApi } from './talent/talent-api';
import { TalantData } from './talent/talent-data';

const {
  openid_10001: ROLE,
  openid_10002: TALENTS,
  openid_10040: AWAKENING,
  openid_140001: INVITATIONS,
  openid_190014: SIGN_IN,
  openid_210001: ONLINE_DRAW,
  openid_600001: MAIL,
} = FunctionOpenId;

const openHero = (page: HeroPage) => () =>
  viewManage.shortLoad('view/home/hero/hero_view', view => {
    view.showPagebyIndex(page);
    view.show();
  });

export default feature({
  player: { role: RoleData, awakenData: AwakenData, talant: TalantData },
  tables: { sysHero: SysHero, sysCareer: SysCareer },
  requests: { playerApi: PlayerApi, careerApi: CareerApi, talantApi: TalentApi },
  dots: {
    [ROLE]: hasHeroDot,
    [INVITATIONS]: () => playerData.role.getRedInviteFriend(),
    [SIGN_IN]: () => playerData.role.sevenSignReddot(),
    [ONLINE_DRAW]: () => playerData.role.onlineRewardReddot(),
    [MAIL]: () => playerData.role.getEamilRed(),
  },
  opens: {
    [ROLE]: openHero(HeroPage.career),
    [TALENTS]: openHero(HeroPage.talent),
    [AWAKENING]: openHero(HeroPage.awaken),
  },
  returned: takeHero,
});
