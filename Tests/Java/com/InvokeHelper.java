package com;

/** The app's side as the game calls it. */
public class InvokeHelper {
    static final StringBuilder told = new StringBuilder();

    public static String getDeviceID() {
        return "device \u00e9";
    }

    public static boolean IsNetworkConnected() {
        throw new IllegalStateException("the game must survive it");
    }

    public static void sendAdEvent(int channels, String name, String[] values) {
        told.append(channels).append(name).append(values == null ? "-" : String.join("+", values));
    }
}
