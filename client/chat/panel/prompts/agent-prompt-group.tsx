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

const form = lateModule(() => import("./form/agent-prompt-form"));

interface AgentPromptGroupProps extends Omit<AgentPromptFormProps, "onDismiss"> {
  /** Of the transcript's item. Unlike its place in the list it stays when older messages come in. */
  readonly groupId: string;
}

/** What the assistant asks before it goes on. */
export function AgentPromptGroup({ groupId, ...props }: AgentPromptGroupProps) {
  const { prompts, isLastAgentTextMessage, chatId } = props;
  const module = useLateModule(form);
  const group = { chatId, groupId };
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
        questions.map((question) => (
          <div key={question} className="flex flex-col gap-1">
            <p className="posthog-sensitive wrap-anywhere text-sm">{question}</p>
            <Skeleton className="h-6 w-32" />
          </div>
        ))
      )}
    </Card>
  );
}
