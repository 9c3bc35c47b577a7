import type {
  Chat,
  ChatEvent,
  ChatMessagePreflight,
  ChatMode,
  ChatWaitingOn,
  CommandExecutionResultEvent,
  QueuedMessage,
  ResourceQueryResultEvent,
  SkillActivatedEvent,
} from "@/api/types";
import type { LlmOption } from "@/client/core/chat/llm-config";
import type { ChatMessage } from "./chat-message";

/** What this window knows of one canvas and its chats. */
export interface CanvasChatState {
  readonly id: string | null;
  readonly title: string;
  /** The document as markdown, as it stood when the canvas was opened. */
  readonly canvasContent: string;
  /** The canvas's action items as markdown. */
  readonly actionItemsContent: string;
  readonly chats: Readonly<Record<string, ChatState>>;
}

/** A chat as its views draw it: the service's record, the conversation and what the assistant is doing. */
export interface ChatState extends Chat {
  /** The assistant works on the chat or is about to. */
  readonly isLoading: boolean;
  /** Whether the assistant works, as the service told last: messages sent since may not have reached it. */
  readonly isAtWork?: boolean;
  readonly mode: ChatMode;
  readonly model: string | null;
  readonly isShared: boolean;
  /** Why the assistant didn't answer. */
  readonly failedMessage?: FailedMessage;
  /** Messages that the service didn't take. They stay until it does or their writer drops them. */
  readonly unsentMessages: readonly UnsentMessage[];
  /** The transcript in the order of time, with what was sent but isn't confirmed yet. */
  readonly messages: readonly ChatMessage[];
  /** Replies that are being written. */
  readonly pendingMessages: readonly ChatMessage[];
  /** What the user sent while the assistant was busy. */
  readonly queuedMessages: readonly QueuedMessage[];
  /** Epoch milliseconds from which a queued message is shown; 0 shows it at once. */
  readonly queuedMessageRevealAtById: Readonly<Record<string, number>>;
  /** An interrupt was asked for and isn't confirmed yet. */
  readonly isInterrupting: boolean;
  /** The conversation grew too long and is being summarised. */
  readonly isCompacting: boolean;
  readonly events: readonly ChatEvent[];
  /** Canvases, files and records that tool calls found, with the call of each. */
  readonly resourceEvents: readonly ToolResourceEvent[];
  readonly executionResultEventsByToolUseId: ExecutionResults;
  /** Since when an interrupt holds back the queue. */
  readonly queueHaltedAt?: string | null;
  readonly waitingOn?: ChatWaitingOn | null;
  /** Where the next page of older history begins; null at the beginning of the chat. */
  readonly historyCursor?: string | null;
  readonly isReconnecting?: boolean;
  /** Whether the chat's stream has been refused more than once and never opened. */
  readonly isUnreachable?: boolean;
  /** Somebody else deleted the chat, and what was being written in it has no other place yet. */
  readonly leavesWords?: boolean;
  readonly isLoadingOlderMessages?: boolean;
  readonly heldMessage?: HeldMessage | undefined;
}

/** A first message about which its writer must be asked something. The chat's composer takes it over. */
export interface HeldMessage {
  readonly message: ChatMessage;
  /** The response mode: how long the assistant is to think. */
  readonly mode: LlmOption | null;
  /** Who of those it calls can't read the canvas; nothing when the service couldn't say. */
  readonly missingAccess: ChatMessagePreflight | null;
}

export type ResourceEvent = ResourceQueryResultEvent | SkillActivatedEvent;

export interface ToolResourceEvent {
  readonly event: ResourceEvent;
  readonly toolUseId: string | undefined;
}

/** The output of commands by the tool call that ran them. */
export type ExecutionResults = Readonly<Record<string, CommandExecutionResultEvent>>;

/** A message that wasn't taken, or a turn of the assistant that failed. */
export interface FailedMessage {
  /** The message that failed; nothing when a replay or the assistant's run did. */
  readonly message?: ChatMessage;
  /** False: the service never got the message, which can be sent again. */
  readonly wasPersisted: boolean;
  readonly errorMessage?: string;
  /** The service's name for the failure, such as "model_disabled". */
  readonly errorCode?: string | null;
  /** The assistant has turned to something else since. */
  readonly isEarlier?: boolean;
}

/** What it takes to send a message once more. */
export interface UnsentMessage extends FailedMessage {
  readonly message: ChatMessage;
  readonly options: PostMessageOptions;
}

export interface PostMessageOptions {
  /** Hand the message to the running turn instead of waiting for its end. */
  readonly steer?: boolean;
  readonly shareMentionedUserIds?: readonly string[];
  readonly shareMentionedGroupIds?: readonly string[];
  readonly shareWithOrganization?: boolean;
}
