import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";

export interface SuggestionMenuButtonProps extends Omit<ButtonProps, "variant" | "size"> {
  readonly isActive?: boolean;
}

/** An option of a list that opens at the caret. Draws a `button` that leaves the caret where it is. */
export function SuggestionMenuButton({ isActive = false, className, ...props }: SuggestionMenuButtonProps) {
  return (
    <Button
      role="option"
      aria-selected={isActive}
      tabIndex={-1}
      {...props}
      variant="base"
      size="fitContent"
      className={cn(
        "min-h-7 w-full justify-start px-2 py-1 text-start text-sm active:translate-none active:scale-none",
        "[&>svg]:shrink-0 [&>svg]:text-icon-stroke",
        isActive ? "bg-accent" : "hover:bg-accent",
        className,
      )}
      onMouseDown={(event) => event.preventDefault()}
    />
  );
}
