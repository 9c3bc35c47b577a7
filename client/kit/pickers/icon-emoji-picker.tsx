/*
 * Lets somebody pick an icon or an emoji in tabs, with an optional third tab for the caller's
 * image content. Both pickers feed one string value, and the registry's icon names decide which
 * kind it is. The value can be the caller's or kept here, and the open tab follows it without
 * stopping people from switching by hand. Clearing is reported apart from choosing.
 */
import { type ComponentProps, type ReactNode, useState } from "react";
import { Button } from "@/client/kit/buttons/button";
import { cn } from "@/client/kit/cn";
import { isIconName } from "@/client/kit/icons/registry";
import { Tabs, TabsContent, TabsList, TabsTrigger } from "@/client/kit/tabs/tabs";
import { EmojiPicker, EmojiPickerContent, EmojiPickerFooter, EmojiPickerSearch } from "./emoji-picker";
import { IconPicker, type IconPickerProps } from "./icon-picker";

type PickerTab = "icons" | "emoji" | "image";

export interface IconEmojiPickerProps
  extends Omit<ComponentProps<typeof Tabs>, "value" | "defaultValue" | "onValueChange" | "children">,
    Pick<IconPickerProps, "icons" | "filled"> {
  /** An icon's name or an emoji. */
  value?: string | null | undefined;
  /**
   * Read once, when the picker is mounted; later changes have no effect.
   */
  defaultValue?: string | null | undefined;
  /**
   * Not called on clearing, so a caller that stores the value has to handle onValueClear as well.
   */
  onValueChange?: ((value: string) => void) | undefined;
  /** Without it there is no button that clears. */
  onValueClear?: (() => void) | undefined;
  clearLabel?: string | undefined;
  /** In place of the button's own rule, which is on while there is a value. */
  clearDisabled?: boolean | undefined;
  /**
   * Its presence adds the third tab and widens the tab list from two columns to three.
   */
  imageTabContent?: ReactNode;
  /** What is shown now is an image of the caller's. */
  imageSelected?: boolean | undefined;
}

/** Chooses what stands for a canvas, folder, group or space. Fills a popover without padding. */
export function IconEmojiPicker({
  value,
  defaultValue = null,
  onValueChange,
  onValueClear,
  clearLabel = "Remove icon",
  clearDisabled,
  icons,
  filled,
  imageTabContent,
  imageSelected = false,
  className,
  ...props
}: IconEmojiPickerProps) {
  const [ownValue, setOwnValue] = useState(defaultValue);
  // Undefined means that the picker keeps the value itself, while null is the caller saying there
  // is none. The last step makes an empty string count as none too.
  const current = (value === undefined ? ownValue : value) || null;
  const [tab, setTab] = useOpenTab(current, imageSelected);
  // Setting clearDisabled to false offers the button even while the value is null; otherwise it
  // needs a value to appear.
  const showsClear = onValueClear !== undefined && (current !== null || clearDisabled === false);

  // The own state is written even when the caller holds the value, but it isn't read then: what
  // shows changes only once the caller passes the new value back.
  const choose = (next: string) => {
    setOwnValue(next);
    onValueChange?.(next);
  };
  // The open tab stays as it is, because an empty value belongs to none.
  const clear = () => {
    setOwnValue(null);
    onValueClear?.();
  };

  return (
    <Tabs
      {...props}
      value={tab}
      onValueChange={(next: PickerTab) => setTab(next)}
      className={cn("w-72 gap-0", className)}
    >
      <div className="p-2 pb-1">
        <TabsList className={cn("grid w-full", imageTabContent ? "grid-cols-3" : "grid-cols-2")}>
          <TabsTrigger value="icons" size="sm">
            Icons
          </TabsTrigger>
          <TabsTrigger value="emoji" size="sm">
            Emoji
          </TabsTrigger>
          {imageTabContent && (
            <TabsTrigger value="image" size="sm">
              Image
            </TabsTrigger>
          )}
        </TabsList>
      </div>
      {/* Panels are no tab stops: each begins with a control. */}
      <TabsContent value="icons" tabIndex={-1}>
        <IconPicker
          value={current && isIconName(current) ? current : null}
          onValueChange={choose}
          icons={icons}
          filled={filled}
        />
      </TabsContent>
      <TabsContent value="emoji" tabIndex={-1}>
        <EmojiPicker className="h-72 w-full" onEmojiSelect={({ emoji }) => choose(emoji)}>
          <EmojiPickerSearch placeholder="Search emoji..." />
          <EmojiPickerContent />
          <EmojiPickerFooter label="Select an emoji..." />
        </EmojiPicker>
      </TabsContent>
      {imageTabContent && (
        <TabsContent value="image" tabIndex={-1} className="px-2 pb-2">
          {imageTabContent}
        </TabsContent>
      )}
      {showsClear && (
        <div className="border-border border-t p-1">
          <Button
            type="button"
            variant="ghost"
            size="xs"
            analyticsId={null}
            disabled={clearDisabled ?? current === null}
            onClick={clear}
            className="w-full text-secondary-foreground"
          >
            {clearLabel}
          </Button>
        </div>
      )}
    </Tabs>
  );
}

/** People switch tabs freely; whenever what is chosen changes, the tab it belongs to opens. */
function useOpenTab(value: string | null, imageSelected: boolean) {
  // Remembers the inputs that the tab was last matched to, so that a switch by hand isn't undone
  // by the next render.
  const [followed, setFollowed] = useState({ value, imageSelected });
  const [tab, setTab] = useState<PickerTab>(() => tabOf(value, imageSelected) ?? "emoji");
  // State is set during rendering, not in an effect, so React starts over before anything with the
  // old tab is painted. The remembered inputs have to be updated here too, or the condition would
  // stay true and rendering would never settle.
  if (followed.value !== value || followed.imageSelected !== imageSelected) {
    setFollowed({ value, imageSelected });
    // Going from "IconRocket" to "🚀" opens the emoji tab; going to null finds no tab and keeps the
    // one that is open.
    setTab(tabOf(value, imageSelected) ?? tab);
  }
  return [tab, setTab] as const;
}

/**
 * The image is asked about first and wins over a value that is still set. Text that isn't a known
 * icon name is taken for an emoji without a further check. Undefined leaves the choice to the
 * caller, which starts with emoji and later keeps the open tab.
 */
function tabOf(value: string | null, imageSelected: boolean): PickerTab | undefined {
  if (imageSelected) return "image";
  if (value) return isIconName(value) ? "icons" : "emoji";
  return undefined;
}
