import type { ServiceValue } from '../serviceValue'

export interface FolderRow {
  ID: ServiceValue
  MuLuMC: string
  /** Id of the parent folder; empty at the top level. */
  FuJiMLID: ServiceValue
}

export interface DocumentRow {
  ID: ServiceValue
  WenDangBT: ServiceValue
  /** File size as a text, such as "12.5KB". */
  WenDangDX: ServiceValue
  /** Address of the file. */
  WenDangLJ: string | null
}

export interface DocumentTreeRow {
  ID: ServiceValue
  MuLuMC: ServiceValue
  /** "True": a folder. */
  ShiFouWJJ?: ServiceValue
  WenDangLJ?: string | null
}
