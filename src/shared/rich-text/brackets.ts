/** Matches what may be a tag, with its slash, name and attributes, or else a single "<". Skips "<!--", "<!DOCTYPE" and "<?xml". */
const TAG = /<(\/?)([a-z][\w:-]*)((?:[\s/](?:[^<>=]|=\s*(?:"[^"]*"|'[^']*'|(?!["'\s])))*)?)>|<(?!!|\?xml)/gi
/** An attribute with a value, or the slash of "<br/>". */
const ATTRIBUTES = /^\s+[\w:-]+\s*=|\/$/

/** Whether HTML has an element of this name. Of the single letters, only "p" counts: others are more likely variables, as in "a<b>c". */
const isElement = (name: string) => /^(p|\w{2,})$/i.test(name) && !(document.createElement(name) instanceof HTMLUnknownElement)

/**
 * Replaces each "<" that begins no tag by "&lt;", as in "a<b<0" or "if a<b and c>d". Otherwise the browser would take "<b and c>" for a tag
 * and hide it.
 */
export function escapeStrayBrackets(html: string) {
  const closedNames = new Set(Array.from(html.matchAll(/<\/([a-z][\w:-]*)/gi), ([, name]) => name!.toLowerCase()))
  const isTag = (name: string, rest: string) =>
    ATTRIBUTES.test(rest) || ((name.length > 1 || !rest.trim()) && (closedNames.has(name.toLowerCase()) || isElement(name)))
  return html.replace(TAG, (found, slash?: string, name?: string, rest = '') =>
    slash || (name && isTag(name, rest)) ? found : found.replace('<', '&lt;'),
  )
}
