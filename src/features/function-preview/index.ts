// Shows functions before they open, and pays when they do. On the screen: 功能预告.

import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { whileTrue } from '#ui/home/side/to-function';
import { viewManage } from '#ui/views/view-manage';
import { checkFunctionPreviewRed, functionPreviews } from './previews';
import './rows';

/**
 * Types the function that the feature lends below, so that it can be called on playerData.
 */
declare module '#state/player-data' {
  interface PlayerData {
    checkFunctionPreviewRed(): boolean;
  }
}

function open(): void {
  viewManage.open(DRD.viewObject.activityFunctionPreview, view => view.init());
}

/**
 * Previews that have not opened count too, so this stays true until the last one is claimed; an
 * empty table gives false.
 */
const isLeft = () => functionPreviews().some(({ isGet }) => !isGet);

/** The next function gives the entrance its picture and its name. */
const next = () => functionPreviews()[0]?.row;

/**
 * The entrance and side button 22 share isLeft, open and the dot check, so a change to one of
 * these reaches both.
 */
export default feature({
  lends: { checkFunctionPreviewRed },
  dots: { [Functions.PREVIEW]: checkFunctionPreviewRed },
  opens: { [Functions.PREVIEW]: open },
  entrances: {
    [Functions.PREVIEW]: {
      isShown: isLeft,
      // An empty table leaves no next preview, and then there is no picture instead of a path
      // without a name.
      picture: () => next() && DRD.icon.activityFunctionPreviewIcon + next()!.icon,
      title: () => next()?.name,
    },
  },
  sideButtons: { 22: { press: open, timeLeft: () => whileTrue(isLeft()), dot: checkFunctionPreviewRed } },
  returned: () => tellRed(RedPointType.functionPreview),
});
