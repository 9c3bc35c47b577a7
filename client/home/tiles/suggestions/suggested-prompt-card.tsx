/*
 * Renders a suggested prompt as a tile with its title, the logos of its tools and the full text in
 * a tooltip. The card doesn't send anything itself: a press calls `onClick`, and the parent
 * supplies the text.
 */
import type { SuggestedPrompt } from "@/api/types";
import { isBuiltinLogoKey, isStaticIconAddress } from "@/client/core/logos/logos";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { TILE_CLASSES } from "./tile-classes";

interface SuggestedPromptCardProps {
  readonly prompt: SuggestedPrompt;
  readonly onClick: () => void;
}

/** A message to begin with, by its title. Its text can be read before it is taken. */
export function SuggestedPromptCard({ prompt, onClick }: SuggestedPromptCardProps) {
  // The two lists are read by position: `tools[index]` must be the key of the tool described by
  // `tools_info[index]`, or the wrong logo is inverted in dark mode. Either may be missing;
  // without `tools_info` no logos are shown.
  const { title, text, tools = [], tools_info = [] } = prompt;
  return (
    <Tooltip content={<span className="whitespace-pre-line">{text}</span>}>
      <Button
        variant="outline"
        analyticsId={`suggested-prompts-${title}`}
        analyticsCategory="home-suggested-prompts"
        onClick={onClick}
        className={TILE_CLASSES}
      >
        <span className="min-w-0 flex-1 truncate text-left">{title}</span>
        {tools_info.map(({ name, logo_url }, index) => (
          <img
            key={name}
            src={logo_url}
            alt={name}
            className={cn(
              "size-3.5 shrink-0",
              (isBuiltinLogoKey(tools[index]) || isStaticIconAddress(logo_url)) && "dark:invert",
            )}
          />
        ))}
      </Button>
    </Tooltip>
  );
}
