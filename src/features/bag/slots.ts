import { Component } from '#engine/component';

/** The cell of a soul stone. The feature that owns the stones derives its own from this. */
export abstract class SoulStoneCell extends Component {
  abstract setData(refId: number, refLv: number, amount: number, showsTip: boolean): void;
}
