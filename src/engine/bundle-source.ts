/** Where the files of bundles come from. Bundles lie side by side: "resources/index.json". */
export interface BundleSource {
  /** The content of a JSON file of a bundle or at a web address. */
  json(file: string): Promise<unknown>;
  /**
   * Makes a picture ready to be drawn at once, and tells its size in pixels. For an address that does not end with the
   * kind of the picture, `type` names it, such as ".png".
   */
  picture(source: string, type?: string): Promise<{ width: number; height: number }>;
}

/** For runs without a screen: JSON files by name, as texts; every picture is there and has no size. */
export function memorySource(files: Readonly<Record<string, string>>): BundleSource {
  return {
    async json(file) {
      const text = files[file];
      if (text === undefined) throw new Error(`no file ${file}`);
      return JSON.parse(text);
    },
    async picture() {
      return { width: 0, height: 0 };
    },
  };
}

let current = memorySource({});

export function setBundleSource(source: BundleSource): void {
  current = source;
}

export const bundleSource = (): BundleSource => current;
