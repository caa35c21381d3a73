import { feature } from '#state/feature';
import { FunctionOpenId } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';

/** Of the settings window. */
const FASHIONS = 1;

export default feature({
  opens: {
    [FunctionOpenId.openid_90003]: () =>
      viewManage.shortLoad('view/set/set_main_view', view => {
        view.initOpenInd(FASHIONS);
        view.show();
      }),
  },
});
