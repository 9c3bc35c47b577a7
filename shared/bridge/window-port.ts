/** What the desktop shell gives the bridge script in the main frame of each window, before the page's own scripts. */
export interface WindowPort {
  /** The arguments that the window was opened with. */
  readonly arguments: readonly string[];
  /** Hands a text to the host. */
  post(text: string): void;
  /** The one listener for the texts that the host hands to the page. */
  listen(listener: (text: string) => void): void;
  /** How far the page is magnified; 1 is its natural size. */
  zoomFactor(): number;
}

declare global {
  /** The bridge script takes it away before the page can see it. */
  var korvelWindowPort: WindowPort | undefined;
}
