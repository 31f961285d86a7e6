#pragma once
#include "Config/Text.h"
#include "Logic/Chat/ChatFunction.h"
#include "Protocol/Social/ChatElements.h"

// What a line shows that carries more than words, and what a tap on it does.
struct ChatFunctionText {
    ChatFunction type = ChatFunction::None; // and yet a text: the game itself says it
    TextInfo text;                  // with markup; empty: the line's own words
    std::function<void()> action{}; // none: it only tells
};
ChatFunctionText createFunctionFromJson(const ChatHistory& line);

std::string getHeading(const ChatHistory& line); // of a call to the whole league; else empty

// A line in one piece of plain text, for where there is no room for more.
std::string getRealString(const ChatHistory& line);
std::string toPlainText(const std::string& markup);

// A place that a player typed: "1,630,634" is a server, a column and a row.
struct TypedPlace {
    std::string before, link, after; // the link says it in the player's language
    int server = 0, x = 0, y = 0;
};
bool modifyString(const std::string& text, TypedPlace& place); // false: there is none
std::string describePlace(int server, int x, int y);
