#pragma once
#include "Config/Records.h"
#include "Config/Table.h"

// Frames of portraits. `ConditionType`: 1 free, 2 king, 3 emperor, 4 portrait, 5 city skin, 6 seconds since the
// player registered, 7 championship.
struct Chat_boxXml : table::Table<Chat_boxXml> {
    static constexpr auto file = "xml/chat_box.xml";
    ROW(Cell, (int) ID, (int) ShowType, (int) ConditionType, (int) ConditionValue, (int) EffectID,
        (string) Name);
};

struct Chat_bubbleXml : table::Table<Chat_bubbleXml> { // `Source_Type`: 2 VIP, 3 emperor war; `Times` in days
    static constexpr auto file = "xml/chat_bubble.xml";
    ROW(Attributes, (int) Type, (int) Value, (string) Source, (int) Source_Type, (string) BubbleNameTid,
        (string) Bubble);
    ROW(Cell, (int) ID, (int) LV, (int) Times, (int) ItemID);
    using Head = table::Group<Attributes, Cell>;
};

struct Chat_faceXml : table::Table<Chat_faceXml> {
    static constexpr auto file = "xml/chat_face.xml";
    ROW(Cell, (int) ID, (string) t, (string) image, (int) animation, (int) GiftID);
};
