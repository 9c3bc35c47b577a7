import { expect, test, vi } from "vitest";
import { recordingLog } from "@/host/logging/testing";
import type { FeaturesConfig } from "@/shared/bridge/payloads/features";
import { applyFeaturesConfig } from "./apply-features";

test("a flag that the service doesn't list switches its part of the host off", () => {
  const userEventStream = { setEnabled: vi.fn() };
  const transcriptionWindow = { setMeetingPromptEnabled: vi.fn(), setPillVariant: vi.fn() };
  const apply = (features: Record<string, boolean>) =>
    applyFeaturesConfig(
      { features, config: {}, transcriptionLanguages: [] } as unknown as FeaturesConfig,
      { userEventStream, transcriptionWindow },
      recordingLog(),
    );
  apply({ desktop_event_stream: true, unified_recording_pill: true });
  apply({});
  expect(userEventStream.setEnabled.mock.calls).toEqual([[true], [false]]);
  expect(transcriptionWindow.setPillVariant.mock.calls).toEqual([["horizontal"], ["vertical"]]);
});
