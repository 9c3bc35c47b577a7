import { offerNewVersion } from "@/client/shell/updates/new-version-toast";
import { isTextField } from "./blur-active-editable-field";

/**
 * A service that was updated while this page was open no longer has the parts that the page hasn't loaded yet. The page
 * starts anew then. Whoever is writing goes on first, and chooses the moment.
 */
export function leaveOldVersion(
  reload = () => window.location.reload(),
  offerReload = offerNewVersion,
): () => void {
  // Views ask for a missing part again and again.
  let hasOffered = false;
  const leave = async () => {
    if (!(await isOutdated())) return;
    if (!isTextField(document.activeElement)) return reload();
    if (!hasOffered) offerReload();
    hasOffered = true;
  };
  // The name is the build's: a part of the page didn't load.
  window.addEventListener("vite:preloadError", leave);
  return () => window.removeEventListener("vite:preloadError", leave);
}

async function isOutdated(): Promise<boolean> {
  const start = document.querySelector("script[type=module][src]")?.getAttribute("src");
  if (!start) return false;
  try {
    const response = await fetch(window.location.pathname, { headers: { Accept: "text/html" } });
    return response.ok && !(await response.text()).includes(start);
  } catch {
    // Without a connection nothing new could be loaded either.
    return false;
  }
}
