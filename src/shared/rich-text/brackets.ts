/** What may be a tag, with its name and attributes, or a sign alone. Comments are left to the browser. */
const TAG = /<(\/?)([a-z][\w:-]*)((?:[\s/](?:[^<>=]|=\s*(?:"[^"]*"|'[^']*'|(?!["'\s])))*)?)>|<(?!!|\?xml)/gi
const ATTRIBUTES = /^\s+[\w:-]+\s*=|\/$/

/** An element of HTML. Other single letters than "p" rather stand for numbers, unless they are closed. */
const isElement = (name: string) => /^(p|\w{2,})$/i.test(name) && !(document.createElement(name) instanceof HTMLUnknownElement)

/** In "a<b<0" or "if a<b and c>d" the sign begins no tag, and must not swallow what follows. */
export function escapeStrayBrackets(html: string) {
  const closed = new Set(Array.from(html.matchAll(/<\/([a-z][\w:-]*)/gi), ([, name]) => name!.toLowerCase()))
  const isTag = (name: string, rest: string) =>
    ATTRIBUTES.test(rest) || ((name.length > 1 || !rest.trim()) && (closed.has(name.toLowerCase()) || isElement(name)))
  return html.replace(TAG, (found, slash?: string, name?: string, rest = '') =>
    slash || (name && isTag(name, rest)) ? found : found.replace('<', '&lt;'),
  )
}
