import { Markdown } from "@/client/kit/markdown/markdown";

/** The words of another text in a card. Markup in them is shown, never drawn. */
export function LinkExcerpt({ children }: { readonly children: string }) {
  return (
    <div className="citation-overlay korvel-markdown prose prose-sm max-h-[40vh] overflow-hidden *:first:mt-0 *:last:mb-0">
      <Markdown>{children}</Markdown>
    </div>
  );
}
