import { refuse } from '../../service'

export const pageOf = <Row>(rows: Row[], DangQianYe: unknown) =>
  rows.slice((Number(DangQianYe) - 1) * 10, Number(DangQianYe) * 10)

export const findOrRefuse = <Row extends { id: string }>(rows: Row[], id: unknown, missingMessage: string) =>
  rows.find(row => row.id === String(id)) ?? refuse(missingMessage)

export const withIds = <Row extends object>(rows: Row[]) =>
  rows.map((row, index) => ({ ...row, id: String(index + 1) }))
