package com;

import java.nio.charset.StandardCharsets;

/** The app's side as the game calls it. */
public class InvokeHelper {
    static final StringBuilder told = new StringBuilder();

    public static String getDeviceID() {
        return "device \u00e9 \ud83d\ude00"; // one letter beyond the first 65536
    }

    public static boolean IsNetworkConnected() {
        throw new IllegalStateException("the game must survive it");
    }

    public static byte[] getDeviceInfo() {
        return "info \u00e9".getBytes(StandardCharsets.UTF_8);
    }

    public static void setClipboard(byte[] text) {
        told.append(new String(text, StandardCharsets.UTF_8));
    }

    public static void sendAdEvent(int channels, String name, String[] values) {
        told.append(channels).append(name).append(values == null ? "-" : String.join("+", values));
    }
}
