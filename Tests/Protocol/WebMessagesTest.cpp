/*
 * Sends web messages through JSON and back and compares the texts, then pins what loading makes of
 * members that are absent, of another kind or out of range. textOf writes a message, loaded reads
 * one, and Fill supplies values through the members function that the messages offer.
 */
#include "Protocol/Servers/WebMessages.h"

#include <gtest/gtest.h>
#include <json/json.h>

namespace {

// Strips blanks inside strings as well, which is why the default message reads operatesuccess.
template <class M>
std::string textOf(const M& message)
{
    base::JsonSerializor out;
    message.serialize(out);
    std::string text = out.value().toStyledString();
    std::erase_if(text, [](char c) { return c == '\n' || c == '\t' || c == ' '; });
    return text;
}

template <class M>
M loaded(const char* text)
{
    Json::Value value;
    Json::Reader().parse(text, value);
    base::JsonReader in(value);
    M message{};
    message.load(in);
    return message;
}

// Gives every member a value of its own; numbers are beyond 32 bits where the member holds more.
struct Fill {
    uint64_t next = 0x1111111111;
    template <class T>
    void operator()(const char* /*key*/, T& value)
    {
        // The mask clears the top bit of each byte, so a value cut to 8, 16 or 32 bits is never
        // negative. Lists get two elements, filled by this same object through std::ref; a copy
        // would start the same numbers again.
        if constexpr (std::is_arithmetic_v<T>)
            value = T(next++ & 0x7F7F7F7F7F7F7F7F);
        else if constexpr (std::is_same_v<T, std::string>)
            value = "text" + std::to_string(next++);
        else
            for (int i = 0; i < 2; ++i)
                value.emplace_back().members(value.back(), std::ref(*this));
    }
};

template <class... M>
void comeBackWhole()
{
    (
        [] {
            M message{};
            M::members(message, Fill{});
            // Texts are compared, so a message needs no equality of its own.
            const std::string text = textOf(message);
            EXPECT_EQ(textOf(loaded<M>(text.c_str())), text);
        }(),
        ...);
}

} // namespace

TEST(WebMessages, ComeBackWhole)
{
    comeBackWhole<
        WebErrorReturn, WebCityFundReward, WebPlayerInfoRequest, WebPlayerInfoReturn, WebForbitRequest,
        WebBanChatRequest, WebPlacardRequest, WebChargeRequest, WebGiftPackRequest, WebOnlineRequest,
        WebOnlineReturn, WebSysAnnounce, WebRegistRequest, WebRegistReturn, WebSysDeductionRequest,
        WebSubscription>();
}

TEST(WebMessages, AsText)
{
    EXPECT_EQ(textOf(WebErrorReturn{}), R"({"error_no":0,"msg":"operatesuccess"})");
    EXPECT_EQ(textOf(WebOnlineReturn{}), R"({"server_online":[]})");
    WebChargeRequest charge;
    charge.currencyNum = 1.5;
    EXPECT_NE(textOf(charge).find(R"("currency_num":1.5)"), std::string::npos);
}

TEST(WebMessages, WhatDoesNotFit)
{
    EXPECT_EQ(loaded<WebErrorReturn>("{}").msg, "") << "missing: empty, not the default";
    // 300 keeps its low 8 bits: 300 - 256 = 44.
    EXPECT_EQ(loaded<WebPlayerInfoReturn>(R"({"language": 300})").language, 44) << "cut to 8 bits";
    EXPECT_EQ(loaded<WebBanChatRequest>(R"({"seconds": -1, "cmd_type": 3})").seconds, 0u) << "out of range";
    // A member of the wrong kind does not stop the loading of those after it.
    EXPECT_EQ(loaded<WebBanChatRequest>(R"({"seconds": [1], "cmd_type": 3})").cmdType, 3)
        << "another kind before it";
    EXPECT_EQ(loaded<WebOnlineReturn>(R"({"server_online": {"amount": 1}})").serverOnline.size(), 0u)
        << "no array";
    // The entry counts although nothing could be read from it.
    EXPECT_EQ(loaded<WebOnlineReturn>(R"({"server_online": [5]})").serverOnline.size(), 1u)
        << "no object in it";
    EXPECT_EQ(loaded<WebErrorReturn>("[1]").errorNo, 0) << "no object at all";
}
