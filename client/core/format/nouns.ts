/** What things are called inside a sentence. */
export const entityLabels = {
  canvas: "canvas",
  canvases: "canvases",
  automation: "automation",
  automations: "automations",
  folder: "folder",
  folders: "folders",
} as const;
