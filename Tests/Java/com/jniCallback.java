package com;

/** The game's functions that the app calls. */
public class jniCallback {
    static native void tellTest(int number, String text);

    static native void retAgreementUrl(String[] texts); // exported by the game's library
}
