// Runs before the web app's code: someone who takes release candidates gets one from the first load on.
// Pages write the two stored values; without them, or when anything fails, the page stays as it was served.
(() => {
  const WEB_APP_ORIGIN = "https://korvel.example";
  try {
    if (location.origin !== WEB_APP_ORIGIN) return;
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
