import { asText, type ServiceValue } from './serviceValue'

/** The disease tags of alliance and followed patients. The id is the position in this list. */
export const diseaseTags = [
  { id: '0', name: '高血压', letter: '高', colour: 'green' },
  { id: '1', name: '糖尿病', letter: '糖', colour: 'green' },
  { id: '2', name: '冠心病', letter: '冠', colour: 'orange' },
  { id: '3', name: '精神病', letter: '精', colour: 'orange' },
  { id: '4', name: '肿瘤', letter: '肿', colour: 'orange' },
  { id: '5', name: '其他', letter: '他', colour: 'pink' }
] as const

/** Public API that no page here uses. */
export const getYltBingRenBQ = () => diseaseTags.map(tag => tag.name)

/** Tag ids from a text such as "3||0", in the order in which they were chosen. */
export const parseTagIds = (text: ServiceValue): string[] =>
  asText(text)
    .split('||')
    .filter(id => diseaseTags.some(tag => tag.id === id))

export const joinTagIds = (ids: string[]) => ids.join('||')
