import { expect, test } from 'vitest'
import { addDays, dayText } from '../../dates'
import { openHospital } from '../../testing'

const hospital = await openHospital()
const [head, doctor, outsider] = ['0020_1001', '0020_1003', '0020_1004']
const text = { objectName: 'RC:TxtMsg', content: { text: '在吗' }, messageUId: 'once' }

test('a discussion is for its members, and a message sent again arrives once', async () => {
  const { discussionId } = (await hospital.chatAs(head, 'create', '周会', [doctor])).result
  const group = { conversationType: 'DISCUSSION', targetId: discussionId }
  for (const sender of [head, head]) await hospital.chatAs(sender, 'send', group, text)

  expect((await hospital.chatAs(doctor, 'conversations')).result[0]).toMatchObject({
    ...group,
    unreadMessageCount: 1
  })
  expect(await hospital.chatAs(outsider, 'send', group, text)).toEqual({ code: 21406 })
  expect(await hospital.chatAs(outsider, 'add', discussionId, [outsider])).toEqual({ code: 21406 })
  expect(await hospital.chatAs(outsider, 'history', group, -1, 20)).toEqual({ result: [] })
})

test('the notes of a case shared with another department are refused once it has expired', async () => {
  const [owner, surgeon] = [await hospital.signIn('13811111111'), await hospital.signIn('13866666666')]
  const [{ BingRenID }] = await owner.ask('API_BingRenYW.svc/GetZhuYuanBRList', {
    KeShiID: '10010101',
    ChaXunLX: '1'
  })
  const notes = () => surgeon.ask('API_BingRenYW.svc/GetBingChengList', { BingRenID })
  function share(days: number) {
    const extra = JSON.stringify({ bingRenID: BingRenID, youXiaoRQ: dayText(addDays(new Date(), days)) })
    const to = { conversationType: 'PRIVATE', targetId: `0020_${surgeon.profile.ZhiGongID}` }
    return hospital.chatAs(doctor, 'send', to, { objectName: 'RC:ImgTextMsg', content: { extra } })
  }

  await share(-1)
  await expect(notes()).rejects.toThrow('已过期')
  await share(1)
  expect(await notes()).not.toEqual([])
})
