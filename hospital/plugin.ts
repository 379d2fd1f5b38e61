import type { Plugin } from 'vite'

/** Serves the local hospital in development, beside the built app and in page tests. */
export function hospital(): Plugin {
  return { name: 'hospital' }
}
