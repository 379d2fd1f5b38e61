import { expect, test } from 'vitest'
import { storage } from '@/shell/storage'
import { previewParams, savedFileName } from './attachments'

test.each([
  ['会议纪要.docx', 'http://h/f/a1b2.docx', '_', '会议纪要_a1b2.docx'],
  ['说明', 'http://h/f/a1', '_', '_a1'],
  ['制度.v2.txt', 'http://h/f/1.txt', '', '制度.v21.txt'],
  ['会议纪要.docx', 'http://h/GetFile.aspx?id=5', '_', '会议纪要_GetFile.aspx.docx'],
  ['制度.v2', 'http://h/f/a1.txt', '_', '制度_a1.txt'],
  ['须知.docx', 'http://h/f/%E8%A1%A8.docx?token=a/b', '_', '须知_表.docx'],
  ['../../Contacts.txt', 'http://h/f/..\\x.txt', '_', '.._.._Contacts_.._x.txt'],
  // An empty name would mean the folder itself, which iOS would remove as the earlier copy.
  ['', 'http://h/f/', '', '_'],
  ['', 'http://h/f/..', '', '_']
])('"%s" at %s is saved inside the folder', (name, address, separator, saved) => {
  expect(savedFileName(name, address, separator)).toBe(saved)
})

test.each([
  ['EmailDetial_frm', { FuJianURL: '2026/03/a.pdf', FuJianLJPZ: 'YouXiangFJML' }],
  ['WorkFlowDetail', { FuJianURL: '03/a.pdf', FuJianLJPZ: 'ShenPiFJML' }],
  ['WorkFlowDetail_frm', { FuJianURL: '03/a.pdf', FuJianLJPZ: 'GongWenSYFJML' }],
  ['YuanNeiDetail_frm', { FuJianURL: 'own/a.pdf' }]
] as const)('%s names a document to the service in its own way', (page, params) => {
  storage.set('CS_HospitalID', '0020')
  expect(previewParams(page, 'http://h/0020/2026/03/a.pdf', 'own/a.pdf')).toEqual(params)
})
