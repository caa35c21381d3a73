import { audioManage } from '#state/audio-manage';
import { HomeMapView } from './home-map-view';

/** For a view with music of its own: what plays before. Nothing for that of the home screen, which may change meanwhile. */
export const musicBefore = (): string =>
  audioManage.currentSound === HomeMapView.curSound ? '' : audioManage.currentSound;

/** In `close`, not when the view is destroyed: what lies beneath may close next, with music of its own. */
export const playAgain = (before: string): void => void audioManage.play(before || HomeMapView.curSound);
