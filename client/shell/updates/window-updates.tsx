import { ReleaseChannelProvider } from "@/client/core/updates/release-channel-provider";
import { useDesktopUpdateListener } from "@/client/core/updates/use-desktop-update-listener";
import { WebUpdateProvider } from "@/client/core/updates/web-update-provider";
import { NewVersionToast } from "./new-version-toast";

/** What a window follows of releases. The controls that show it stand in the rail, the sidebars and the top bar. */
export function WindowUpdates({ hasToast }: { readonly hasToast: boolean }) {
  return (
    <>
      <WebUpdateProvider />
      <ReleaseChannelProvider />
      <DesktopUpdateListener />
      {hasToast && <NewVersionToast />}
    </>
  );
}

function DesktopUpdateListener() {
  useDesktopUpdateListener();
  return null;
}
