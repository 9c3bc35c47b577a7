/*
 * Draws the search field for one channel type, with a button to empty it while it holds text. The
 * text lives with the caller: typing and clearing both go out through onChange, and the field
 * shows whatever value comes back.
 */
import type { ExternalChannelType } from "@/api/types";
import { Button } from "@/client/kit/buttons/button";
import { Input } from "@/client/kit/forms/input";
import { Icon } from "@/client/kit/icons/icon";

/**
 * The Record type makes the compiler demand a text for each known type. The text is also the
 * field's accessible name, by which tests find it.
 */
const PLACEHOLDERS: Readonly<Record<ExternalChannelType, string>> = {
  slack_channel: "Search Slack channel",
  github_repo: "Search GitHub repository",
  discord_channel: "Search Discord channel",
  microsoft_teams_channel: "Search Microsoft Teams conversation",
  linear_team: "Search Linear team",
};

interface ChannelSearchInputProps {
  readonly value: string;
  /**
   * Gets the whole new text, not just what was typed, and an empty string when the field is
   * cleared.
   */
  readonly onChange: (value: string) => void;
  readonly channelType: ExternalChannelType;
}

export function ChannelSearchInput({ value, onChange, channelType }: ChannelSearchInputProps) {
  // The service may know more types than this version.
  const placeholder = PLACEHOLDERS[channelType] ?? "Search channel";
  return (
    <div className="relative flex items-center">
      <Icon name="IconMagnifyingGlass" className="pointer-events-none absolute left-2.5 text-icon-stroke" />
      <Input
        // The step before had the focus in a button that is gone.
        autoFocus
        placeholder={placeholder}
        aria-label={placeholder}
        autoComplete="off"
        spellCheck={false}
        value={value}
        onChange={({ target }) => onChange(target.value)}
        analyticsId="channel-search-input"
        analyticsCategory="agents-triggers-dialog"
        className="w-full px-8"
      />
      {value && (
        <Button
          variant="icon"
          size="iconXs"
          aria-label="Clear search"
          analyticsId="clear-channel-search"
          analyticsCategory="agents-triggers-dialog"
          // The field keeps the focus: who clears a search mostly types another one.
          onMouseDown={(event) => event.preventDefault()}
          onClick={() => onChange("")}
          className="absolute right-1.5"
        >
          <Icon name="IconCrossLarge" size={12} />
        </Button>
      )}
    </div>
  );
}
