import { Component } from '#engine/component';

/** A tab of the holy-equipment screen; it works on the position that is chosen there. */
export abstract class HolyPage extends Component {
  position = 0;

  /** Shows the chosen position as it is now. What the player has chosen there stays. */
  abstract refresh(): void;
}
