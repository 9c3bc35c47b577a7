/** Of the driver that ships with this client. Another one might do other things under the same names. */
export const DRIVER_VERSION = "0.4.2";
