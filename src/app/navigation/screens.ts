import type { ComponentType } from 'react';
import type { AppManifest, Screen, Tab } from '../manifest';

/** Screens of all features, by route key. */
export const screens = new Map<string, Screen>();
export const tabs = new Map<string, Tab>();
export const overlays: ComponentType[] = [];

export function installScreens(features: readonly AppManifest[]) {
  for (const feature of features) {
    for (const [route, screen] of Object.entries(feature.screens ?? {})) screens.set(route, screen);
    for (const [route, tab] of Object.entries(feature.tabs ?? {})) tabs.set(route, tab);
    for (const overlay of feature.overlays ?? [])
      if (!overlays.includes(overlay)) overlays.push(overlay);
  }
}
