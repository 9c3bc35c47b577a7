/*
 * Edits the fields of a bot, or of one still to be created, and saves them. Texts live in a draft
 * that is laid over the saved bot, whereas the support switch and the picture are plain state that
 * is undefined until touched. Submitting builds a body from these three and gives it to
 * `useSaveBot`, which sends it, brings the cached bots up to date and calls `finish`, dropping the
 * draft and closing.
 */
import { useQueryClient } from "@tanstack/react-query";
import { type FormEvent, type KeyboardEvent, type ReactNode, type RefObject, useState } from "react";
import type { BotWrite, User } from "@/api/types";
import { useApiMutation } from "@/client/core/api/queries";
import { onlyTyped } from "@/client/core/ui/only-typed";
import { useDraft } from "@/client/core/ui/use-draft";
import { Button } from "@/client/kit/buttons/button";
import { useOneAtATime } from "@/client/kit/buttons/use-one-at-a-time";
import { showSuccessToast } from "@/client/kit/feedback/show-toasts";
import { ImageUploader } from "@/client/kit/files/image-uploader";
import { Input } from "@/client/kit/forms/input";
import { Label } from "@/client/kit/forms/label";
import { Switch } from "@/client/kit/forms/switch";
import { Textarea } from "@/client/kit/forms/textarea";
import { DialogDescription, DialogFooter, DialogHeader, DialogTitle } from "@/client/kit/overlays/dialog";
import { MAX_NAME_LENGTH } from "@/shared/name-length";
import { MAX_DESCRIPTION_LENGTH } from "@/shared/text-length";
import { botUsersQuery } from "./bot-users-query";
import { useUpdateBotInCache } from "./use-bot-cache";

const CATEGORY = "org-bots";

/**
 * The keys are fields of the bot and also feed `BotTexts`. Each `id` ties a label to its input and
 * is its analytics id as well. The description is not here because it has a text area and a length
 * limit of its own.
 */
const TEXTS = {
  first_name: { id: "bot-first-name", label: "First name", placeholder: "First name" },
  last_name: { id: "bot-last-name", label: "Last name", placeholder: "Last name" },
  title: { id: "bot-title", label: "Title", placeholder: "e.g. Support Bot" },
} as const;

type BotTexts = Readonly<Record<keyof typeof TEXTS | "description", string>>;

/**
 * Kept outside the component so that the hook gets the same object in each render.
 */
const NOTHING_TYPED: Partial<BotTexts> = {};

interface BotFormProps {
  /** Without one a new bot is created. */
  readonly bot: User | undefined;
  /** Where typing begins: the picture above it can wait. */
  readonly firstFieldRef: RefObject<HTMLInputElement | null>;
  readonly onClose: () => void;
}

/**
 * What a bot is called and does, inside a dialog. What is typed stays until it is saved, and nothing else is sent: a
 * colleague may have changed the rest.
 */
