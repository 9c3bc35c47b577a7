/**
 * Where a page draws a frame from a text. Such a frame would have back what `withoutCalls` of the page's script takes
 * away, so it is left out.
 */
const FRAME_TEXT = /srcdoc(?=[\t\n\f\r ]*=)/gi;

export function withoutFrameTexts(page: string): string {
  return page.replace(FRAME_TEXT, "no$&");
}
