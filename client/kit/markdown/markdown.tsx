import type { Options } from "react-markdown";
import { lateModule, useLateModule } from "@/client/kit/late-module";

const renderer = lateModule(() => import("./markdown-renderer"));

/** For pages that will need it soon. Never fails: the first text tries again. */
export async function preloadMarkdown(): Promise<void> {
  await renderer.load().catch(() => {});
}

/**
 * Draws a markdown text, with canvas ids and bare addresses in it as links. HTML in the text is shown as text.
 * Until the renderer is loaded, and without it, people read the text as it was written.
 */
export function Markdown(props: Options) {
  const module = useLateModule(renderer);
  if (!module) return <p className="whitespace-pre-line">{props.children}</p>;
  return <module.MarkdownRenderer {...props} />;
}
