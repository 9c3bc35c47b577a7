/*
 * Boots the transcription page through the shared secondary boot, in an element with an id of its
 * own, `transcription-window`, and throws when that is absent.
 */
import "@/client/styles/global.css";
import { TranscriptionWindowPage } from "@/client/meetings/pill/window/transcription-window-page";
import { bootSecondaryWindow } from "@/client/shell/boot/secondary/boot-secondary-window";

const container = document.getElementById("transcription-window");
if (!container) throw new Error("Failed to find the transcription window root element");
void bootSecondaryWindow(container, { windowType: "transcription", Page: TranscriptionWindowPage });
