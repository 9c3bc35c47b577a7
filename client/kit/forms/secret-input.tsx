import { useState } from "react";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { cn } from "@/client/kit/cn";
import { Icon } from "@/client/kit/icons/icon";
import { Input, type InputProps } from "./input";

/** A field for a key or a password: dots, until somebody asks to read them. Draws an `input` in a `div`. */
export function SecretInput({ className, ...props }: Omit<InputProps, "type">) {
  const [isShown, setIsShown] = useState(false);
  return (
    <div className={cn("relative min-w-0", className)}>
      <Input
        autoComplete="off"
        spellCheck={false}
        {...props}
        type={isShown ? "text" : "password"}
        className="w-full pr-9 font-mono placeholder:font-sans"
      />
      <IconButton
        label={isShown ? "Hide value" : "Show value"}
        aria-pressed={isShown}
        size="iconXs"
        disabled={props.disabled || !props.value}
        className="absolute top-1.5 right-1.5 text-icon-stroke disabled:opacity-0"
        onClick={() => setIsShown(!isShown)}
      >
        <Icon name={isShown ? "IconEyeOff" : "IconEye"} />
      </IconButton>
    </div>
  );
}
