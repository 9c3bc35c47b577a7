import { all, createLowlight } from "lowlight";
import type { CodeToken } from "./code-highlighter";

// The grammars are large: only modules that come late may import this one.

const highlighter = createLowlight(all);

type Part = ReturnType<typeof highlighter.highlight>["children"][number];

/** The coloured pieces of a code, in their order. Nothing is guessed: without a known language, code stays plain. */
export function highlightCode(code: string, language: string | null | undefined): CodeToken[] {
  if (!language || !highlighter.registered(language)) return [];
  const tokens: CodeToken[] = [];
  let position = 0;
  const walk = (part: Part, classNames: readonly string[]) => {
    if (part.type === "text") {
      const from = position;
      position += part.value.length;
      if (classNames.length > 0) tokens.push({ from, to: position, className: classNames.join(" ") });
    } else if (part.type === "element") {
      const own = part.properties.className;
      const names = Array.isArray(own) ? [...classNames, ...own.map(String)] : classNames;
      for (const child of part.children) walk(child, names);
    }
  };
  for (const part of highlighter.highlight(language, code).children) walk(part, []);
  return tokens;
}
