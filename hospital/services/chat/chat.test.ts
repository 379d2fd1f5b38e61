import { expect, test } from 'vitest'
import { addDays, dayText } from '../../dates'
import { openHospital } from '../../testing'

const hospital = await openHospital()
const [headId, doctorId, outsiderId] = ['0020_1001', '0020_1003', '0020_1004']
const textMessage = { objectName: 'RC:TxtMsg', content: { text: '在吗' }, messageUId: 'once' }

test('a discussion is for its members, and a message sent again arrives once', async () => {
  const { discussionId } = (await hospital.chatAs(headId, 'create', '周会', [doctorId])).result
  const discussion = { conversationType: 'DISCUSSION', targetId: discussionId }
  for (const senderId of [headId, headId]) await hospital.chatAs(senderId, 'send', discussion, textMessage)

  expect((await hospital.chatAs(doctorId, 'conversations')).result[0]).toMatchObject({
    ...discussion,
    unreadMessageCount: 1
  })
  expect(await hospital.chatAs(outsiderId, 'send', discussion, textMessage)).toEqual({ code: 21406 })
  expect(await hospital.chatAs(outsiderId, 'add', discussionId, [outsiderId])).toEqual({ code: 21406 })
  expect(await hospital.chatAs(outsiderId, 'history', discussion, -1, 20)).toEqual({ result: [] })
})

test('the notes of a case shared with another department are refused once it has expired', async () => {
  const [owner, surgeon] = [await hospital.signIn('13811111111'), await hospital.signIn('13866666666')]
  const [{ BingRenID }] = await owner.ask('API_BingRenYW.svc/GetZhuYuanBRList', {
    KeShiID: '10010101',
    ChaXunLX: '1'
  })
  const loadNotes = () => surgeon.ask('API_BingRenYW.svc/GetBingChengList', { BingRenID })
  function shareCase(validDays: number) {
    const extra = JSON.stringify({ bingRenID: BingRenID, youXiaoRQ: dayText(addDays(new Date(), validDays)) })
    const conversation = { conversationType: 'PRIVATE', targetId: `0020_${surgeon.profile.ZhiGongID}` }
    return hospital.chatAs(doctorId, 'send', conversation, {
      objectName: 'RC:ImgTextMsg',
      content: { extra }
    })
  }

  await shareCase(-1)
  await expect(loadNotes()).rejects.toThrow('已过期')
  await shareCase(1)
  expect(await loadNotes()).not.toEqual([])
})
