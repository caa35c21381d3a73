import { HalfFullScreenView } from '#ui/views/half-full-screen-view';

/** Explains the difficulties. */
export class WingLevelHardView extends HalfFullScreenView {}
