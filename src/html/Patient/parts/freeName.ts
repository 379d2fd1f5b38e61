import { isOpen } from '@/shell/windows'

/** A name that no open window has: a second editor must not take the place of one that holds a draft. */
export const freeName = (name: string): string => (isOpen(name) ? freeName(`${name}+`) : name)
