/*
 * Registers the wing looks under their item type when the module loads.
 */
import { LookItemType, lookKinds } from '#features/advanced-looks/looks';
import { feature } from '#state/feature';
import { wingLooks } from './wing-looks';

lookKinds.set(LookItemType.wing, wingLooks);

export default feature({});
