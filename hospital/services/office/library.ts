import type { DocumentRow, FolderRow, DocumentTreeRow } from '../../../src/script/rows/documents'
import { defineActions, type Context } from '../../service'
import { documentLibrary, type Folder } from '../../world/office/data/papers'
import { createPaperFile } from '../../world/papers'

/** The id of a folder is its parent's id with one more digit. */
const flattenFolders = (
  siblings: Folder[],
  parentId = ''
): (Folder & { id: string; parentFolderId: string })[] =>
  siblings.flatMap((folder, position) => {
    const id = `${parentId}${position + 1}`
    return [{ ...folder, id, parentFolderId: parentId }, ...flattenFolders(folder.folders ?? [], id)]
  })
const allFolders = flattenFolders(documentLibrary)

const documentsIn = (folderId: unknown, context: Context): DocumentRow[] =>
  (allFolders.find(({ id }) => id === String(folderId))?.documents ?? []).map((paper, position) => {
    const ID = `${folderId}0${position + 1}`
    const path = `library/${ID}/${paper.title}.pdf`
    // The address is sent unencoded, because the app encodes it.
    const WenDangLJ = decodeURI(createPaperFile(context, path, paper))
    const { bytes } = context.hospital.files.get(`files/${path}`)!
    return { ID, WenDangBT: paper.title, WenDangDX: `${(bytes.length / 1024).toFixed(1)}KB`, WenDangLJ }
  })

export default defineActions({
  'API_GongYongYW.svc': {
    GetWenDangML: (): FolderRow[] =>
      allFolders.map(({ id, name, parentFolderId: parentId }) => ({
        ID: id,
        MuLuMC: name,
        FuJiMLID: parentId
      })),

    GetWenDang: ({ MuLuID }, context) => documentsIn(MuLuID, context),

    GetWenDangList: ({ FuJieDian }, context): DocumentTreeRow[] => [
      ...allFolders
        .filter(({ parentFolderId: parentId }) => parentId === String(FuJieDian))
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
