/*
 * Holds the edits to an automation's channels until they are saved. Each callback of the search
 * list becomes a change of the current entries through a pure function. The entries cover all
 * types though one is shown, so a save can write the list whole.
 */
import { useState } from "react";
import { showErrorToast } from "@/client/kit/feedback/show-toasts";
import {
  addPhrase,
  type ChannelEntry,
  setMention,
  setPhrase,
  toChannelWriteList,
  toggleChannel,
} from "@/client/things/automation/channels/channel-triggers";
import { TriggerStepFooter } from "@/client/things/automation/trigger-step-footer";
import type { ChannelStepProps } from "@/client/things/automation/trigger-steps";
import { ChannelSearchList } from "./channel-search-list";

/**
 * One shared array: a fresh default in each render would never equal edited.saved, and the reset
 * below would set state without end.
 */
const NO_CHANNELS: readonly ChannelEntry[] = [];

/** Sets in which channels of one type the automation answers, and what it answers there. */
export function ChannelTriggerEditor({
  channelType,
  blueprint,
  onClose,
  onSaveChannels,
  isPending,
}: ChannelStepProps) {
  const { channels: saved = NO_CHANNELS } = blueprint;
  const [edited, setEdited] = useState({ saved, channels: saved });
  // Somebody else has changed the automation: an older list would undo that.
  if (edited.saved !== saved) setEdited({ saved, channels: saved });
  // Changes the latest state, not the one this render saw, so edits made in quick succession build
  // on each other.
  const edit = (change: (channels: readonly ChannelEntry[]) => readonly ChannelEntry[]) =>
    setEdited((current) => ({ ...current, channels: change(current.channels) }));

  const save = async () => {
    try {
      // Awaited before closing, so a rejected save leaves the editor open with its edits for
      // another try.
      await onSaveChannels(toChannelWriteList(edited.channels));
      onClose();
    } catch (error) {
      showErrorToast(error, "Failed to update channels");
    }
  };

  return (
    <>
      <ChannelSearchList
        channelType={channelType}
        blueprintId={blueprint.id}
        selectedChannels={edited.channels}
        toggleChannelSelection={(channel, index) =>
          edit((channels) => toggleChannel(channels, channel, index))
        }
        onAddChannelCustomTriggerWord={(channel) => edit((channels) => addPhrase(channels, channel))}
        onUpdateChannelRequireMention={(index, value) =>
          edit((channels) => setMention(channels, index, value))
        }
        onUpdateChannelCustomTriggerWord={(index, phrase) =>
          edit((channels) => setPhrase(channels, index, phrase))
        }
      />
      <TriggerStepFooter onCancel={onClose} onSubmit={save} isPending={isPending} />
    </>
  );
}
