import { expect, test } from 'vitest'
import { findSettingFaults } from '../scripts/settings.mjs'

test.each([
  ['VITE_SERVICE', '/service/', 'https://api.hospital.example/service'],
  ['VITE_SERVICE', 'https://api.hospital.example/service/', 'api.hospital.example/service/'],
  ['VITE_LIVE', '/live', 'hospital.example:9000/live'],
  [
    'VITE_RELAY_HOSTS',
    'files.hospital.example,10.0.0.7:8000',
    '10.0.0.7:8000,https://files.hospital.example'
  ],
  ['VITE_RELAY_HOSTS', '10.0.0.7:8080', '10.0.0.7:80'],
  ['VITE_RELAY_HOSTS', 'a.example b.example', 'a.example，b.example'],
  ['VITE_RELAY_HOSTS', '[fd00::443]:8000', '10.0.0.7：8000'],
  ['VITE_WENZHEN_URL', 'https://inquiry.hospital.example', 'inquiry.hospital.example'],
  ['VITE_MODULE_ORIGINS', 'https://a.example, https://b.example', 'https://a.example, b.example'],
  ['VITE_DECISION_SUPPORT', 'https://cds.hospital.example/', 'http://cds.hospital.example/'],
  ['VITE_SHUJUSP_GONGHAO', '{}', "{'0011':'*'}"],
  ['VITE_SHUJUSP_GONGHAO', '{"0011":"*"}', '"*"'],
  ['VITE_SHUJUSP_GONGHAO', '{"0103":"1003"}', '{"0103":1003}'],
  ['VITE_SHUJUSP_GONGHAO', '{"0103":"1002, 1003"}', '{"0103":"1002、1003"}'],
  ['VITE_SHUJUSP_GONGHAO', '{"0103":"1002，1003"}', '{"0103":"１００２，1003"}'],
  ['VITE_SHUJUSP_GONGHAO', '{"0103":"1002 1003"}', '{"0103 ":"1003"}']
])('a build takes %s = %s and names the setting for %s', (name, right, wrong) => {
  expect(findSettingFaults({ [name]: right })).toEqual([])
  expect(findSettingFaults({ [name]: wrong })).toEqual([expect.stringContaining(name)])
})
