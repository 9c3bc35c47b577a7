/**
 * How a desktop client makes itself known to the service on the same machine, at its start and whenever the
 * service came back: POST this as JSON, without an Origin header, to the service's address and path below.
 */
export const DESKTOP_REGISTRATION_PATH = "/trial-desk/desktop";

export interface DesktopRegistration {
  /** The loopback origin that the client's windows load their pages from; the service admits exactly that one. */
  pages_origin: string;
  /** A loopback address at which the client's tray, dock and menus can be read and clicked. */
  control_url?: string;
}
