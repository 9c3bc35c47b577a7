/** Asked where the user's other recording still runs, on another machine or as far as the service knows. */
export const forceStartQuestion = {
  title: "Start a new recording?",
  description:
    "There is already a recording in progress. Starting a new recording will stop the ongoing one.",
  confirmLabel: "Start new recording",
};
