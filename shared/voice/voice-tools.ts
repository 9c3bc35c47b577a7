/** The tools that the voice model may call. The service offers them with each session, and the page answers them. */
export const VOICE_TOOLS = {
  sendMessage: {
    name: "send_korvel_message",
    description: "Sends a message into the Korvel chat, where the assistant does the work.",
    parameters: {
      type: "object",
      properties: { message: { type: "string", description: "What the user wants, in full sentences." } },
      required: ["message"],
    },
  },
  chatStatus: {
    name: "read_korvel_chat_status",
    description: "Tells whether the assistant works on the chat, and what was said there last.",
    parameters: { type: "object", properties: {} },
  },
  canvasContext: {
    name: "read_korvel_canvas",
    description: "Reads the canvas beside the chat: its title, its text and its action items.",
    parameters: { type: "object", properties: {} },
  },
} as const;
