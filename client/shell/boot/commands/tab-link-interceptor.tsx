import { useRouter } from "@tanstack/react-router";
import type { ReactNode } from "react";
import { useWindowTabs } from "@/client/core/navigation/window-tabs";
import { MIDDLE_BUTTON } from "@/client/core/ui/mouse-buttons";
import { type LinkInterceptHandler, LinkInterceptProvider } from "@/client/kit/basics/link-intercept";

/** Opens links behind the tab in view when they are pressed with Cmd, Ctrl or the middle button, as browsers do. */
export function TabLinkInterceptor({ children }: { readonly children: ReactNode }) {
  const router = useRouter();
  const tabs = useWindowTabs();

  const intercept: LinkInterceptHandler = (event, element) => {
    const opensBehind = event.metaKey || event.ctrlKey || event.button === MIDDLE_BUTTON;
    const link = element ?? event.currentTarget;
    if (!tabs || !opensBehind || !(link instanceof HTMLAnchorElement)) return;
    // The client's pages stand behind the hash of its one page.
    const path = link.hash.slice(1);
    // People who are led through their first steps stay on their way.
    if (!path || router.state.location.href.includes("/onboarding")) return;
    event.preventDefault();
    event.stopPropagation();
    const title = link.dataset.tabTitle || link.textContent.trim();
    tabs.openInBackground(path, title || undefined);
  };

  return <LinkInterceptProvider value={tabs ? intercept : undefined}>{children}</LinkInterceptProvider>;
}
