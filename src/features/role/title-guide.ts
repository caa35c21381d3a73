import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';

/** Where tasks lead. Those on the home screen have the numbers of its weak guides. */
export const ActivityTitlesGuide = {
  openTng: 1,
  upgradeTng: 2,
  passLv: 13,
  challengeJJC: 12,
  changeJob: 101,
  juexing: 102,
} as const;

/** Set by a task of the titles that leads away, for the screen that it leads to; 0 for none. */
export const titleGuide = { guideId: 0 };

/** The titles explain themselves to whoever is led there for the first time. */
export function beginTitleGuide(): void {
  if (!playerData.guideData[GuideType.Title]) playerData.setGuideData(GuideType.Title, 1);
}
