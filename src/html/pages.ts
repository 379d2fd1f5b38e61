import type { Component } from 'vue'
import { pageWindow, type WindowRow } from '@/kit/pageWindow'

/** The pages seen first come with the app itself. */
const firstFiles = import.meta.glob<Component>(
  ['./index_win.vue', './Login/Guide.vue', './Login/Login_win.vue'],
  { eager: true, import: 'default' }
)
const files = import.meta.glob<{ default: Component }>([
  './**/*.vue',
  '!./index_win.vue',
  '!./Login/Guide.vue',
  '!./Login/Login_win.vue',
  '!./**/parts/**',
  '!./Blocks*/**',
  '!./Blocks*'
])
/** What the pages are made of, shown to whoever works on them; a build for users has none of it. */
const blocks =
  import.meta.env.MODE === 'production'
    ? {}
    : import.meta.glob<{ default: Component }>(['./Blocks_win.vue', './Blocks/*.vue'])
const tables = import.meta.glob<{ default: Record<string, WindowRow> }>('./**/windows.ts', { eager: true })

/**
 * Every page under its address: `html/Patient/InPatientDetail_win`. A page is a file, or a row in the table of
 * windows of its area. What pages are made of lies in folders named parts.
 */
export const pages = Object.fromEntries([
  ...Object.entries({ ...files, ...blocks, ...firstFiles }).map(([file, page]) => [
    file.replace('./', 'html/').replace('.vue', ''),
    page
  ]),
  ...Object.values(tables).flatMap(({ default: rows }) =>
    Object.entries(rows).map(([address, row]) => [address, pageWindow(row)])
  )
])
