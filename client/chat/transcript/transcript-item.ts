import type {
  ChatAttachment,
  ChatCitation,
  ChatThinkingBlock,
  CommandOutput,
  ExternalChannelType,
  ExternalRef,
  SubagentChatOutput,
  User,
} from "@/api/types";
import type { ChatMessage, ChatToolUseBlock, OutputFileHistory } from "@/client/chat/store/chat-message";
import type { ExecutionResults, ResourceEvent } from "@/client/chat/store/chat-state";

/** One thing that people see in a chat. */
export interface ChatTranscriptItem<Block extends TranscriptBlock = TranscriptBlock> {
  /** Unique in its transcript and the same for as long as the thing is there. */
  readonly id: string;
  readonly originalMessageId: string;
  readonly role: "user" | "assistant";
  readonly createdAt: string;
  /** Who wrote it or started the run. */
  readonly user?: User | null;
  /** The person or bot as whom an automation ran, when somebody else started it. */
  readonly runAsUser?: User;
  /** Where the message stands in other systems; on one item of each message only. */
  readonly externalRef?: ExternalRef | null;
  readonly source?: ExternalRef | null;
  readonly outputFileHistory?: OutputFileHistory;
  readonly block: Block;
  readonly done?: boolean;
  /** Steps that the assistant took while it was thinking; on thinking items. */
  readonly childItems?: readonly ChatTranscriptItem[];
  readonly isError?: boolean;
  /** Canvases, files and records that the tool call found. */
  readonly resourceEvents?: readonly ResourceEvent[];
  /** The output of the commands that the call ran. */
  readonly executionResultEventsByToolUseId?: ExecutionResults;
  readonly toolOutput?: ToolOutputRecord;
  /** The tool goes on after its call has answered. */
  readonly continuesInBackground?: boolean;
  /** The messages whose reactions stand below this text. */
  readonly reactionMessages?: readonly ChatMessage[];
  /** On a call that was made as part of a batch: the batch's call. */
  readonly batchToolUseId?: string;
}

export type ToolOutputRecord = SubagentChatOutput | CommandOutput;

export type TranscriptBlock =
  | TranscriptTextBlock
  | ChatThinkingBlock
  | ChatToolUseBlock
  | TranscriptAttachmentBlock
  | { readonly type: "interrupt" }
  | { readonly type: "context_compaction_complete"; readonly summary: string }
  | { readonly type: "model_fallback"; readonly failedModel: string; readonly replacementModel: string }
  | { readonly type: "file_group"; readonly attachments: readonly ChatAttachment[] }
  | { readonly type: "annotation_group"; readonly attachments: readonly ChatAttachment[] }
  | { readonly type: "output_file_group"; readonly files: readonly OutputFile[] }
  | InlineComponentBlock
  | { readonly type: "prompt_group"; readonly prompts: readonly AgentPrompt[] };

export interface TranscriptTextBlock {
  readonly type: "text";
  readonly text: string;
  /** The text refers to them by their place, counted from 1. */
  readonly citations?: readonly ChatCitation[];
}

export interface TranscriptAttachmentBlock {
  readonly type: "attachment";
  readonly attachment: ChatAttachment;
}

export interface OutputFile {
  readonly attachment: ChatAttachment;
  readonly historyMetadata?: OutputFileHistory;
}

/** A component in the assistant's text with which the user can do something. */
export type InlineComponentBlock =
  | { readonly type: "connection"; readonly connection: { readonly type: string } }
  | { readonly type: "feedback"; readonly feedback: { readonly action: "feedback" | "support" } }
  | { readonly type: "invite"; readonly invite: { readonly email: string; readonly name?: string } }
  /** A component that this version of the client doesn't know. */
  | { readonly type: "unknown_korvel_component" };

/** A question of the assistant that has a form of its own. */
export interface AgentPrompt {
  readonly prompt: PromptType;
  readonly question: string;
  /** The recurrence rule of the schedule that the assistant suggests. */
  readonly rruleExpression?: string;
}

export type PromptType = "text" | "schedule" | "submit" | ExternalChannelType;

/** The tool's name on the item that stands where the assistant's next step will be. */
const PLACEHOLDER_TOOL = "thinking";
export const PLACEHOLDER_ID = "thinking";

export function placeholderItem(createdAt: string): ChatTranscriptItem {
  return {
    id: PLACEHOLDER_ID,
    originalMessageId: PLACEHOLDER_ID,
    role: "assistant",
    createdAt,
    block: { type: "tool_use", id: PLACEHOLDER_TOOL, name: PLACEHOLDER_TOOL, input: {} },
  };
}

/** The assistant works, but there is nothing to show of it yet. */
export function isPlaceholderItem(item: ChatTranscriptItem): boolean {
  return item.id === PLACEHOLDER_ID;
}

/** Whether the item carries the words of its user's message. */
export function isMessageBodyItem(item: ChatTranscriptItem): boolean {
  return item.role === "user" && item.block.type === "text";
}
