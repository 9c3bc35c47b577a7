/** Local storage: somebody has seen the demo meeting or doesn't want to. */
export const TEST_CALL_COMPLETED_KEY = "test-call-completed";
