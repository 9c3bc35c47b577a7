import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { type EditorButtonVariantProps, editorButtonVariants } from "./editor-button-variants";

export interface EditorButtonProps extends Omit<ButtonProps, "variant" | "size">, EditorButtonVariantProps {
  /** Further classes while the button is active. */
  readonly activeClassname?: string | undefined;
}

/** A button of the editor's floating menus. Draws a `button`. */
export function EditorButton({
  variant,
  buttonSize,
  active = false,
  activeClassname,
  className,
  ...props
}: EditorButtonProps) {
  return (
    <Button
      {...props}
      variant="base"
      size="fitContent"
      className={cn(
        editorButtonVariants({ variant, buttonSize, active }),
        className,
        active && activeClassname,
      )}
    />
  );
}
