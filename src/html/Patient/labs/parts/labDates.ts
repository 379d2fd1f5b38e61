import { GetBeforeDateFullByDate } from '@/script/dates'

/** How fresh a report is: of today, of the two days before, or older. */
export function freshness(date: string): 'today' | 'recent' | '' {
  const [today, ...before] = [0, 1, 2].map(days => GetBeforeDateFullByDate(new Date(), days))
  return date === today ? 'today' : before.includes(date) ? 'recent' : ''
}