export function BotForm({ bot, firstFieldRef, onClose }: BotFormProps) {
  // Each bot has a draft of its own: id "b1" gives "draft:bot-b1", and a new bot uses
  // "draft:bot-".
  const { value: typed, change, drop } = useDraft(`draft:bot-${bot?.id ?? ""}`, NOTHING_TYPED);
  // `typed` must come last to win. A field that somebody emptied is "" in it and hides the saved
  // text, while fields nobody touched follow the bot when it is read again.
  const texts: BotTexts = {
    first_name: bot?.first_name ?? "",
    last_name: bot?.last_name ?? "",
    title: bot?.title ?? "",
    description: bot?.description ?? "",
    ...typed,
  };
  const type = (field: keyof BotTexts, text: string) => change({ ...typed, [field]: text });
  // Undefined until the switch is moved, and so long the bot's own value shows. As this is not
  // part of the draft, it is lost when the form is mounted anew, unlike the texts.
  const [chosenSupport, setChosenSupport] = useState<boolean>();
  const hasSupport = chosenSupport ?? bot?.support_access_granted ?? false;
  /** Undefined leaves the picture as it is, null takes it away. */
  const [avatarId, setAvatarId] = useState<string | null>();
  /** Whoever only closes the dialog goes on with it later. */
  const finish = () => {
    // Cancel comes through here as well as a successful save, so both discard what was typed.
    drop();
    onClose();
  };
  const { save, isSaving } = useSaveBot(bot, finish);
  // A first name of blanks alone doesn't count. The other fields may stay empty.
  const canSave = texts.first_name.trim() !== "" && !isSaving;

  const submit = (event: FormEvent) => {
    event.preventDefault();
    // A dialog may stand in another form.
    event.stopPropagation();
    if (!canSave) return;
    // Emptied texts are sent as null: clearing the title "Helper" gives `title: null`, not "".
    const written = {
      first_name: texts.first_name || null,
      last_name: texts.last_name || null,
      title: texts.title || null,
      description: texts.description || null,
    };
    // A new bot gets all texts, a known one just those in the draft. The other two are compared
    // with undefined because false and null are real choices: consent withdrawn and picture
    // removed.
    save({
      ...(bot ? onlyTyped(written, typed) : written),
      ...(chosenSupport !== undefined && { support_access_granted: chosenSupport }),
      ...(avatarId !== undefined && { avatar_file_id: avatarId }),
    });
  };
  // Called as a function and not used as a component: a component defined in here would be a new
  // type in each render, and React would mount the input again and lose the focus while somebody
  // types.
  const textField = (field: keyof typeof TEXTS) => {
    const { id, label, placeholder } = TEXTS[field];
    return (
      <Field id={id} label={label}>
        <Input
          ref={field === "first_name" ? firstFieldRef : undefined}
          id={id}
          placeholder={placeholder}
          maxLength={MAX_NAME_LENGTH}
          autoComplete="off"
          value={texts[field]}
          onChange={(event) => type(field, event.target.value)}
          onKeyDown={keepShiftEnter}
          analyticsId={id}
          analyticsCategory={CATEGORY}
        />
      </Field>
    );
  };

  // Once the picture is removed, null empties the uploader before anything is saved. Until then it
  // gets the address of the saved picture.
  return (
    <form onSubmit={submit} className="flex min-w-0 flex-col gap-5">
      <DialogHeader>
        <DialogTitle>{bot ? "Edit bot" : "Create a bot"}</DialogTitle>
        <DialogDescription>
          {bot
            ? "Update the bot details."
            : "Bots are Korvel-controlled users that can perform actions on behalf of your organization."}
        </DialogDescription>
      </DialogHeader>
      <div className="flex min-w-0 flex-col gap-4">
        <div className="flex items-center justify-between gap-4">
          <span className="font-medium text-sm">Avatar</span>
          <ImageUploader
            imageUrl={avatarId === null ? null : bot?.profile_picture_url}
            onUpload={setAvatarId}
            onRemove={() => setAvatarId(null)}
            altText="Bot avatar"
            shape="circle"
            analyticsCategory={CATEGORY}
            analyticsIdPrefix="bot-avatar"
          />
        </div>
        <div className="grid grid-cols-2 gap-3">
          {textField("first_name")}
          {textField("last_name")}
        </div>
        {textField("title")}
        <Field id="bot-description" label="Description">
          <Textarea
            id="bot-description"
            rows={3}
            placeholder="What does this bot do?"
            value={texts.description}
            maxLength={MAX_DESCRIPTION_LENGTH}
            onChange={(event) => type("description", event.target.value)}
            analyticsId="bot-description"
            analyticsCategory={CATEGORY}
            className="min-h-18"
          />
        </Field>
        <div className="flex items-center justify-between gap-6">
          <div className="flex flex-col gap-1">
            <Label htmlFor="bot-support-access">Support access consent</Label>
            <p id="bot-support-access-description" className="text-pretty text-secondary-foreground text-xs">
              Grant data access permissions to Korvel's support team. Expires after 30 days.
            </p>
          </div>
          <Switch
            id="bot-support-access"
            aria-describedby="bot-support-access-description"
            checked={hasSupport}
            onCheckedChange={(isOn) => setChosenSupport(isOn)}
            analyticsId="bot-support-access-switch"
            analyticsCategory={CATEGORY}
          />
        </div>
      </div>
      <DialogFooter>
        <Button
          type="button"
          variant="outline"
          size="sm"
          onClick={finish}
          analyticsId="cancel-bot"
          analyticsCategory={CATEGORY}
        >
          Cancel
        </Button>
        <Button
          type="submit"
          size="sm"
          disabled={!canSave}
          analyticsId={bot ? "update-bot" : "create-bot"}
          analyticsCategory={CATEGORY}
        >
          {bot ? "Save" : "Create"}
        </Button>
      </DialogFooter>
    </form>
  );
}

/** Creates the bot or changes it, and closes the form over the new list. */
function useSaveBot(bot: User | undefined, onSaved: () => void) {
  const queryClient = useQueryClient();
  const updateBot = useUpdateBotInCache();
  const { mutateAsync: create } = useApiMutation("post", "/bots");
  const { mutateAsync: change } = useApiMutation("patch", "/bots/{bot_id}");
  const { isRunning, run } = useOneAtATime({ endsWithSuccess: true });
  return {
    isSaving: isRunning,
    // `mutateAsync` lets `run` wait for the request. If it fails, the lines after it don't run, so
    // there is no success toast and the form stays open with its draft.
    save: (body: BotWrite) =>
      run(async () => {
        if (bot) {
          const { data } = await change({ params: { path: { bot_id: bot.id } }, body });
          // The answer holds the changed bot, so it goes straight into the cache.
          updateBot(data);
        } else {
          await create({ body });
          // A new bot isn't in the cached list yet, so the list is marked stale. Nothing waits for
          // it to be read again, and the form closes meanwhile.
          void queryClient.invalidateQueries({ queryKey: botUsersQuery().queryKey });
        }
        showSuccessToast(bot ? "Bot updated" : "Bot created");
        onSaved();
      }),
  };
}

/** Enter alone saves. */
function keepShiftEnter(event: KeyboardEvent): void {
  // Browsers submit a form on Enter in a single-line input even with Shift held. Preventing the
  // key's default stops that, and plain Enter passes through to `submit`.
  if (event.key === "Enter" && event.shiftKey) event.preventDefault();
}

interface FieldProps {
  readonly id: string;
  readonly label: string;
  readonly children: ReactNode;
}

/**
 * `id` must equal the id of the control in `children`, or the label belongs to nothing.
 */
function Field({ id, label, children }: FieldProps) {
  return (
    <div className="flex min-w-0 flex-col gap-1.5">
      <Label htmlFor={id}>{label}</Label>
      {children}
    </div>
  );
}
