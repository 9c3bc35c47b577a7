/*
 * Draws the field for a new chat's first message and turns its contents into one submission. The
 * caller owns the text and the uploads, while picked actions, and the model choice when no config
 * is passed in, are state here. The input, the send button, dictation, the menu and the imperative
 * handle go through the same `submit`, which checks, awaits `onSubmit` and clears uploads and
 * actions after a true result. The current text reaches the input and the send button through a
 * context, not through their props.
 */
import {
  createContext,
  type Ref,
  type SetStateAction,
  use,
  useEffect,
  useImperativeHandle,
  useRef,
  useState,
} from "react";
import type { AnnotationTarget } from "@/api/types";
import { ComposerDictation } from "@/client/chat/composer/dictation/composer-dictation";
import { CanvasSelectionChip } from "@/client/chat/composer/field/attachments/canvas-selection-chip";
import { placeCaretAtEnd } from "@/client/chat/composer/field/caret";
import { ComposerInput, type ComposerInputProps } from "@/client/chat/composer/field/composer-input";
import { openFilePicker } from "@/client/chat/composer/field/open-file-picker";
import { useSelectedActions } from "@/client/chat/composer/field/selected-actions";
import { SelectedSkillChips } from "@/client/chat/composer/field/selected-skill-chips";
import { hasSendableContent } from "@/client/chat/composer/field/sendable-content";
import { useEditingOperations } from "@/client/chat/composer/field/use-editing-operations";
import { ComposerAddButton } from "@/client/chat/composer/menu/composer-add-button";
import { ComposerMenuControls, ComposerMenuHost } from "@/client/chat/composer/menu/composer-menu-host";
import type { LlmConfig } from "@/client/core/chat/llm-config";
import type { MessagePart } from "@/client/core/chat/message-part";
import { useFeaturesConfig } from "@/client/core/features/features-store";
import { isFocusFreeForPage } from "@/client/core/ui/focus-page";
import { useIsTouchDevice } from "@/client/core/ui/use-media-query";
import { Button, type ButtonProps } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { FilesDropArea } from "@/client/kit/files/files-drop-area";
import { Icon } from "@/client/kit/icons/icon";
import { Tooltip } from "@/client/kit/tooltips/tooltip";
import { useAnalyticsClick } from "@/client/kit/use-analytics-click";
import { LlmModelSelect } from "@/client/things/model/picker/llm-model-select";
import { buildNewCanvasMessageParts } from "./build-new-canvas-message-parts";
import {
  addUploads,
  type ChangeUploads,
  isReady,
  type NewCanvasUpload,
  releaseUpload,
} from "./new-canvas-upload";
import { UploadTiles } from "./upload-tiles";

export interface NewCanvasSubmission {
  readonly messages: readonly MessagePart[];
  readonly llmConfig: LlmConfig;
  /**
   * Trimmed, whereas `messages` is built from the text as `submit` got it.
   */
  readonly text: string;
  /** The passage of another canvas that the message refers to. */
  readonly canvasSelection: AnnotationTarget | undefined;
}

export interface NewCanvasComposerHandle {
  /**
   * Puts the caret at the end of the text; does nothing while the field isn't mounted.
   */
  readonly focus: () => void;
  /**
   * Returns at once. Entries, progress and removals arrive later through `onUploadedFilesChange`.
   */
  readonly uploadFiles: (files: readonly File[]) => void;
  /** Submits a text as if it had been typed. */
  readonly submitWithText: (text: string) => Promise<boolean>;
}

interface NewCanvasComposerProps {
  readonly ref?: Ref<NewCanvasComposerHandle>;
  readonly value: string;
  readonly onChange: (value: string) => void;
  /** Says whether the message was taken, and takes its text out then. What was entered stays if not. */
  readonly onSubmit: (submission: NewCanvasSubmission) => Promise<boolean>;
  /**
   * Blocks submitting just as `isSubmitting` does, but without the spinner on the send button.
   */
  readonly disabled?: boolean;
  readonly isSubmitting?: boolean;
  readonly analyticsCategory: string;
  readonly submitAnalyticsId: string;
  readonly inputAnalyticsId: string;
  readonly placeholderOverride?: string;
  readonly canvasSelection?: { readonly target: AnnotationTarget; readonly onRemove: () => void };
  /**
   * Held by the caller, so unmounting the composer neither aborts an upload nor frees a picture's
   * address.
   */
  readonly uploadedFiles: readonly NewCanvasUpload[];
  /**
   * Has to apply updater functions to the latest list: uploads run side by side, and each changes
   * its own entry in whatever the list is by then.
   */
  readonly onUploadedFilesChange: ChangeUploads;
  /**
   * Goes together with `onLLMConfigChange`. With this one alone, a pick would land in the
   * composer's own state, which isn't read while a config is passed in.
   */
  readonly llmConfig?: LlmConfig;
  readonly onLLMConfigChange?: (change: SetStateAction<LlmConfig>) => void;
  readonly autoFocus?: boolean;
  /** Whether files can be dropped on the composer itself, for pages that take none. */
  readonly wrapWithDropArea?: boolean;
  /** Makes the whole place the field, without an edge of its own. */
  readonly fillsPlace?: boolean;
  readonly className?: string;
}

