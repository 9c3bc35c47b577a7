/*
 * Shows the assistant's questions in one of three states: a note that the form was dismissed,
 * placeholders while the form's code loads, or the form itself. Dismissal lives in a store outside
 * the component, keyed by chat and group, so dismissing and undoing both work by changing that
 * store.
 */
import {
  dismissPromptGroup,
  restorePromptGroup,
  useIsPromptGroupDismissed,
} from "@/client/chat/store/dismissed-prompts";
import { Card } from "@/client/kit/basics/card";
import { Button } from "@/client/kit/buttons/button";
import { Skeleton } from "@/client/kit/feedback/skeleton";
import { lateModule, useLateModule } from "@/client/kit/late-module";
import type { AgentPromptFormProps } from "./form/agent-prompt-form";

/**
 * Created once at module level, so that every prompt group hands the hook the same object.
 */
const form = lateModule(() => import("./form/agent-prompt-form"));

interface AgentPromptGroupProps extends Omit<AgentPromptFormProps, "onDismiss"> {
  /** The id of the transcript's item. Unlike a place in the list it stays when older messages come in. */
  readonly groupId: string;
}

/** The questions that the assistant asks before it goes on, as a form. */
export function AgentPromptGroup({ groupId, ...props }: AgentPromptGroupProps) {
  const { prompts, isLastAgentTextMessage, chatId } = props;
  const module = useLateModule(form);
  const group = { chatId, groupId };
  // The submit entry is a button and not a question, so it is kept out of what a dismissal passes
  // on: a text prompt, a choice and a submit yield two questions.
  const questions = prompts.filter(({ prompt }) => prompt !== "submit").map(({ question }) => question);
  if (useIsPromptGroupDismissed(group)) {
    return (
      <div className="flex min-h-6 items-center gap-2 text-secondary-foreground text-sm">
        <em>Form dismissed</em>
        {isLastAgentTextMessage && (
          <Button
            variant="ghost"
            size="xs"
            analyticsId="undo-dismiss-prompt"
            onClick={() => restorePromptGroup(group)}
          >
            Undo
          </Button>
        )}
      </div>
    );
  }
  return (
    <Card className="my-1 w-full gap-3">
      {module ? (
        <module.AgentPromptForm {...props} onDismiss={() => dismissPromptGroup(group, questions)} />
      ) : (
        <FormOnItsWay {...props} />
      )}
    </Card>
  );
}

/** Keeps as much room as the form will take while its code loads. */
function FormOnItsWay({
  prompts,
  isLastAgentTextMessage,
}: Pick<AgentPromptFormProps, "prompts" | "isLastAgentTextMessage">) {
  // Each placeholder stands where its prompt will be, and the questions can already be read.
  return prompts.map(({ prompt, question }, place) => {
    // The place keeps keys apart when two prompts ask the same question.
    const key = `${place} ${question}`;
    if (prompt === "submit") {
      // Only the message still open to an answer reserves room for a submit button; for others
      // this is `false`, which draws nothing.
      return isLastAgentTextMessage && <Skeleton key={key} className="mt-1 h-8 w-32 self-end" />;
    }
    return (
      <div key={key} className="flex flex-col gap-1">
        {question && <p className="posthog-sensitive wrap-anywhere text-sm">{question}</p>}
        <Skeleton className={prompt === "text" ? "h-9 w-full" : "h-6 w-32"} />
      </div>
    );
  });
}
