import type { AgentPrompt } from "@/client/chat/transcript/transcript-item";

interface AgentPromptGroupProps {
  readonly prompts: readonly AgentPrompt[];
  /** Only the newest questions can be answered. */
  readonly isLastAgentTextMessage: boolean;
  readonly messageId: string;
  readonly messageIndex: number;
  readonly chatId: string;
  readonly canvasId: string;
}

/** What the assistant asks before it goes on. */
export function AgentPromptGroup({ prompts }: AgentPromptGroupProps) {
  const questions = prompts.filter(({ prompt }) => prompt !== "submit");
  return (
    <ul className="flex flex-col gap-1 text-base">
      {questions.map(({ question }) => (
        <li key={question}>{question}</li>
      ))}
    </ul>
  );
}
