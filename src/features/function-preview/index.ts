import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { checkFunctionPreviewRed } from '#state/player/offers';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { viewManage } from '#ui/views/view-manage';
import './rows';

export default feature({
  dots: { [Functions.PREVIEW]: checkFunctionPreviewRed },
  opens: {
    [Functions.PREVIEW]: () =>
      viewManage.shortLoad(DRD.viewObject.activityFunctionPreview, view => {
        view.init();
        view.show();
      }),
  },
  returned: () => tellRed(RedPointType.functionPreview),
});
