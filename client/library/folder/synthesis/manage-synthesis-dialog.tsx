/*
 * Shows a folder's synthesis settings in a dialog without a save button. Both controls work on
 * `useSavedSetting`, which shows the choice at once and sends it through `useUpdateFolder`. The
 * switch saves on each flip, while the text waits for a rest in typing and is also sent when the
 * dialog closes or the page goes away. Each control has its own setting, so saving one doesn't
 * call off a save of the other.
 */
import { useEffect, useEffectEvent, useRef } from "react";
import type { Folder } from "@/api/types";
import { Label } from "@/client/kit/forms/label";
import { Switch } from "@/client/kit/forms/switch";
import { Textarea } from "@/client/kit/forms/textarea";
import {
  Dialog,
  DialogContent,
  DialogDescription,
  DialogHeader,
  DialogTitle,
} from "@/client/kit/overlays/dialog";
import { useUpdateFolder } from "@/client/library/folder/use-update-folder";
import { MAX_STANDING_INSTRUCTIONS_LENGTH } from "@/shared/text-length";
import { useSavedSetting } from "./use-saved-setting";

const ANALYTICS_CATEGORY = "folder-synthesis";
const TYPING_REST_MS = 500;

interface ManageSynthesisDialogProps {
  readonly folder: Folder;
  readonly open: boolean;
  readonly onOpenChange: (open: boolean) => void;
}

/** When and how the folder is drawn together. Every change is saved by itself. */
export function ManageSynthesisDialog({ folder, open, onOpenChange }: ManageSynthesisDialogProps) {
  return (
    <Dialog open={open} onOpenChange={onOpenChange}>
      <DialogContent className="sm:max-w-md">
        <DialogHeader>
          <DialogTitle>Manage synthesis</DialogTitle>
          <DialogDescription>
            Configure automatic synthesis and custom instructions for this folder.
          </DialogDescription>
        </DialogHeader>
        <AutoSynthesisSwitch folder={folder} />
        <CustomInstructions folder={folder} isOpen={open} />
      </DialogContent>
    </Dialog>
  );
}

function AutoSynthesisSwitch({ folder }: { readonly folder: Folder }) {
  const update = useUpdateFolder(folder);
  // The folder holds a time at which the setting was turned on, or nothing; the switch needs only
  // whether there is one. What is sent back is a plain boolean under another field name.
  const setting = useSavedSetting(Boolean(folder.synthesis_auto_enabled_at), (isOn, signal) =>
    update({ synthesis_auto_enabled: isOn }, signal),
  );
  return (
    <div className="flex items-center justify-between gap-4">
      <div className="flex flex-col gap-1">
        <Label htmlFor="auto-synthesis">Weekly auto-synthesis</Label>
        <p id="auto-synthesis-hint" className="text-secondary-foreground text-xs">
          Automatically synthesize this folder every Monday morning
        </p>
      </div>
      <Switch
        id="auto-synthesis"
        aria-describedby="auto-synthesis-hint"
        checked={setting.value}
        onCheckedChange={(isOn) => {
          // `save` sends a value but doesn't show it, so without `choose` the switch would stay
          // where it was until the folder itself changed.
          setting.choose(isOn);
          void setting.save(isOn);
        }}
        analyticsId="synthesis-auto-toggle"
        analyticsCategory={ANALYTICS_CATEGORY}
      />
    </div>
  );
}

interface CustomInstructionsProps {
  readonly folder: Folder;
  readonly isOpen: boolean;
}

function CustomInstructions({ folder, isOpen }: CustomInstructionsProps) {
  const update = useUpdateFolder(folder);
  // Null and empty text stand for each other: a folder without instructions shows an empty field,
  // and an emptied field is sent as null rather than "".
  const setting = useSavedSetting(folder.synthesis_custom_instructions ?? "", (text, signal) =>
    update({ synthesis_custom_instructions: text || null }, signal),
  );
  // The text that is still to be sent, with its timer; undefined when nothing waits. A ref lets
  // the timer and the effect's cleanup read the latest entry without drawing again.
  const waiting = useRef<{ readonly text: string; readonly timer: ReturnType<typeof setTimeout> }>(undefined);

  const saveWaiting = () => {
    if (!waiting.current) return;
    const { text, timer } = waiting.current;
    // Emptied before the save starts, so that the timer, the closing and `pagehide` can each call
    // this and the text is still sent once.
    waiting.current = undefined;
    clearTimeout(timer);
    void setting.save(text);
  };
  const write = (text: string) => {
    setting.choose(text);
    // Each keystroke starts the wait anew. With "a" typed at 0 ms and "ab" at 300 ms, the first
    // timer is dropped and "ab" alone is sent at 800 ms.
    clearTimeout(waiting.current?.timer);
    waiting.current = { text, timer: setTimeout(saveWaiting, TYPING_REST_MS) };
  };
  // Whoever closes the dialog, or leaves the page with it, has typed all the same.
  const saveAtTheEnd = useEffectEvent(saveWaiting);
  // The cleanup runs when `isOpen` turns false and when the component goes away; `pagehide` covers
  // a page that is left without React cleaning up. Only `isOpen` is a dependency: if the effect
  // ran again on each drawing, its cleanup would send the text at every keystroke.
  useEffect(() => {
    if (!isOpen) return undefined;
    const leave = () => saveAtTheEnd();
    window.addEventListener("pagehide", leave);
    return () => {
      window.removeEventListener("pagehide", leave);
      leave();
    };
  }, [isOpen]);

  return (
    <div className="flex flex-col gap-2">
      <Label htmlFor="custom-instructions">Custom instructions</Label>
      <Textarea
        id="custom-instructions"
        aria-describedby="custom-instructions-hint"
        placeholder="e.g. Focus on action items and decisions. Ignore draft canvases."
        value={setting.value}
        maxLength={MAX_STANDING_INSTRUCTIONS_LENGTH}
        onChange={({ currentTarget }) => write(currentTarget.value)}
        analyticsId="synthesis-custom-instructions"
        analyticsCategory={ANALYTICS_CATEGORY}
        className="posthog-sensitive min-h-24 resize-y"
      />
      <p id="custom-instructions-hint" className="text-secondary-foreground text-xs">
        Additional instructions to guide the synthesis output.
      </p>
    </div>
  );
}
