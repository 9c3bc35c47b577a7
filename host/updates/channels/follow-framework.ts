/*
 * Turns three events of the update framework into the channel's own download events, so that
 * listeners needn't know the framework. The subscriptions are never ended, so a second call with
 * the same pair would emit everything twice.
 */
import type { Emitter } from "@/host/platform/events";
import type { UpdateFramework } from "@/host/platform/platform";
import type { UpdateEvents } from "./update-channel";

/** Passes on what the framework tells of its download. */
export function followFramework(framework: UpdateFramework, events: Emitter<UpdateEvents>): void {
  framework.on("update-available", () => events.emit("download-started", undefined));
  framework.on("update-downloaded", () => events.emit("download-finished", undefined));
  framework.on("error", ({ error }) => events.emit("download-error", { error }));
}
