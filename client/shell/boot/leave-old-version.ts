import { isTextField } from "./blur-active-editable-field";

/**
 * A service that was updated while this page was open no longer has the parts that the page hasn't loaded yet. The page
 * starts anew then. Whoever is writing goes on first: views ask for a missing part again, and end up here again.
 */
export function leaveOldVersion(reload = () => window.location.reload()): () => void {
  const leave = async () => {
    if (!isTextField(document.activeElement) && (await isOutdated())) reload();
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
