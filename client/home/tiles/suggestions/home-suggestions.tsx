import { useApiQuery } from "@/client/core/api/queries";
import { TooltipProvider } from "@/client/kit/tooltips/tooltip-provider";
import { CreateAutomationTile } from "./create-automation-tile";
import { SuggestedPromptCard } from "./suggested-prompt-card";
import { TakeNotesTile } from "./take-notes-tile";

/** Whoever passes over the tiles isn't asking what they hold. */
const TOOLTIP_DELAY_MS = 600;

interface HomeSuggestionsProps {
  readonly onSuggestionClick: (text: string) => void;
  /** Whether messages are suggested, beside what is always there. */
  readonly prompts?: boolean;
}

/** What a day can begin with. */
export function HomeSuggestions({ onSuggestionClick, prompts = true }: HomeSuggestionsProps) {
  const { data: suggestions } = useApiQuery("get", "/suggested_prompts", {}, { enabled: prompts });
  return (
    <TooltipProvider delay={TOOLTIP_DELAY_MS} timeout={0}>
      <div className="grid w-full gap-2 min-[650px]:grid-cols-2">
        <CreateAutomationTile />
        <TakeNotesTile />
        {prompts &&
          suggestions?.data.map((prompt) => (
            <SuggestedPromptCard
              key={prompt.text}
              prompt={prompt}
              onClick={() => onSuggestionClick(prompt.text)}
            />
          ))}
      </div>
    </TooltipProvider>
  );
}
