import { computed, ref, type Ref } from 'vue'
import type { ActionKey } from '@/script/actions'
import { useService } from '@/script/api'
import { is } from '@/script/loose'
import { M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import type { EventWith } from '@/shell/events'
import { usePage } from '@/shell/page'
import type { HeaderButton } from './header'

/** The button of a header that shows whether something is a favourite; a tap calls `change` with the opposite. */
export function favouriteButton(isFavourite: Ref<boolean>, change: (wanted: boolean) => Promise<void>) {
  const click = oneAtATime(() => change(!isFavourite.value))
  return computed((): HeaderButton => ({
    image: isFavourite.value ? 'icon-collect1' : 'icon-collect',
    saves: true,
    click
  }))
}

interface Favourite {
  /** Answers the result code 1 for a favourite. */
  check: ActionKey
  save: ActionKey
  cancel: ActionKey
  /** Sent after each change. */
  event: EventWith<undefined>
}

/** The favourite button for something whose state the service keeps. */
export function useFavourite({ check, save, cancel, event }: Favourite, params: object) {
  const page = usePage()
  const { post, postForCode } = useService()
  const isFavourite = ref(false)
  let isChanged = false

  void postForCode(check, params, { progress: 'none' }).then(answer => {
    if (!isChanged) isFavourite.value = is(answer?.ResultCode, 1)
  })

  return favouriteButton(isFavourite, async wanted => {
    if ((await post(wanted ? save : cancel, params, { progress: 'modal' })) === undefined) return
    isChanged = true
    isFavourite.value = wanted
    M_toast(wanted ? '收藏成功' : '取消收藏成功')
    page.send(event)
  })
}
