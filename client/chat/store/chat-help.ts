/** The two cards with which a chat offers help, and the dialogs that they open. */
export const chatHelpActionConfigs = {
  feedback: {
    analyticsId: "feedback-from-chat",
    icon: "IconBubbles",
    label: "Share feedback",
    cardSubtitle: "Tell us what would make Korvel better",
    cardActionLabel: "Share feedback",
    dialog: {
      title: "Share feedback",
      description: "Share product feedback, suggestions, or feature requests.",
      placeholder: "Tell us how we can improve Korvel...",
    },
  },
  support: {
    analyticsId: "support-from-chat",
    icon: "IconCircleQuestionmark",
    label: "Contact support",
    cardSubtitle: "Get help from the Korvel team",
    cardActionLabel: "Get help",
    dialog: {
      title: "Contact support",
      description: "Describe the issue you're experiencing or what you need help with.",
      placeholder: "Tell us what went wrong or what you need help with...",
    },
  },
} as const;

/** How a person can rate an answer of the assistant. */
export const assistantFeedbackOptions = {
  positive: {
    analyticsId: "assistant-message-positive-feedback",
    label: "Good response",
    icon: "IconThumbsUp",
    feedbackSource: "Assistant response (thumbs up)",
    dialog: {
      title: "What did Korvel do well here?",
      description: "Give us context so we can keep doing it.",
      placeholder: "Tell us what was helpful about this response...",
    },
  },
  negative: {
    analyticsId: "assistant-message-negative-feedback",
    label: "Bad response",
    icon: "IconThumbsDown",
    feedbackSource: "Assistant response (thumbs down)",
    dialog: {
      title: "What did Korvel not do well here?",
      description: "Give us context so we can fix it.",
      placeholder: "Tell us what went wrong or what could be better...",
    },
  },
} as const;
