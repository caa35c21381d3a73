import { mkdirSync } from 'node:fs';
import { type Browser, chromium, type Page } from 'playwright-core';
import { preview, type PreviewServer } from 'vite';
import { gameServerPlugin } from '../../server/vite-plugin';

const root = `${import.meta.dirname}/../..`;
const screenshots = `${root}/node_modules/.cache/screenshots`;

/** No scripts from strings, as on the mini-game hosts; the game's own server on the same machine is all it talks to. */
const POLICY = "default-src 'self'; style-src 'self' 'unsafe-inline'; img-src 'self' data: blob:; connect-src 'self' ws:";

const ARGUMENTS = [
  '--use-angle=swiftshader',
  '--enable-unsafe-swiftshader',
  '--disable-background-networking',
  '--disable-component-update',
  '--disable-sync',
  '--no-first-run',
];
