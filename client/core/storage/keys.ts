/** Session storage: the account switch under way. */
export const ACCOUNT_SWITCH_KEY = "account-switch";
/** Session storage: the switch keeps the window's route. */
export const ACCOUNT_SWITCH_ROUTE_KEY = "account-switch-route";
/** Local storage: the signed-in user as last loaded. */
export const USER_KEY = "user";
/** Local storage, with a person's id behind it: what they were writing when their window went to somebody else. */
export const WAITING_WORDS_PREFIX = "waiting-words:";
/** Local storage: the last features answer and whose it is. */
export const FEATURES_CONFIG_KEY = "features-config";
/** Local storage: somebody has seen the demo meeting or doesn't want to. */
export const TEST_CALL_COMPLETED_KEY = "test-call-completed";
