import type { Drawing } from '#host/host';

/** What has come to a screen that nobody sees. */
export class ScreenLog {
  /** The first canvas of a program is its screen. */
  canvas: { width: number; height: number } | null = null;
  drawn = 0;
  /** Textures on the graphics card. */
  textures = 0;
  readonly texts = new Set<string>();
}

/** Takes every drawing, notes its texts, and measures letters by their number. */
export function drawingStandIn({ texts }: ScreenLog): Drawing {
  const values: Record<string | symbol, unknown> = {
    fillText: (text: string) => void texts.add(text),
    // Some hosts tell no more of it.
    measureText: (text: string) => ({ width: 10 * text.length }),
    getImageData: (_x: number, _y: number, width: number, height: number) => ({
      data: new Uint8ClampedArray(4 * width * height),
      width,
      height,
    }),
  };
  return new Proxy(values, {
    get: (_, name) => (name in values ? values[name] : () => ({ addColorStop() {} })),
  }) as unknown as Drawing;
}

const CONSTANT = /^[A-Z][A-Z0-9_]+$/;

/** Everything succeeds. */
export function webGlStandIn(canvas: object, log: ScreenLog): object {
  const draw = () => void log.drawn++;
  const values: Record<string | symbol, unknown> = {
    canvas,
    createVertexArray: () => ({}),
    drawElements: draw,
    drawArrays: draw,
    createTexture: () => ({ number: log.textures++ }),
    deleteTexture: () => void log.textures--,
    getContextAttributes: () => ({ stencil: true }),
    getExtension: () => null,
    getParameter: () => 16,
    getError: () => 0,
    getShaderPrecisionFormat: () => ({ precision: 23 }),
    getShaderParameter: () => true,
    // The program has linked, with no attributes or uniforms of its own.
    getProgramParameter: (_program: object, name: string) => (name === 'LINK_STATUS' ? true : 0),
    getProgramInfoLog: () => '',
    getShaderInfoLog: () => '',
    isContextLost: () => false,
    checkFramebufferStatus: () => 'FRAMEBUFFER_COMPLETE',
  };
  return new Proxy(values, {
    get(_, name) {
      if (name in values) return values[name];
      return typeof name === 'string' && CONSTANT.test(name) ? name : () => ({});
    },
  });
}
