import type { DocumentRow, FolderRow, NodeRow } from '../../../src/script/rows/documents'
import { defineActions, type Context } from '../../service'
import { library, type Folder } from '../../world/office/data/papers'
import { attachFile } from '../../world/papers'

/** The id of a folder is its parent's id with one more digit. */
const flatten = (level: Folder[], parent = ''): (Folder & { id: string; parent: string })[] =>
  level.flatMap((folder, position) => {
    const id = `${parent}${position + 1}`
    return [{ ...folder, id, parent }, ...flatten(folder.folders ?? [], id)]
  })
const folders = flatten(library)

const documentsIn = (folderId: unknown, context: Context): DocumentRow[] =>
  (folders.find(({ id }) => id === String(folderId))?.documents ?? []).map((paper, position) => {
    const ID = `${folderId}0${position + 1}`
    const path = `library/${ID}/${paper.title}.pdf`
    // The address is sent unencoded, because the app encodes it.
    const WenDangLJ = decodeURI(attachFile(context, path, paper))
    const { bytes } = context.hospital.files.get(`files/${path}`)!
    return { ID, WenDangBT: paper.title, WenDangDX: `${(bytes.length / 1024).toFixed(1)}KB`, WenDangLJ }
  })

export default defineActions({
  'API_GongYongYW.svc': {
    GetWenDangML: (): FolderRow[] =>
      folders.map(({ id, name, parent }) => ({ ID: id, MuLuMC: name, FuJiMLID: parent })),

    GetWenDang: ({ MuLuID }, context) => documentsIn(MuLuID, context),

    GetWenDangList: ({ FuJieDian }, context): NodeRow[] => [
      ...folders
        .filter(({ parent }) => parent === String(FuJieDian))
        .map(({ id, name }) => ({ ID: id, MuLuMC: name, ShiFouWJJ: 'True', WenDangLJ: null })),
      ...documentsIn(FuJieDian, context).map(({ ID, WenDangBT, WenDangLJ }) => ({
        ID,
        MuLuMC: WenDangBT,
        ShiFouWJJ: 'False',
        WenDangLJ
      }))
    ]
  }
})
