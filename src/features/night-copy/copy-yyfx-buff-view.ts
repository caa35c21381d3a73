/*
 * Lists the special buffs of the night copy and explains the one that is tapped. init fills the
 * list and hands each row the view; a tap on a row goes back through explain, which fills the
 * panel and shows it. On enabling, the view may also point a guide at the first row, depending on
 * the stored guide step.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { CopyBuffRow } from '#features/copies/rows';
import { pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';

/** The hub has led the player here. */
const LED = 3;
/**
 * Stored on the guided tap; guide asks for exactly LED, so it does not point again.
 */
const EXPLAINED = 4;
const TEXT = 143;

/** A special buff; a tap explains it. */
export class CopyYyfxItem extends Component {
  bg = ref(Sprite);
  /** By quality. */
  grounds = refs(SpriteFrame);
  label = ref(Label);
  myName = '';
  desc = '';
  view: CopyYyfxBuffView | null = null;

  init({ buff, quality, des = '' }: CopyBuffRow, view: CopyYyfxBuffView): void {
    this.view = view;
    this.desc = des;
    this.myName = sysData.sysSkill.findBuffById(buff)?.name ?? '';
    this.label.text = this.myName;
    // Quality counts from 1, so quality 1 takes grounds[0]; one without a ground of its own falls
    // back to the last.
    this.bg.frame = this.grounds[quality - 1] ?? this.grounds.at(-1)!;
  }

  onclick(): void {
    this.view?.explain(this.myName, this.desc);
  }
}

/** All special buffs of the night's monsters. */
export class CopyYyfxBuffView extends ViewObject {
  list = ref(RowList);
  node_hurt = ref(Node);
  txt_name = ref(Label);
  txt_desc = ref(Label);

  init(): void {
    this.closeNodeHurt();
    const { sysCopy, sysSkill } = sysData;
    // Rows whose buff is unknown are left out, or they would stand in the list without a name.
    const rows = sysCopy.copyBuffRef.filter(
      ({ section, buff }) => section === FubenType.yyfx && sysSkill.findBuffById(buff),
    );
    this.list.showRows(rows, CopyYyfxItem, (item, row) => item.init(row, this));
  }

  override onEnable(): void {
    // The list is laid out by then.
    this.scheduleOnce(this.guide);
  }

  /**
   * An arrow function, since scheduleOnce gets it without its view.
   */
  guide = (): void => {
    if (playerData.guideData[GuideType.EternalNight] !== LED || this.viewManage.guideMask?.isGuide) return;
    const tapped = () => playerData.setGuideData(GuideType.EternalNight, EXPLAINED);
    // With an empty list there is no first row, and null is passed on.
    pointAt(this.list.content.children[0] ?? null, { view: this, force: true, desId: TEXT, tapped });
  };

  explain(name: string, description: string): void {
    this.txt_name.text = name;
    this.txt_desc.text = description;
    this.node_hurt.active = true;
  }

  closeNodeHurt(): void {
    this.node_hurt.active = false;
  }
}
