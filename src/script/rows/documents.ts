import type { Loose } from '../loose'

export interface FolderRow {
  ID: Loose
  MuLuMC: string
  /** Id of the parent folder; empty at the top level. */
  FuJiMLID: Loose
}

export interface DocumentRow {
  ID: Loose
  WenDangBT: Loose
  /** File size as a text, such as "12.5KB". */
  WenDangDX: Loose
  /** Address of the file. */
  WenDangLJ: string | null
}

export interface NodeRow {
  ID: Loose
  MuLuMC: Loose
  /** "True": a folder. */
  ShiFouWJJ?: Loose
  WenDangLJ?: string | null
}
