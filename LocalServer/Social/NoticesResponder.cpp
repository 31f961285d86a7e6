// The notice board of the county, as a page of the game's site in each language.
#include "LocalServer/LocalServer.h"
#include "Protocol/Account/SystemMsg.h"

static Responder criers([](LocalServer& server) {
    const auto cry = [&](std::string text) {
        server.push(CMSG_WEB_PLACARD{.repeatCount = 1, .text = std::move(text)});
    };
    server.onCommand("notice TEXT", "it runs over the player's screen", [cry](std::istream& words) {
        std::string text;
        std::getline(words >> std::ws, text);
        cry(text);
    });
    server.onCommand("maintain SECONDS", "the kingdom closes, after a notice", [&, cry](std::istream& words) {
        int seconds = 0;
        words >> seconds;
        cry("The kingdom closes soon: it is swept once a year.");
        server.later(seconds, [&] { server.push(CMSG_SERVER_MAINTAIN{}); });
    });
});

static Responder notices([](LocalServer& server) {
    server.onWeb("/en/events", [](auto&) {
        return "The soup festival is on. Bring a spoon, or two if you have friends.\n\n"
               "The events in the Event Centre change each week. Look in on Monday.\n\n"
               "Lost: a sheep. It is grey, and answers to Duchess.\n\n"
               "Who is hungry tells the settings a gift code: SOUP.";
    });
    server.onWeb("/ar/events", [](auto&) {
        return "بدأ مهرجان الحساء. أحضر ملعقة، أو اثنتين إن كان لك أصدقاء.\n\n"
               "تتغير الفعاليات في مركز الفعاليات كل أسبوع. ألق نظرة يوم الاثنين.\n\n"
               "مفقودة: نعجة رمادية اسمها الدوقة.\n\n"
               "من كان جائعًا فليكتب رمز الهدية في الإعدادات: SOUP.";
    });
});
