import type { WindowDescription } from '@/kit/windows/defineWindow'

export default {
  'html/MyCustom/YaoPinZdFl_win': ({ FenLeiDLMC }) => ({ title: FenLeiDLMC, frame: 'YaoPinZdFl_frm' }),
  'html/MyCustom/YaoPinZdMc_win': ({ FenLeiXLMC }) => ({
    title: FenLeiXLMC,
    search: { placeholder: '请输入药品名称搜索', event: 'listenYaoPinMC' },
    frame: 'YaoPinZdMc_frm'
  }),
  'html/MyCustom/YaoPinZdMx_win': ({ YaoPinMC }) => ({ title: YaoPinMC, frame: 'YaoPinZdMx_frm' })
} satisfies Record<string, WindowDescription>
