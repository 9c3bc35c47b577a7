import { env } from "@/shared/env/page-env";
import { linkTargetFor, resolveLinkHref } from "./link-address";

/** Address and target of a link in this window; without an address it must not be followed. */
export function checkedLink(url: string) {
  const webBaseUrl = env.KORVEL_WEB_BASE_URL;
  return {
    href: resolveLinkHref(url, { isDesktopClient: env.DESKTOP_ENV, webBaseUrl }),
    target: linkTargetFor(url, webBaseUrl),
  };
}
