// Runs before the client's code: a page that reloads into another account says so at once. The client's own overlay
// takes this element over.
(() => {
  /** The page itself no longer heeds an older switch either. */
  const MARKER_LIFETIME_MS = 15_000;
  try {
    const marker = JSON.parse(sessionStorage.getItem("account-switch"));
    if (!marker?.reloading || Date.now() - marker.startedAt > MARKER_LIFETIME_MS) return;

    const overlay = document.createElement("div");
    overlay.id = "account-switch-overlay";
    overlay.className = "account-switch-overlay";
    // Names and addresses come from people: they are set as text.
    const add = (part, text) => {
      const element = document.createElement("div");
      element.className = `account-switch-overlay-${part}`;
      element.textContent = text;
      overlay.append(element);
      return element;
    };
    add("logo", "").setAttribute("aria-hidden", "true");
    add("title", marker.organizationName ? `Switching to ${marker.organizationName}` : "Switching account");
    if (marker.email) add("email", marker.email);
    document.body.append(overlay);
  } catch {
    // The page loads without it.
  }
})();
