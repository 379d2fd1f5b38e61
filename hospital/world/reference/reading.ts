import { refuse } from '../../service'

export const pageOf = <Row>(rows: Row[], DangQianYe: unknown) =>
  rows.slice((Number(DangQianYe) - 1) * 10, Number(DangQianYe) * 10)

export const withId = <Row extends { id: string }>(rows: Row[], id: unknown, missing: string) =>
  rows.find(row => row.id === String(id)) ?? refuse(missing)

export const numbered = <Row extends object>(rows: Row[]) =>
  rows.map((row, index) => ({ ...row, id: String(index + 1) }))
