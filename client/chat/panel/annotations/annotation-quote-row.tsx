import { cn } from "@/client/kit/cn";

interface AnnotationQuoteRowProps {
  readonly selectedText: string;
  readonly body: string;
  readonly showDivider: boolean;
}

/** A passage of an earlier message, and what was said about it. Draws an `li`. */
export function AnnotationQuoteRow({ selectedText, body, showDivider }: AnnotationQuoteRowProps) {
  return (
    <li
      className={cn(
        "flex max-w-128 flex-col gap-1 whitespace-pre-wrap px-3 py-2.5 wrap-anywhere",
        showDivider && "border-border border-t",
      )}
    >
      <p className="text-secondary-foreground">“{selectedText}”</p>
      {body && <p>{body}</p>}
    </li>
  );
}
