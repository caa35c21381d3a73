import { Component } from '#engine/component';

/** A page of the copy hub that is more than a list. Its tab shows once there is one in the page's node. */
export abstract class DungeonPage extends Component {
  /** It comes into sight. */
  abstract initView(): void;
}
