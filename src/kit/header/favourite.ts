import { computed, ref, type Ref } from 'vue'
import type { ActionKey } from '@/script/actions'
import { useService } from '@/script/api'
import { equals } from '@/script/serviceValue'
import { M_toast } from '@/script/messages'
import { oneAtATime } from '@/script/oneAtATime'
import type { EventNameWith } from '@/shell/events'
import { usePage } from '@/shell/page'
import type { HeaderButton } from './header'

/** The button of a header that shows whether something is a favourite; a tap calls `saveChange` with the opposite. */
export function createFavouriteButton(
  isFavourite: Ref<boolean>,
  saveChange: (isWanted: boolean) => Promise<void>
) {
  const click = oneAtATime(() => saveChange(!isFavourite.value))
  return computed((): HeaderButton => ({
    image: isFavourite.value ? 'icon-collect1' : 'icon-collect',
    saves: true,
    click
  }))
}

interface FavouriteActions {
  /** Answers the result code 1 for a favourite. */
  checkAction: ActionKey
  saveAction: ActionKey
  cancelAction: ActionKey
  /** Sent after each change. */
  changeEventName: EventNameWith<undefined>
}

/** The favourite button for something whose state the service keeps. */
export function useFavourite(
  { checkAction, saveAction, cancelAction, changeEventName }: FavouriteActions,
  params: object
) {
  const page = usePage()
  const { post, postForCode } = useService()
  const isFavourite = ref(false)
  let isChanged = false

  void postForCode(checkAction, params, { progress: 'none' }).then(answer => {
    if (!isChanged) isFavourite.value = equals(answer?.ResultCode, 1)
  })

  return createFavouriteButton(isFavourite, async isWanted => {
    if ((await post(isWanted ? saveAction : cancelAction, params, { progress: 'modal' })) === undefined)
      return
    isChanged = true
    isFavourite.value = isWanted
    M_toast(isWanted ? '收藏成功' : '取消收藏成功')
    page.send(changeEventName)
  })
}
