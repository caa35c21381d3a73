// Formations under the hero. On the screen: 阵法; in messages: mount.

import { LookItemType, lookKinds } from '#features/advanced-looks/looks';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton, Functions } from '#state/public-def/functions';
import { SkinType } from '#state/public-def/looks';
import type { PlayerDetails } from '#state/slots/player-blocks';
import { sysData } from '#state/sys-data';
import { decoded } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { HaloApi } from './halo-api';
import { HaloData, pictureOf } from './halo-data';
import { haloLooks } from './halo-looks';
import { SysHalo } from './sys-halo';

// Runs as the module loads, so halos are in the map of look kinds before any screen of this
// feature opens.
lookKinds.set(LookItemType.halo, haloLooks);

/**
 * The look that another player shows in the mount slot; 0 when he shows none or the record leaves
 * it out.
 */
const shownBy = ({ showInfo }: PlayerDetails): number => showInfo?.skins?.[SkinType.mount] ?? 0;

export default feature({
  player: { haloData: HaloData },
  tables: { sysHalo: SysHalo },
  requests: { haloApi: HaloApi },
  heroBuffs: () => playerData.haloData.getBuff(),
  dots: {
    // True as soon as one of the four ways to grow has something to do; the main view asks the
    // same four for its tabs.
    [Functions.HALOS]() {
      const { haloData } = playerData;
      return (
        haloData.getUpLvRedPoint() ||
        haloData.getRefineRedPoint() ||
        haloData.getAllAdvRedPoint() ||
        haloData.getAllEnhanceRedPoint()
      );
    },
  },
  inUse: { [Functions.HALOS]: () => playerData.haloData.getCurHaloIcon() },
  looks: {
    [SkinType.mount]: {
      // The record may not be there yet, hence the optional step; 0 means that nothing is worn.
      worn: () => playerData.haloData?.sHaloData.use_m_id ?? 0,
      modelOf: id => sysData.sysHalo.getHaloAppearanceById(id)?.modle,
      all: () => sysData.sysHalo.haloAppearance,
      // Despite its name, `isLock` counts here as having the look.
      has: id => playerData.haloData.isLock(id),
    },
  },
  ofOthers: [
    {
      functionId: Functions.HALOS,
      place: 7,
      name: '阵法',
      // `||` rather than `??`, because a shown look of 0 must fall back to the usual look of his
      // level. Without a level there is no row, and the picture is that of id 0.
      piece: details => {
        const level = sysData.sysHalo.getNormalInfoByLv(details.mount?.n_lv ?? 0);
        return pictureOf(shownBy(details) || (level?.appearanceId ?? 0));
      },
      open(details, previous) {
        // Without a mount record there is nothing to show, so the tap does nothing.
        if (!details.mount) return;
        viewManage.shortLoad(DRD.viewObject.haloTipsMainView, view => {
          void view.show(previous);
          view.initView(shownBy(details), details);
        });
      },
    },
  ],
  returned({ mountData }) {
    // The data goes in before the events, so that listeners read the new record.
    playerData.initHaloData(decoded(mountData, {}));
    for (const event of ['ChangeFuncIcon', 'ChangeBuffEffect', 'SkinSetChange'] as const)
      overallEventTarget.emit(event);
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.Halo);
  },
});
