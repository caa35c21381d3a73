/*
 * Registers a debug sample for the park that just calls beGreat.
 */
import { beGreat } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { ParkView } from '#features/home-park/park-view';

export default { 'view/park_view': (_view: ParkView) => beGreat() } satisfies Samples;
