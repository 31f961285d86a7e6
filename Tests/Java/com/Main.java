package com;

/** Loads the game as the app's activity does, and calls in both directions. */
public class Main {
    static native String callInvokeHelper();

    static native String runPosted();

    static void expect(String what, String expected, String actual) {
        if (expected.equals(actual)) return;
        System.err.println(what + ": expected " + expected + ", was " + actual);
        System.exit(1);
    }

    public static void main(String[] arguments) throws Exception {
        for (String library : arguments) System.load(library);
        expect("calls into Java", "true, none", callInvokeHelper());
        expect(
                "values arrive as they left",
                "5open-7buyone+two" + "9" + InvokeHelper.getDeviceID() + "-" + "info \u00e9",
                InvokeHelper.told.toString());
        jniCallback.retAgreementUrl(new String[0]);
        Thread other = new Thread(() -> jniCallback.tellTest(60, "a@b.c"));
        other.start();
        other.join();
        expect("a callback runs on the main thread", "60 a@b.c", runPosted());
        System.out.println("Java and the game call each other");
        Runtime.getRuntime().halt(0); // without the game's static destructors, as the system ends an app
    }
}
