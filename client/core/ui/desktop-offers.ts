import { isDesktopApp } from "@/client/core/device/device";
import { env } from "@/shared/env/page-env";
import { useIsMobile } from "./use-is-mobile";
import { useStorageState } from "./use-storage-state";

/** The page that says how to get the desktop client. */
export const desktopDownloadUrl = `${env.KORVEL_MARKETING_BASE_URL}/download`;

/** Phones and tablets can't run the desktop client. */
export function shouldHideDesktopDownload(): boolean {
  const { userAgent, maxTouchPoints } = navigator;
  // Tablets may call themselves a Mac; no Mac has a touch screen.
  return (
    /Android|iPhone|iPad|iPod|Mobile/.test(userAgent) || (/Macintosh/.test(userAgent) && maxTouchPoints > 1)
  );
}

/** While true, nothing invites to install the desktop client. */
export function useSuppressDesktopAppOffers(): boolean {
  const isMobile = useIsMobile();
  return isMobile || isDesktopApp() || shouldHideDesktopDownload();
}

/** Local storage: somebody has had enough of the invitation to install the desktop client. */
export const desktopAppPromptDismissedKey = "desktop-app-prompt-dismissed";

export function useDesktopAppPromptDismissal(): { dismissed: boolean; dismiss: () => void } {
  const [dismissed, setDismissed] = useStorageState({
    key: desktopAppPromptDismissedKey,
    defaultValue: false,
  });
  return { dismissed, dismiss: () => setDismissed(true) };
}

/** Opens the page that has the client for this system. */
export function useDesktopAppDownload(): { download: () => void } {
  return { download: () => void window.open(desktopDownloadUrl, "_blank", "noopener,noreferrer") };
}