/** Hands the text past all that needn't be drawn again with every key. */
const TextContext = createContext("");

/** The field in which the first message of a new chat is written, on every page that can begin one. */
export function NewCanvasComposer({
  ref,
  value,
  onChange,
  onSubmit,
  disabled = false,
  isSubmitting = false,
  analyticsCategory,
  submitAnalyticsId,
  inputAnalyticsId,
  placeholderOverride = "Ask Korvel",
  canvasSelection,
  uploadedFiles: uploads,
  onUploadedFilesChange: changeUploads,
  llmConfig,
  onLLMConfigChange,
  autoFocus = false,
  wrapWithDropArea = false,
  fillsPlace = false,
  className,
}: NewCanvasComposerProps) {
  const input = useRef<HTMLDivElement>(null);
  const [ownConfig, setOwnConfig] = useState<LlmConfig>({});
  const config = llmConfig ?? ownConfig;
  const { selectedActions, addSelectedAction, removeSelectedAction, clearSelectedActions } =
    useSelectedActions();
  const { features } = useFeaturesConfig();
  const isTouchDevice = useIsTouchDevice();
  const recordInput = useAnalyticsClick({ analyticsId: inputAnalyticsId, analyticsCategory });

  // Takes the text as an argument because dictation and `submitWithText` bring their own, which
  // needn't equal `value`. Blanks alone are trimmed to "" and count as no text. A canvas selection
  // isn't counted here, so it can't be sent by itself.
  const hasContent = (text: string) =>
    hasSendableContent({ text: text.trim(), attachmentCount: uploads.length, selectedActions });
  const isBusy = disabled || isSubmitting;
  // An upload is ready once it has stopped and has an id. With one of two files still at 40
  // percent this is true; with no files `every` gives true, so nothing is waited for.
  const isWaiting = !uploads.every(isReady);

  const submit = async (text: string) => {
    // The guard has to be here and not just on the button: while files upload the button is merely
    // marked as disabled, and the other ways to submit don't pass through it. False tells the
    // caller that nothing was sent.
    if (isBusy || isWaiting || !hasContent(text)) return false;
    const isTaken = await onSubmit({
      messages: buildNewCanvasMessageParts({ text, uploadedFiles: uploads, selectedActions }),
      llmConfig: config,
      text: text.trim(),
      canvasSelection: canvasSelection?.target,
    });
    // A refused message keeps its uploads and actions, so that it can be sent again as it stands.
    if (!isTaken) return false;
    // Has to come before the list is emptied, as the entries hold the addresses to revoke.
    // Finished uploads have had their `abortController` cleared, so nothing is aborted here.
    uploads.forEach(releaseUpload);
    changeUploads([]);
    clearSelectedActions();
    return true;
  };
  const focus = () => {
    if (input.current) placeCaretAtEnd(input.current);
  };
  // The promise can be dropped because each upload catches its own failure, takes its entry out of
  // the list and shows a toast unless it was aborted.
  const uploadFiles = (files: readonly File[]) => void addUploads(files, changeUploads);
  // Without a dependency list the handle is made anew after each render. A handle kept from the
  // first one would submit with the uploads, actions and config of that time.
  useImperativeHandle(ref, () => ({ focus, uploadFiles, submitWithText: submit }));

  useEffect(() => {
    // Runs on mount and when `autoFocus` changes, and leaves the focus alone if
    // `isFocusFreeForPage` says that it isn't free.
    if (autoFocus && input.current && isFocusFreeForPage()) placeCaretAtEnd(input.current);
  }, [autoFocus]);

  const operations = useEditingOperations(input);
  // Reads the text out of the editor at the moment of sending, since `value` is only as recent as
  // the last render.
  const submitWritten = () => void submit(operations.serializeEditor());
  // Made once by the lazy initialiser. The menu host, the input and the add button must share this
  // one object, so a new one per render would cut them off from each other.
  const [menu] = useState(() => new ComposerMenuControls());

  // Decides whether the row of chips is drawn, and so counts the canvas selection too, unlike the
  // send button's `hasAttachments`.
  const hasAttachments = selectedActions.length + uploads.length > 0 || canvasSelection !== undefined;
  const composer = (
    <ComposerMenuHost
      {...operations}
      controls={menu}
      onChange={onChange}
      onSubmit={submit}
      onSelectSkillAction={addSelectedAction}
      onSelectAddFiles={() => openFilePicker({ onFiles: uploadFiles, onFilesSelected: focus })}
      // The commands are about a chat that is there already.
      includeCommands={false}
      includeAudienceMentions={features.canvas_chat_audience_mentions ?? false}
    >
      <div
        className={cn(
          "flex flex-col text-left",
          fillsPlace
            ? "min-h-0 flex-1 p-2"
            : "rounded-xl border border-border bg-elevation-1 transition-colors focus-within:border-foreground",
          className,
        )}
      >
        {hasAttachments && (
          <div className="flex flex-wrap items-center gap-2 px-3 pt-3">
            {canvasSelection && (
              <CanvasSelectionChip target={canvasSelection.target} onRemove={canvasSelection.onRemove} />
            )}
            <SelectedSkillChips
              actions={selectedActions}
              onRemove={removeSelectedAction}
              analyticsCategory={analyticsCategory}
            />
            <UploadTiles uploads={uploads} onChange={changeUploads} />
          </div>
        )}
        {/* biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: the keyboard is in the field. */}
        <div
          className={cn(fillsPlace && "min-h-0 flex-1 cursor-text overflow-y-auto")}
          onClick={(event) => {
            // Clicks on the text bubble up to here as well, so they are recorded along with those
            // on the empty space.
            recordInput(event);
            // Equal only for a click on the bare area around the input. For a click inside the
            // text they differ, and the caret stays where the click put it.
            if (event.target === event.currentTarget) focus();
          }}
        >
          <TextInput
            onChange={onChange}
            placeholder={placeholderOverride}
            editorRef={input}
            autocomplete={menu}
            disabled={isBusy}
            onSubmit={submitWritten}
            onFileUpload={uploadFiles}
            onLargeTextPaste={(text) =>
              uploadFiles([new File([text], "Pasted text.txt", { type: "text/plain" })])
            }
            isMobile={isTouchDevice}
            editorClassName="posthog-sensitive min-h-14 px-3 pt-2.5 pb-2"
            placeholderClassName="px-3 pt-2.5"
          />
        </div>
        <div className="flex items-center gap-1 px-2 pb-2">
          <ComposerAddButton
            analyticsCategory={analyticsCategory}
            disabled={isBusy}
            onClick={menu.toggleButtonMenu}
          />
          <LlmModelSelect
            llmConfig={config}
            onLLMConfigChange={onLLMConfigChange ?? setOwnConfig}
            variant="ghost"
            size="xs"
            showManageModelsLink
          />
          <ComposerDictation
            editorRef={input}
            onChange={onChange}
            onSend={submit}
            canSend={!isWaiting}
            disabled={isBusy}
            analyticsCategory={analyticsCategory}
          >
            <SendButton
              isWaiting={isWaiting}
              isSubmitting={isSubmitting}
              disabled={isBusy}
              hasAttachments={uploads.length + selectedActions.length > 0}
              analyticsId={submitAnalyticsId}
              analyticsCategory={analyticsCategory}
              onClick={submitWritten}
            />
          </ComposerDictation>
        </div>
      </div>
    </ComposerMenuHost>
  );
  return (
    <TextContext value={value}>
      {wrapWithDropArea ? (
        <DropArea
          onFileUpload={uploadFiles}
          className={fillsPlace ? "flex min-h-0 flex-1 flex-col" : undefined}
        >
          {composer}
        </DropArea>
      ) : (
        composer
      )}
    </TextContext>
  );
}

