/** Fills a new tab for as long as the worktree's web client isn't there to fill it. */
export function writeWorktreeStartingPage(document: Document, worktreeName: string): void {
  const title = `Starting ${worktreeName}…`;
  document.title = title;
  document.documentElement.style.colorScheme = "light dark";
  document.body.style.font = "14px system-ui, sans-serif";
  document.body.style.margin = "2rem";

  const heading = document.createElement("p");
  heading.textContent = title;
  heading.style.fontWeight = "600";
  heading.style.margin = "0 0 0.25rem";
  const explanation = document.createElement("p");
  explanation.textContent = "This tab opens it once its web client is ready.";
  explanation.style.margin = "0";
  explanation.style.opacity = "0.7";
  document.body.replaceChildren(heading, explanation);
}
