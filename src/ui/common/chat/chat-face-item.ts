/*
 * Shows one face with its picture and name, and hands its id to the listener when clicked.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { setSprite } from '#state/utils';

export interface FaceRow {
  id: number;
  picture: string;
  name?: string;
}

/** A face that the player can send. */
export class ChatFaceItem extends Component {
  icon = ref(Sprite);
  faceName = ref(Label);
  /**
   * While this is null a click does nothing; the listener gets the id from the latest `init`.
   */
  onClickItem: ((faceId: number) => void) | null = null;
  #id = 0;

  init({ id, picture, name = '' }: FaceRow): void {
    this.#id = id;
    void setSprite(this.icon, DRD.icon.faceIcon + picture);
    this.faceName.text = name;
  }

  onClick(): void {
    this.onClickItem?.(this.#id);
  }
}
