import { shallowReactive } from 'vue'
import { keepFile, openDocument } from '@/phone/files'
import { hideLoading, showLoading, toast } from '@/phone/screen'
import { useSubmitOnce } from '@/shared/controls/useSubmitOnce'

const OPENING_BRACE = 0x7b

/** The server tells of a refusal or an expired login in its usual envelope, and with status 200 as well. */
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
  /** The content never changes: the file of the first export serves the later ones. */
  once?: boolean
}

export type PdfExport = ReturnType<typeof usePdfExport>

/** A PDF of the server, saved as `prefix`, "_" and the time. `PdfPopup` offers to open it. */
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
