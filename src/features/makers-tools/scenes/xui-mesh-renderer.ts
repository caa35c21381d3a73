import { captureCamera } from '#engine/capture';
import { Component } from '#engine/component';
import { Camera } from '#engine/field/camera';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';

/** Shows in a picture what a camera sees. */
export class XUIMeshRenderer extends Component {
  camera = ref(Camera);
  textureSprite = ref(Sprite);

  override start(): void {
    this.refreshRenderTexture();
  }

  /** Again when the picture has got another size. */
  refreshRenderTexture(): void {
    const { node } = this.textureSprite;
    this.textureSprite.frame = captureCamera(this.camera, node.width, node.height);
  }
}
