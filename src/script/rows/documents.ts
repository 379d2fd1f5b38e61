import type { Loose } from '../loose'

export interface FolderRow {
  ID: Loose
  MuLuMC: string
  /** The folder that it lies in; empty at the top. */
  FuJiMLID: Loose
}

export interface DocumentRow {
  ID: Loose
  WenDangBT: Loose
  /** Its size as people read it. */
  WenDangDX: Loose
  /** Its address. */
  WenDangLJ: string | null
}

export interface NodeRow {
  ID: Loose
  MuLuMC: Loose
  /** "True": a folder. */
  ShiFouWJJ?: Loose
  WenDangLJ?: string | null
}
