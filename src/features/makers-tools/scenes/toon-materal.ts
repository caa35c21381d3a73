import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { optional } from '#engine/refs';

/** How a figure would be shaded like a drawing. Nothing draws figures so yet; the values are kept for it. */
export class ToonMateral extends Component {
  renderer = optional(ModelView);
  /** Colours are packed numbers, two hexadecimal digits for each part. */
  lineColor = 0x38_20_12;
  mainColor = 0xf0_ef_e8;
  shadeColor1 = 0xb3_8b_59;
  shadeColor2 = 0x33_33_33;
  specular = 0x63_4d_1e_4c;
  baseStep = 0.5;
}
