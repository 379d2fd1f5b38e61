import { expect, test } from 'vitest'
import type { SmsCodeAnswer } from '@/script/rows/session'
import { toCodeRequest } from './codeRequest'

const campuses = [null, { YiYuanID: 1, YiYuanMC: '东院' }, { YiYuanID: '2', YiYuanMC: '西院' }]

test.each([
  ['2', '1', campuses, { HospitalID: '2', chosen: 1, keepsCampus: true }],
  ['', '2', campuses, { HospitalID: '2', chosen: 1, keepsCampus: false }],
  ['9', '', campuses, { HospitalID: 1, chosen: 0, keepsCampus: false }],
  ['9', '9', null, { HospitalID: '9', chosen: -1, keepsCampus: false }]
])(
  'after campus "%s", the answer "%s" with the campuses %j',
  (previousId, HospitalID, Hospitals, expected) => {
    const answer = { HospitalID, Hospitals } as SmsCodeAnswer
    const { request, keepsCampus } = toCodeRequest('13800000009', answer, previousId)
    expect({ HospitalID: request.answer.HospitalID, chosen: request.chosen, keepsCampus }).toEqual(expected)
  }
)
