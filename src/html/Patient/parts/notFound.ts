import { toast } from '@/shell/dialogs'

export const tellNotFound = () => toast('未找到数据', 2000, 'middle', '提示')
