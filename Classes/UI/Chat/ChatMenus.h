#pragma once
#include "Protocol/Social/ChatElements.h"

// What can be done with the sender of a line, and with a private conversation.
void showLineMenu(const ChatHistory& line);
void showTalkMenu(const ChatHistory& lastLine);

// A private conversation with who wrote a line. When it ends, the chat opens again where it was.
void talkTo(const ChatHistory& line);
