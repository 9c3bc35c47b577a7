import { linkTargetFor, resolveLinkHref } from "@/client/core/links/link-address";
import { env } from "@/shared/env/page-env";

/** Address and target of a link to what a tool found; without an address it must not be followed. */
export function checkedLink(url: string) {
  const webBaseUrl = env.KORVEL_WEB_BASE_URL;
  return {
    href: resolveLinkHref(url, { isDesktopClient: env.DESKTOP_ENV, webBaseUrl }),
    target: linkTargetFor(url, webBaseUrl),
  };
}
