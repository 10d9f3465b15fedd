import { shallowReactive } from 'vue'
import { keepFile, openDocument } from '@/phone/files'
import { hideLoading, showLoading, toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'

/** The character code of "{". */
const OPENING_BRACE = 0x7b

/** Whether the answer is no PDF but an error as JSON. The server sends errors with the HTTP status 200, too. */
function isErrorEnvelope(bytes: ArrayBuffer) {
  if (!new Uint8Array(bytes.slice(0, 16)).includes(OPENING_BRACE)) return false
  try {
    const { code } = JSON.parse(new TextDecoder().decode(bytes)) as { code?: unknown }
    return code !== undefined && code !== 0 && code !== 200
  } catch {
    return false
  }
}

interface PdfOptions {
  /** Downloads the file only once, for a PDF whose content never changes. */
  once?: boolean
}

export type PdfExport = ReturnType<typeof usePdfExport>

/** Downloads a PDF and saves it, as in "wordlist_1741770000000.pdf" for the `prefix` "wordlist". Then `PdfPopup` offers to open it. */
export function usePdfExport(prefix: string, download: () => Promise<ArrayBuffer>, { once = false }: PdfOptions = {}) {
  function savePdfToLocal(bytes: ArrayBuffer) {
    if (isErrorEnvelope(bytes)) throw new Error('the server refused')
    pdf.pdfFilePath = keepFile(new Blob([bytes], { type: 'application/pdf' }), `${prefix}_${Date.now()}.pdf`)
  }

  const pdf = shallowReactive({
    showPdf: false,
    pdfFilePath: '',

    exportPdf: useSubmitOnce(async (): Promise<void> => {
      showLoading('打印PDF中...', true)
      try {
        if (!once || !pdf.pdfFilePath) savePdfToLocal(await download())
        pdf.showPdf = true
      } catch (error) {
        console.error('导出PDF失败:', error)
        toast('导出失败')
      } finally {
        hideLoading()
      }
    }),

    async openPdf() {
      if (!pdf.pdfFilePath) return
      try {
        await openDocument(pdf.pdfFilePath)
        pdf.close()
      } catch {
        toast('打开失败')
      }
    },

    close() {
      pdf.showPdf = false
    },
  })
  return pdf
}
