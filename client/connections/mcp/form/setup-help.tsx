/*
 * Renders a Markdown string as help text; the wrapper's classes style the links, code and lists
 * inside it.
 */
import { Markdown } from "@/client/kit/markdown/markdown";

/** Says what to prepare in the outside service. */
export function SetupHelp({ children }: { readonly children: string }) {
  return (
    <div className="text-pretty text-secondary-foreground text-sm wrap-anywhere [&_a]:text-link [&_a]:underline [&_code]:font-mono [&_code]:text-xs [&_ol]:list-decimal [&_ol]:pl-5 [&_ul]:list-disc [&_ul]:pl-5">
      <Markdown>{children}</Markdown>
    </div>
  );
}
