import type { Component } from 'vue'

type Page = { default: Component }

const files = import.meta.glob<Page>(['./**/*.vue', '!./**/parts/**'])

/** Every page under its address: `html/Patient/InPatientDetail_win`. What pages are made of lies in folders named parts. */
export const pages = Object.fromEntries(
  Object.entries(files).map(([file, load]) => [file.replace('./', 'html/').replace('.vue', ''), load])
)
