/*
 * Shows the page of total payments with 98 yuan paid and the step of 6 taken, so 30 and 68 can be
 * claimed and 128 is still running.
 */
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import type { ActivityAccumulationRecharge } from '#features/recharge-steps/activity-accumulation-recharge';

export default {
  'view/activity/activity_everyday/activity_accumulation_recharge': (page: ActivityAccumulationRecharge) =>
    showInContainer(page.node, 2_800_001, { recharge: 98, rewards: [6] }),
} satisfies Samples;
