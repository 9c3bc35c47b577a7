import { Separator } from "@/client/kit/basics/separator";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";

interface SuggestedAnswer {
  readonly response: string;
}

interface SuggestedAnswersProps<Answer extends SuggestedAnswer> {
  readonly answers: readonly Answer[];
  readonly disabled?: boolean;
  readonly onSelect: (answer: Answer) => void;
  readonly className?: string;
}

/** What people may want to answer, each to send with one press. */
export function SuggestedAnswers<Answer extends SuggestedAnswer>({
  answers,
  disabled = false,
  onSelect,
  className,
}: SuggestedAnswersProps<Answer>) {
  if (answers.length === 0) return null;
  return (
    <div
      className={cn(
        "flex flex-col gap-2 transition-[opacity,translate] duration-200 motion-reduce:transition-none starting:translate-y-2 starting:opacity-0",
        className,
      )}
    >
      <Separator />
      <p className="text-right text-muted-foreground text-xs">Suggestions</p>
      {/* biome-ignore lint/a11y/useSemanticElements: a fieldset has a frame and a form. */}
      <div role="group" aria-label="Suggested answers" className="flex flex-col items-end gap-1.5">
        {answers.map((answer, place) => (
          <Button
            // biome-ignore lint/suspicious/noArrayIndexKey: two may say the same, and they keep their order.
            key={place}
            variant="outline"
            size="fitContent"
            className="max-w-full whitespace-normal px-3 py-1.5 text-right text-sm"
            analyticsId="canned-answer"
            analyticsCategory="canvas-chat"
            disabled={disabled}
            onClick={() => onSelect(answer)}
          >
            {answer.response}
          </Button>
        ))}
      </div>
    </div>
  );
}
