import { dirname } from 'node:path';

/** Modules find their files from where they are written, not from where the program lies. */
export const ownFolders = {
  name: 'own-folders',
  transform: (code, id) =>
    code.includes('import.meta.dirname')
      ? { code: code.replaceAll('import.meta.dirname', JSON.stringify(dirname(id))), map: null }
      : null,
};
