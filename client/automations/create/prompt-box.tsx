/*
 * Shows a text area with a send button and hands the written text to onSend. The text lives in a
 * draft under the caller's key, so this component neither clears it nor drops it after sending.
 * Enter and the button both go through one send function, guarded by canSend. While the text is
 * empty, a timer rotates example prompts through the placeholder, and the first character written
 * stops it.
 */
import { useEffect, useState } from "react";
import { entityLabels } from "@/client/core/format/nouns";
import type { DraftKey } from "@/client/core/storage/drafts";
import { useDraft } from "@/client/core/ui/use-draft";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Label } from "@/client/kit/forms/label";
import { Textarea } from "@/client/kit/forms/textarea";
import { Icon } from "@/client/kit/icons/icon";

const EXAMPLE_MS = 3000;

const EXAMPLE_AUTOMATION_PROMPTS: readonly string[] = [
  "Triage Intercom tickets & assign the right person",
  "Scan GitHub PRs & remind reviewers every morning",
  "Sync new Linear issues to Notion project tracker",
  "Create a standup summary for me every day",
];

interface PromptBoxProps {
  /** Where the text waits until it was sent. */
  readonly draftKey: DraftKey;
  readonly isPending: boolean;
  readonly onSend: (text: string) => void;
}

/** Takes a task in the user's own words. */
export function PromptBox({ draftKey, isPending, onSend }: PromptBoxProps) {
  const { value: text, change: setText } = useDraft(draftKey, "");
  const example = useExamplePrompt(text === "");
  // Whitespace alone can't be sent, yet onSend gets the text as written, untrimmed.
  const canSend = !isPending && text.trim() !== "";
  const send = () => {
    // The disabled button covers clicks, but Enter gets here in any state, so the check is needed
    // again.
    if (canSend) onSend(text);
  };

  return (
    <div className="flex flex-col gap-3">
      <Label htmlFor="chat-input" className="font-semibold text-lg">
        What should this {entityLabels.automation} do?
      </Label>
      <div className="flex items-end gap-2 rounded-lg border border-border-strong bg-elevation-1 pr-3 pb-3 transition-colors focus-within:border-foreground">
        <Textarea
          id="chat-input"
          name="chat-input"
          variant="unstyled"
          rows={3}
          className="min-h-20 flex-1 pt-3 pb-0"
          value={text}
          placeholder={example}
          analyticsId="prompt-input"
          analyticsCategory="home"
          onChange={(event) => setText(event.currentTarget.value)}
          onKeyDown={(event) => {
            // Shift+Enter stays a line break, and an Enter that confirms an input method's
            // composition must not send half a word.
            if (event.key !== "Enter" || event.shiftKey || event.nativeEvent.isComposing) return;
            // Otherwise the same key press would also put a line break into the text.
            event.preventDefault();
            send();
          }}
        />
        <IconButton
          label="Send"
          variant="primary"
          size="iconXsRounded"
          disabled={!canSend}
          analyticsId="chat-from-home"
          analyticsCategory="home"
          onClick={send}
        >
          <Icon name="IconArrowUp" size={14} />
        </IconButton>
      </div>
    </div>
  );
}

/** One example after the other, for as long as nothing is written. */
function useExamplePrompt(isShown: boolean): string | undefined {
  // Kept while text is written, so the examples go on where they stopped once the text is empty
  // again.
  const [index, setIndex] = useState(0);
  useEffect(() => {
    if (!isShown) return undefined;
    const timer = setInterval(
      () => setIndex((current) => (current + 1) % EXAMPLE_AUTOMATION_PROMPTS.length),
      EXAMPLE_MS,
    );
    return () => clearInterval(timer);
  }, [isShown]);
  return EXAMPLE_AUTOMATION_PROMPTS[index];
}
