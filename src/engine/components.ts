import { Camera, ScreenLayer } from './field/camera';
import { BoxCollider, CapsuleCollider } from './field/collider';
import { TiledMapView } from './field/tiled-map';
import { ModelView } from './motion/model';
import { NodeAnimation } from './motion/node-animation';
import { ParticleSystem } from './motion/particle-system';
import { ParticleView } from './motion/particles';
import { SpineView } from './motion/spine';
import { registerComponents } from './registry';
import { AudioSource } from './sound';
import { Button } from './ui/button';
import { EditBox } from './ui/edit-box';
import { Label } from './ui/label';
import { Layout } from './ui/layout';
import { Mask } from './ui/mask';
import { ProgressBar } from './ui/progress-bar';
import { RichText } from './ui/rich-text';
import { ScrollView } from './ui/scroll-view';
import { Slider } from './ui/slider';
import { Sprite } from './ui/sprite';
import { Toggle, ToggleGroup } from './ui/toggle';
import { TouchBlocker } from './ui/touch-blocker';
import { Widget } from './ui/widget';
import { VideoView } from './video';

/** What prefabs can use without a game. */
registerComponents({
  AudioSource,
  BoxCollider,
  Button,
  Camera,
  CapsuleCollider,
  EditBox,
  Label,
  Layout,
  Mask,
  ModelView,
  NodeAnimation,
  ParticleSystem,
  ParticleView,
  ProgressBar,
  RichText,
  ScreenLayer,
  ScrollView,
  Slider,
  SpineView,
  Sprite,
  TiledMapView,
  Toggle,
  ToggleGroup,
  TouchBlocker,
  VideoView,
  Widget,
});
