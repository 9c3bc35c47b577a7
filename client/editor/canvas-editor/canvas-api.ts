import type { Editor } from "@tiptap/core";
import type { Node } from "@tiptap/pm/model";
import type { ComponentType, ReactNode, Ref } from "react";
import type {
  ActionItemInteraction,
  BlueprintChannelOption,
  Canvas,
  CanvasHistoryEntry,
  ExternalChannelType,
  FrontmatterError,
  ResourceOption,
} from "@/api/types";
import type { AppEvents } from "@/client/core/api/app-events";
import type { UploadedFile } from "@/client/core/api/upload";
import type { MentionOption } from "@/client/core/mentions/mention-options";

/** All that an editor knows of the page around it. Extensions and node views read it when they need it. */
export interface CanvasApi {
  /** None for an editor outside any canvas. */
  readonly canvas: Canvas | null;
  readonly config: CanvasApiConfig;
  readonly api: CanvasApiCallbacks;
}

export interface CanvasApiConfig {
  readonly userCanEditCanvas: boolean;
  /** Decides whether links lead to places in the client or to pages on the web. */
  readonly isDesktopClient: boolean;
  readonly apiBaseUrl: string;
  readonly webBaseUrl: string;
  readonly userId?: string | undefined;
}

/** Functions of the page that its editor calls. Where one may be missing, its caller does without it. */
export interface CanvasApiCallbacks {
  /** The one way in which an editor tells people that something failed. */
  readonly onError: (message: string, error?: unknown) => void;
  readonly fetchActionItemOptions?: (
    endpoint: string,
    options?: ActionItemOptionsQuery,
  ) => Promise<readonly ResourceOption[]>;
  readonly fetchChannelOptions?: (
    type: ExternalChannelType,
    query: string,
  ) => Promise<readonly ChannelOption[]>;
  readonly actionItemActivity?: ComponentType<ActionItemActivityProps>;
  readonly getIntegrationConnectUrl?: (integrationKey: string) => string | undefined;
  readonly uploadFile?: (file: File, onProgress?: (percent: number) => void) => Promise<UploadedFile>;
  readonly downloadFile?: (fileId: string, fileName: string) => Promise<void>;
  readonly getInlineFileUrl?: (fileId: string) => string | undefined;
  readonly userMentionMenu?: ComponentType<MentionMenuProps>;
  readonly fetchCanvasPreview?: (canvasId: string) => Promise<CanvasPreview | null>;
  /** Answers for every id that it is asked for, and never rejects. */
  readonly fetchCanvasHistoryReferences?: (
    canvasId: string,
    historyIds: readonly string[],
  ) => Promise<ReadonlyMap<string, CanvasHistoryReference | null>>;
  /** People that the service doesn't know are missing from the answer. */
  readonly fetchUserPreviews?: (userIds: readonly string[]) => Promise<ReadonlyMap<string, UserPreview>>;
  readonly renderUserMention?: (mention: { readonly userId: string; readonly label: string }) => ReactNode;
  readonly renderAudienceMention?: (mention: Pick<MentionOption, "kind" | "target" | "label">) => ReactNode;
  readonly onMentionSelected?: (
    option: SelectedMention,
    /** Puts the mention into the text, and tells whether the text still had a place for it. */
    insert: () => boolean,
    isStillIntact: () => boolean,
  ) => Promise<void>;
  readonly validateSkillFrontmatter?: (
    frontmatter: Readonly<Record<string, unknown>>,
    signal: AbortSignal,
  ) => Promise<{ readonly errors: readonly FrontmatterError[] }>;
  /** Shows what a wiki page claims, above its text. */
  readonly wikiClaimsPanel?: ComponentType<WikiClaimsPanelProps>;
  readonly openAgentTriggerDialog?: (payload: AppEvents["open-agent-trigger-dialog"]) => void;
}

interface ActionItemOptionsQuery {
  readonly parentKey?: string | undefined;
  readonly query?: string | undefined;
  /** The caller tells of a failure itself. */
  readonly raiseConnectionError?: boolean;
}

export type ChannelOption = Pick<BlueprintChannelOption, "origin_id" | "origin_name" | "origin_url">;

export interface ActionItemActivityProps {
  readonly interaction: ActionItemInteraction;
  readonly visible?: boolean;
}

export interface WikiClaimsPanelProps {
  readonly editor: Editor;
  /** The frontmatter node, which records the claims. */
  readonly node: Node;
  /** Whether the list of claims is open. */
  readonly isOpen: boolean;
}

export interface MentionMenuProps {
  readonly editor: Editor;
  readonly query: string;
  readonly command: (option: MentionOption) => void;
  readonly onNoResults: () => void;
  readonly ref?: Ref<MentionMenuHandle>;
}

export interface MentionMenuHandle {
  /** Tells whether the menu used the key. */
  readonly onKeyDown: (event: KeyboardEvent) => boolean;
}

export interface SelectedMention extends MentionOption {
  /** Names this one placement in the text. */
  readonly mentionId: string;
}

export interface CanvasPreview {
  readonly title: string;
  /** The beginning of the text, as markdown. */
  readonly excerpt: string;
}

/** A stored version of a canvas, without its text. */
export type CanvasHistoryReference = Omit<CanvasHistoryEntry, "content" | "content_yjs_data">;

export interface UserPreview {
  readonly name: string;
  readonly profilePictureUrl?: string | undefined;
}

/** Features of the page that the editor's extensions can have switched on. */
export interface EditorFeatures {
  readonly inline_chat_change_proposals: boolean;
  readonly canvas_user_mentions: boolean;
  readonly canvas_audience_mentions: boolean;
}

declare module "@tiptap/core" {
  interface Storage {
    /** Set before the editor is created, and renewed whenever its view is drawn. */
    canvasApi?: CanvasApi;
    features?: EditorFeatures;
  }
  interface EditorEvents {
    /** The user may edit the canvas from now on, or no longer. */
    canvasRightsChange: [];
  }
}

/** The functions that the page gave this editor; nothing where an editor stands without a page's help. */
export function getEditorCanvasApi(editor: Editor): CanvasApi | undefined {
  return editor.storage.canvasApi;
}
