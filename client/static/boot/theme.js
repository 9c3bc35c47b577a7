// Runs before anything is painted: a dark page would otherwise start light. The client follows every later choice.
(() => {
  let choice;
  try {
    choice = JSON.parse(localStorage.getItem("theme"));
  } catch {
    // Then the system's theme counts.
  }
  const isSystemDark = matchMedia("(prefers-color-scheme: dark)").matches;
  const isDark = choice === "dark" || (choice !== "light" && isSystemDark);
  document.documentElement.dataset.theme = isDark ? "dark" : "light";
})();
