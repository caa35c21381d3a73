import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { XScrollView } from '../lists/x-scroll-view';
import { ViewObject } from '../views/view-object';

interface MatchedServer {
  name: string;
  /** 1 for an area that takes part. */
  state: number;
}

/** The areas that a feature across servers has matched with the player's own. */
export class MatchServer extends ViewObject {
  scrollView = ref(ScrollView);
  prefItem = ref(Prefab);
  /** Set before the view shows. */
  serverList: readonly MatchedServer[] = [];

  override start(): void {
    if (this.serverList.length === 0) return;
    new XScrollView(this.scrollView).showRows(
      this.serverList,
      this.prefItem,
      MatchServerItem,
      (row, server) => row.setData(server),
    );
  }
}

export class MatchServerItem extends Component {
  txt_name = ref(Label);
  takesPart = ref(Node);

  setData({ name, state }: MatchedServer): void {
    this.txt_name.text = name;
    this.takesPart.active = state === 1;
  }
}
