import type { ParkView } from '#features/home-park/park-view';
import { sysData } from '#state/sys-data';
import { beGreat } from '../../../debug/sample-data';
import type { Samples } from '../../../debug/samples';

export default {
  'view/park_view': (_view: ParkView) => {
    beGreat();
    sysData.sysFuncOpen.hasScreen = () => true;
  },
} satisfies Samples;
