/** These endings are countries' zones too, but a bare "README.md" is a file. */
const FILE_NAME = /^[^/]+\.(?:md|pl|py|rs|sh)$/i;

/** Whether what looks like an address without its scheme is rather the name of a file. */
export function isFileName(text: string): boolean {
  return FILE_NAME.test(text);
}
