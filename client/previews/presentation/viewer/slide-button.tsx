import { Button, type ButtonProps } from "@/client/kit/buttons/button";

interface SlideButtonProps extends Pick<ButtonProps, "className" | "children"> {
  readonly index: number;
  readonly selectedIndex: number;
  readonly onSelect: (index: number) => void;
}

/** Leads to a slide. Draws a `button`, which is pressed while its slide is shown. */
export function SlideButton({ index, selectedIndex, onSelect, ...props }: SlideButtonProps) {
  return (
    <Button
      {...props}
      variant="base"
      size="fitContent"
      aria-label={`Show slide ${index + 1}`}
      aria-pressed={index === selectedIndex}
      analyticsId="select-presentation-slide"
      analyticsCategory="canvas-attachment-panel"
      onClick={() => onSelect(index)}
    />
  );
}
