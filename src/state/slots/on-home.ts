import type { Component } from '#engine/component';
import { Slot } from './slot';

type Type = new () => Component;

/** What lives as long as the home screen does. */
export const onHome = new Slot<Type, readonly Type[]>();
