/*
 * Draws the release-candidate choice as one menu item that toggles it, with a note below on what a
 * change does on the desktop or in a browser. The value and its setter both come from
 * `useReleaseChannel`, so no state is held here.
 */
import { isDesktopApp } from "@/client/core/device/device";
import { useReleaseChannel } from "@/client/core/updates/release-channel";
import { Switch } from "@/client/kit/forms/switch";
import { DropdownMenuItem } from "@/client/kit/menus/dropdown-menu-items";

/** Lets whoever may have release candidates choose them, and says what follows. */
export function ReleaseCandidateMenuItem({ analyticsId }: { readonly analyticsId: string }) {
  const { optedIn, setOptedIn } = useReleaseChannel();
  // The whole row is the control, and the switch only pictures `optedIn`: it takes no pointer
  // events or tab stop and is hidden from screen readers. The menu stays open on a click, so the
  // new state can be seen.
  return (
    <>
      <DropdownMenuItem
        closeOnClick={false}
        analyticsId={analyticsId}
        onClick={() => setOptedIn(!optedIn)}
        render={
          // biome-ignore lint/a11y/useFocusableInteractive: the menu gives it the focus.
          <div role="menuitemcheckbox" aria-checked={optedIn}>
            Release candidate
            <Switch
              checked={optedIn}
              tabIndex={-1}
              aria-hidden
              analyticsId={null}
              className="pointer-events-none ml-auto"
            />
          </div>
        }
      />
      <p className="px-2 pt-1 pb-1.5 text-muted-foreground text-xs">
        {isDesktopApp()
          ? "Turning this off stops release-candidate updates but never downgrades the installed version. An update already downloaded by the system may still install on restart."
          : "Switching reloads Korvel if a different build is available."}
      </p>
    </>
  );
}
