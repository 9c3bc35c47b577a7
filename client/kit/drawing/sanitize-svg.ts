import createSanitizer from "dompurify";

// An instance of its own, since rules added to the common one would count everywhere.
const sanitizer = createSanitizer(window);

sanitizer.addHook("afterSanitizeAttributes", (element) => {
  if (element.localName !== "a") return;
  // Followed in place, a link of a picture would replace the whole window.
  element.setAttribute("target", "_blank");
  element.setAttribute("rel", "noopener noreferrer");
});

/** SVG made from other people's text, without anything that runs or that loads from elsewhere. */
export function sanitizeSvg(svg: string): string {
  return sanitizer.sanitize(svg, {
    USE_PROFILES: { svg: true, svgFilters: true },
    FORBID_TAGS: ["image", "style"],
  });
}
