import { isDesktopApp } from "@/client/core/device/device";
import {
  type AccountSwitchTarget,
  beginAccountSwitch,
  markAccountSwitchReloading,
} from "@/client/core/storage/account-switch";
import { env } from "@/shared/env/page-env";

interface AccountReload {
  readonly route: string;
  /** Left out when the switch has been announced already. */
  readonly target?: AccountSwitchTarget;
}

/** Loads this window anew as the account that is active now. */
export function reloadIntoAccount({ route, target }: AccountReload): void {
  if (target) beginAccountSwitch(target, { preserveRoute: target.restoreTabs === false });
  markAccountSwitchReloading();
  const address = isDesktopApp() ? `#${route}` : env.BASE_URL.replace(/\/$/, "") + route;
  // Going to an address that differs in its hash alone wouldn't load the page again.
  // Past the router, which hears of calls on `window.history`: it would write the address into a tab of the account
  // that this window still shows.
  History.prototype.replaceState.call(window.history, null, "", address);
  window.location.reload();
}
