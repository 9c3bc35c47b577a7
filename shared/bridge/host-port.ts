/**
 * The wire between a desktop window's bridge script and the host. The window holds it under the name
 * `korvelHostPort` before the bridge script runs; the script takes it from there, so that the page never sees it.
 */
export interface HostPort {
  /** The window's arguments, each a prefix directly followed by its value. */
  readonly arguments: readonly string[];
  /** Sends one text to the host. Texts arrive in the order in which they were sent. */
  post(text: string): void;
  /** Sets the one receiver of the host's texts. Those that came earlier are handed over first. */
  receive(receiver: (text: string) => void): void;
  /** How far the page is magnified; 1 is its natural size. */
  zoomFactor(): number;
}

declare global {
  var korvelHostPort: HostPort | undefined;
}
