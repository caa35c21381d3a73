/*
 * Points at the first equipment slot that holds something, once strengthening is open. It checks
 * three seconds after the start and again whenever the home guide finds nothing in its own chain
 * to show. Only the tap stores step 1, so a hint that was passed by comes back with a later check.
 */
import { Component } from '#engine/component';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { EquipView } from '../equipment/screen/equip-view';
import { guideMask, pointAt } from './guide-mask';

const STRENGTHENING = Functions.STRENGTHENING;
/** Seconds until the home screen has come to rest. */
const START = 3;

/** On the equipment screen: shows once that what is worn can be strengthened. */
export class GuideStrength extends Component {
  override start(): void {
    overallEventTarget.on('GuideStrengMsg', this.check, this);
    this.scheduleOnce(this.check, START);
  }

  check = (): void => {
    const { sysFuncOpen } = sysData;
    const screen = this.getComponent(EquipView);
    const worn = screen?.pos.find(({ equipdata }) => equipdata);
    // `pointAt` replaces whatever guide is showing, so a running one has to be respected here.
    if (!worn || !screen?.isOnTop() || guideMask()?.isGuide) return;
    if (!sysFuncOpen.hasScreen(STRENGTHENING) || !sysFuncOpen.IsOpenFunction(STRENGTHENING)) return;
    if (playerData.guideData[GuideType.StrengEquip]) return;
    pointAt(worn.node, { desId: 125, tapped: () => playerData.setGuideData(GuideType.StrengEquip, 1) });
  };
}
