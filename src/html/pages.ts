import type { Component } from 'vue'

type Page = { default: Component }

const files = import.meta.glob<Page>('./**/*_{win,frm}.vue')

/** Every page under its address: `html/Patient/InPatientDetail_win`. */
export const pages = Object.fromEntries(
  Object.entries(files).map(([file, load]) => [file.replace('./', 'html/').replace('.vue', ''), load])
)
