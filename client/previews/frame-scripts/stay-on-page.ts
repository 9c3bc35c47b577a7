/** Links within the page work. Others would put something else into the frame, under the same name. */
export function stayOnPage(): void {
  addEventListener(
    "click",
    (event) => {
      const link = event.composedPath().find((each) => each instanceof HTMLAnchorElement);
      if (!link?.href || link.protocol === "javascript:") return;
      const [here] = location.href.split("#", 1);
      if (link.href.split("#", 1)[0] !== here) event.preventDefault();
    },
    { capture: true },
  );
}
