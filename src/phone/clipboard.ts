export const copyText = (text: string) => navigator.clipboard.writeText(text)
export const readClipboard = () => navigator.clipboard.readText()
