/** What somebody new asks the assistant first, if they let it show them around. */
export const guidedFirstChatPrompt = `I'm new to Korvel. Guide me through what you can do.

Look at my recent activity and see what work you could do, and also what work you can help me automate by creating workflows.

Show me how to set up potentially needed connections or inviting colleagues.`;