/**
 * Must be drawn inside `TextContext`, since outside it the value would be the default "". `Omit`
 * keeps callers from passing a second value.
 */
function TextInput(props: Omit<ComposerInputProps, "value">) {
  return <ComposerInput {...props} value={use(TextContext)} />;
}

interface SendButtonProps
  extends Pick<ButtonProps, "disabled" | "onClick" | "analyticsId" | "analyticsCategory"> {
  readonly isWaiting: boolean;
  readonly isSubmitting: boolean;
  readonly hasAttachments: boolean;
}

/**
 * Off in two ways: `disabled` goes to the button itself, while a held button gets just
 * `aria-disabled` and muted colours. It still takes clicks, which `submit` refuses, and its
 * tooltip can say that files are uploading.
 */
function SendButton({ isWaiting, isSubmitting, hasAttachments, ...props }: SendButtonProps) {
  // With the text "  " and one upload this is false, as the upload is enough; with the same text
  // and no attachment it is true and the button is held.
  const isEmpty = use(TextContext).trim() === "" && !hasAttachments;
  const isHeld = isWaiting || isEmpty;
  return (
    <Tooltip content={isWaiting ? "Files are still uploading" : "Send"} side="top">
      <Button
        {...props}
        size="iconXsRounded"
        aria-label="Send"
        aria-disabled={isHeld || undefined}
        className={cn(isHeld && "bg-border text-icon-stroke shadow-none hover:bg-border-strong")}
      >
        <Icon
          name={isSubmitting ? "IconLoader" : "IconArrowUp"}
          size={14}
          className={cn(isSubmitting && "animate-spin motion-reduce:animate-none")}
        />
      </Button>
    </Tooltip>
  );
}

/**
 * Keeps the dragging flag in a component of its own, so that a file dragged in or out sets state
 * here and not in `NewCanvasComposer`.
 */
function DropArea(
  props: Pick<Parameters<typeof FilesDropArea>[0], "children" | "onFileUpload" | "className">,
) {
  const [isDraggingFile, setIsDraggingFile] = useState(false);
  return <FilesDropArea {...props} {...{ isDraggingFile, setIsDraggingFile }} />;
}
