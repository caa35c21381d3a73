// Talents that are studied one at a time, for hours. On the screen: 研究; in messages: home, talent.

import { addToSysHome } from '#features/home-park/sys-home';
import { audioManage } from '#state/audio-manage';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { HomeStudyApi } from './home-study-api';
import { HomeStudyData } from './study-data';
import { StudyLocks } from './study-locks';
import { StudyReminder } from './study-reminder';
import { SysStudy } from './sys-study';

// Runs as the module loads; the views and data of the study look up talents and levels through
// `sysData.sysHome`.
addToSysHome(SysStudy, StudyLocks);

export default feature({
  player: { study: HomeStudyData },
  requests: { homeStudyApi: HomeStudyApi },
  pushes: {
    /** Somebody has helped. */
    onGuildHelpNotify({ type }) {
      // The sound belongs to the open view: help that comes while the player is elsewhere stays
      // silent.
      if (type === CycleOperType.HomeTalentEnd && playerData.study.inView)
        void audioManage.playOneShot('sound/sound_11');
    },
  },
  dots: {
    // Lit when an ended study waits to be collected, or when none is running and one could be paid
    // for.
    [Functions.STUDY]: () => playerData.study.isTalentUpgradeFinishRed() || playerData.study.isRedTitle(),
  },
  inPark: { [Functions.STUDY]: { prefab: 'view/study/park_entry', at: [0, 205] } },
  onHome: [StudyReminder],
  returned({ homeTalentInfo }) {
    // These two are known to the client alone. The fresh data would set them back to 1 and false,
    // and a view that is still open would lose its choice and be taken for closed.
    const { studynum, inView } = playerData.study;
    playerData.study = Object.assign(new HomeStudyData(homeTalentInfo), { studynum, inView });
  },
});
