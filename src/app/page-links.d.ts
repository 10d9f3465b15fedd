/** For each route, the others that its page leads to. The build reads them from the pages' code. */
declare module 'virtual:page-links' {
  const links: Record<string, string[] | undefined>
  export default links
}
