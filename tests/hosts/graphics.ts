import type { Drawing } from '#host/host';

/** Takes every drawing and measures letters by their number. */
export function drawingStandIn(): Drawing {
  const values: Record<string | symbol, unknown> = {
    measureText: (text: string) => ({
      width: 10 * text.length,
      actualBoundingBoxAscent: 8,
      actualBoundingBoxDescent: 2,
    }),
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

/** Everything succeeds, and what is drawn is counted. */
export function webGlStandIn(canvas: object, drawn: () => void): object {
  const values: Record<string | symbol, unknown> = {
    canvas,
    createVertexArray: () => ({}),
    drawElements: drawn,
    drawArrays: drawn,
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
