import type { FrameElement, FramePoint, FrameRect, FrameSize } from "@/shared/previews/frame-messages";

const LONGEST_TEXT = 300;
/** So many steps lead to an element from the nearest one that has a name. */
const LONGEST_PATH = 8;

export function viewportSize(): FrameSize {
  return { width: innerWidth, height: innerHeight };
}

export function rectOf(element: Element): FrameRect {
  const { x, y, width, height } = element.getBoundingClientRect();
  return { x, y, width, height };
}

/** What lies at a point; nothing where only the page's ground does. */
export function elementAt({ x, y }: FramePoint): Element | undefined {
  const element = document.elementFromPoint(x, y);
  return element && element !== document.documentElement && element !== document.body ? element : undefined;
}

/** Enough to find an element again, and for a reader who sees only these words. */
export function describeElement(element: Element | undefined): FrameElement {
  if (!element) return { tag: "body", selector: "body" };
  const name = element.getAttribute("aria-label") ?? element.getAttribute("alt");
  const text = element.textContent ?? "";
  return {
    tag: element.localName,
    selector: selectorOf(element),
    rect: rectOf(element),
    text: text.replace(/\s+/g, " ").trim().slice(0, LONGEST_TEXT),
    ...(name && { name: name.slice(0, LONGEST_TEXT) }),
  };
}

function selectorOf(element: Element): string {
  const steps: string[] = [];
  let at: Element | null = element;
  while (at && at !== document.body && steps.length < LONGEST_PATH) {
    if (at.id) {
      steps.unshift(`#${CSS.escape(at.id)}`);
      break;
    }
    const { localName, parentElement }: Element = at;
    const alike = [...(parentElement?.children ?? [])].filter((each) => each.localName === localName);
    const place = alike.length > 1 ? `:nth-of-type(${alike.indexOf(at) + 1})` : "";
    steps.unshift(CSS.escape(localName) + place);
    at = parentElement;
  }
  return steps.join(" > ");
}
