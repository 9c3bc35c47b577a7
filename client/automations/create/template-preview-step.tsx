/*
 * Lets the user change a template's name, instructions and channels before an automation is made
 * of it. The three values live together in one draft, which begins with the template's own content
 * and is written on each edit. Pressing the main button first checks that a needed channel is
 * chosen, then passes the edited values to createFromTemplate. While that runs, the fields and
 * both buttons are disabled.
 */
import { useState } from "react";
import type { AutomationTemplate, ExternalChannel } from "@/api/types";
import { useDraft } from "@/client/core/ui/use-draft";
import { useMarkdownEngine } from "@/client/editor/canvas-editor/editor-features";
import { SimpleMarkdownEditor } from "@/client/editor/simple-markdown/simple-markdown-editor";
import { Button } from "@/client/kit/buttons/button";
import { IconButton } from "@/client/kit/buttons/icon-button";
import { Spinner } from "@/client/kit/feedback/spinner";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { Icon } from "@/client/kit/icons/icon";
import { DialogDescription, DialogFooter, DialogTitle } from "@/client/kit/overlays/dialog";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { TemplateChannels } from "./template-channels";
import type { AutomationCreation } from "./use-automation-creation";
import { useInstructionsCanvasApi } from "./use-instructions-canvas-api";

/**
 * Stored as one value under one draft key, so the three are restored and dropped together.
 */
interface EditedTexts {
  readonly name: string;
  readonly instructions: string;
  readonly channels: readonly ExternalChannel[];
}

interface TemplatePreviewStepProps {
  readonly template: AutomationTemplate;
  readonly isEditing: boolean;
  readonly creation: AutomationCreation;
  readonly onBack: () => void;
}

/** The second step: make the template one's own. */
export function TemplatePreviewStep({ template, isEditing, creation, onBack }: TemplatePreviewStepProps) {
  const { isPending, createFromTemplate, draftKey } = creation;
  // The key contains the template's id, so edits to one template don't show up in another.
  // createFromTemplate builds the same key to drop the draft once it has succeeded; the two must
  // stay alike.
  const edited = useDraft<EditedTexts>(draftKey(template.id), {
    name: template.name,
    instructions: template.prompt,
    channels: [],
  });
  const { name, instructions, channels } = edited.value;
  // The draft takes a whole value, so the changes are laid over the current one; passing them
  // alone would lose the other fields.
  const edit = (changes: Partial<EditedTexts>) => edited.change({ ...edited.value, ...changes });
  // Set when the user tries to create, not derived from the channels, so no alert greets somebody
  // who has just arrived.
  const [isChannelMissing, setIsChannelMissing] = useState(false);
  const markdownEngine = useMarkdownEngine();
  const canvasApi = useInstructionsCanvasApi();
  // A template without suggested types gets an empty list, which hides the channel section and
  // lifts the demand for a channel.
  const channelTypes = template.suggested_channel_types ?? [];
  // Serves as both the heading and the text of the main button.
  const title = isEditing ? "Update automation" : "Create automation";

  const create = () => {
    // A channel is required exactly when the section to pick one is shown. For one suggested type
    // and no channel this is true, and nothing is created.
    const isMissing = channelTypes.length > 0 && channels.length === 0;
    // Set on each attempt, so a successful check also takes away an earlier alert.
    setIsChannelMissing(isMissing);
    // The promise isn't awaited here; progress comes back through isPending.
    if (!isMissing) void createFromTemplate({ template, name, instructions, channels });
  };

  return (
    <div className="flex flex-1 flex-col gap-5">
      <div className="flex items-center gap-1">
        <IconButton
          label="Back"
          size="iconXs"
          className="-ml-1"
          disabled={isPending}
          analyticsId="back-to-templates"
          analyticsCategory="agents"
          onClick={onBack}
        >
          <Icon name="IconChevronLeft" />
        </IconButton>
        <DialogTitle>{title}</DialogTitle>
        <DialogDescription className="sr-only">
          Review and customize your automation before {isEditing ? "updating" : "creating"}
        </DialogDescription>
      </div>
      <div className="flex flex-col gap-2">
        <Label htmlFor="automation-name">Name</Label>
        <Input
          id="automation-name"
          value={name}
          maxLength={MAX_NAME_LENGTH}
          placeholder="Automation name"
          disabled={isPending}
          analyticsId="automation-name-input"
          analyticsCategory="agents"
          onChange={(event) => edit({ name: event.currentTarget.value })}
        />
      </div>
      {channelTypes.length > 0 && (
        <TemplateChannels
          types={channelTypes}
          channels={channels}
          isMissing={isChannelMissing}
          disabled={isPending}
          onChange={(chosen) => {
            // Replaces the whole list, as TemplateChannels reports it complete after both adding
            // and removing.
            edit({ channels: chosen });
            // The first channel clears the alert at once. Removing the last one doesn't bring it
            // back until the next attempt to create.
            if (chosen.length > 0) setIsChannelMissing(false);
          }}
        />
      )}
      <div className="flex flex-col gap-2">
        <span className="font-medium text-sm">Instructions</span>
        <SimpleMarkdownEditor
          value={instructions}
          onChange={(text) => edit({ instructions: text })}
          placeholder="Enter your instructions here"
          autoFocus
          disabled={isPending}
          markdownEngine={markdownEngine}
          canvasApi={canvasApi}
        />
      </div>
      <DialogFooter className="-bottom-5 sm:-mx-8 sm:-mb-8 sm:-bottom-8 mt-auto sm:items-center sm:px-8">
        {isPending && (
          <span role="status" className="flex items-center gap-2 text-secondary-foreground text-sm">
            <Spinner aria-label={undefined} />
            {isEditing ? "Updating..." : "Creating..."}
          </span>
        )}
        <Button
          size="sm"
          disabled={isPending}
          analyticsId={`${isEditing ? "update" : "create"}-automation-from-preview`}
          analyticsCategory="agents"
          onClick={create}
        >
          {title}
        </Button>
      </DialogFooter>
    </div>
  );
}
