import type { Permissions, SystemAccess } from "../platform";
import type { Session } from "./debugging-pipe";
import type { GrantedPermissions } from "./granted-permissions";

/** The web's names for what a page asks, and the browser's names for what that grants. */
const BROWSER_NAMES: Readonly<Record<string, readonly string[]>> = {
  media: ["microphone", "camera"],
  "clipboard-read": ["clipboard-read"],
  "clipboard-sanitized-write": ["clipboard-write"],
  notifications: ["notifications"],
};

/** Pages of the client may use what a desktop program may. Screens are chosen in the browser's own picker. */
export class PagePermissions implements Permissions {
  readonly #origin: string;
  readonly #granted: GrantedPermissions;
  #session: Session | undefined;
  #decide: (permission: string, occasion: "check" | "request") => boolean = () => true;

  constructor(origin: string, granted: GrantedPermissions) {
    this.#origin = origin;
    this.#granted = granted;
  }

  systemAccess = (kind: SystemAccess) => {
    const decision = this.#granted.access[kind];
    return decision === "unknown" ? "not-asked" : decision;
  };
  requestSystemAccess = async (kind: SystemAccess) => this.systemAccess(kind) === "granted";

  applyTo(session: Session): void {
    this.#session = session;
    this.#apply();
  }

  decidePagePermissions(decide: (permission: string, occasion: "check" | "request") => boolean): void {
    this.#decide = decide;
    this.#apply();
  }

  decideScreenCapture(): void {}

  #apply(): void {
    for (const [permission, names] of Object.entries(BROWSER_NAMES)) {
      const setting = this.#decide(permission, "check") ? "granted" : "denied";
      for (const name of names) {
        this.#session?.tell("Browser.setPermission", {
          permission: { name },
          setting,
          origin: this.#origin,
        });
      }
    }
  }
}
