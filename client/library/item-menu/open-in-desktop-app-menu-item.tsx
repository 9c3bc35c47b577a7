import { isDesktopApp } from "@/client/core/device/device";
import { useSession } from "@/client/core/session/session";
import { Icon } from "@/client/kit/icons/icon";
import { buildAppDeepLink } from "@/shared/address/app-link";
import { env } from "@/shared/env/page-env";
import { ItemMenuItem, type ItemMenuType } from "./item-menu-item";

interface OpenInDesktopAppMenuItemProps {
  /** The page to open, such as "/m/memo_1". The one in view unless told otherwise. */
  readonly path?: string;
  readonly label?: string;
  readonly type?: ItemMenuType;
}

/** Leads from the browser into the desktop client. Nothing inside that client. */
export function OpenInDesktopAppMenuItem({
  path,
  label = "Open in desktop app",
  type = "dropdown",
}: OpenInDesktopAppMenuItemProps) {
  const { openInApp, isAvailable } = useOpenInDesktopApp(path);
  if (!isAvailable) return null;
  return (
    <ItemMenuItem type={type} analyticsId="open-in-app" analyticsCategory="open-in-app" onClick={openInApp}>
      <Icon name="IconMacbook" />
      {label}
    </ItemMenuItem>
  );
}

export function useOpenInDesktopApp(path?: string) {
  const { user } = useSession();
  return {
    isAvailable: !isDesktopApp(),
    openInApp: () => {
      const page = path ?? location.pathname + location.search;
      location.assign(buildAppDeepLink(page, user?.id, env.PROD));
    },
  };
}
