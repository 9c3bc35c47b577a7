import type { ComponentProps, ReactNode } from "react";
import { cn } from "@/client/kit/cn";

export interface StateMessageProps extends Omit<ComponentProps<"div">, "title"> {
  /** The round mark over the heading. */
  mark: ReactNode;
  title: ReactNode;
  /** One sentence. */
  description?: ReactNode;
  /** Between the texts and the actions. */
  details?: ReactNode;
  /** Of the texts, which keep to a narrower column than the place they stand in. */
  textClassName?: string;
  /** What can be done about it. */
  children?: ReactNode;
}

/** What stands in place of a page or a list that has nothing to show: a mark, a heading, a sentence, actions. */
export function StateMessage({
  mark,
  title,
  description,
  details,
  textClassName,
  className,
  children,
  ...props
}: StateMessageProps) {
  return (
    <div
      {...props}
      className={cn(
        "flex flex-col items-center justify-center gap-4 whitespace-normal p-6 text-center",
        className,
      )}
    >
      {mark}
      <div className={cn("flex max-w-md flex-col gap-1", textClassName)}>
        <h2 className="text-balance font-semibold text-foreground text-lg wrap-anywhere">{title}</h2>
        {description && (
          <p className="text-pretty text-muted-foreground text-sm wrap-anywhere">{description}</p>
        )}
      </div>
      {details}
      {children && <div className="flex flex-col items-center gap-2 sm:flex-row">{children}</div>}
    </div>
  );
}

export const STATE_MARK_CLASSES = "flex size-12 items-center justify-center rounded-full";
