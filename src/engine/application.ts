import { Emitter } from './emitter';

interface ApplicationEvents {
  /** The player sees the program again. */
  show: [];
  /** The player has left it for something else; frames may stop. */
  hide: [];
  /** The device runs short of memory. */
  'low-memory': [];
}

/** The running program as its host sees it. The host fills in what it knows. */
class Application extends Emitter<ApplicationEvents> {
  version = '';
  /** True in development builds only. */
  development = false;
  /** Frames a second that the host's loop aims at. */
  frameRate = 60;
  /** Whether more than one finger counts. */
  multiTouch = true;
  /** Ends the program; a host without an end does nothing. */
  exit: () => void = () => {};
  /** 0 to below 1, never the same: for looks, not for what must be repeatable. */
  random: () => number = Math.random;
}

export const application = new Application();
