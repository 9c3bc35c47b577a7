// Runs before the web app's code: someone who takes release candidates gets one from the first load on.
// Pages write the two stored values; without them, or when anything fails, the page stays as it was served.
(() => {
  // The desktop client brings its own pages.
  if (globalThis.appBridge) return;
  try {
    const routedUserId = localStorage.getItem("korvel-rc-route");
    const user = JSON.parse(localStorage.getItem("user"));
    const address = new URL(location.href);
    if (!routedUserId || user?.id !== routedUserId || address.searchParams.get("korvel_rc") === "1") return;
    address.searchParams.set("korvel_rc", "1");
    location.replace(address.href);
  } catch {
    // A hint only.
  }
})();
