// The pages of the game's site, in each language.
#include "LocalServer/LocalServer.h"
#include "Protocol/Account/SystemMsg.h"

static Responder criers([](LocalServer& server) {
    // The handlers below copy cry, since they run after this function has returned; server refers
    // to something outside it and need not be copied.
    const auto cry = [&](std::string text) {
        server.push(CMSG_WEB_PLACARD{.repeatCount = 1, .text = std::move(text)});
    };
    server.onCommand("notice TEXT", "it runs over the player's screen", [cry](std::istream& words) {
        std::string text;
        // Leading spaces are skipped and the rest of the line is taken whole, spaces included.
        // With nothing after the command the text is empty.
        std::getline(words >> std::ws, text);
        cry(text);
    });
    server.onCommand("maintain SECONDS", "the kingdom closes, after a notice", [&, cry](std::istream& words) {
        int seconds = 0;
        // Without a number, or with something else in its place, seconds is 0 and the closing
        // follows the notice without a wait.
        words >> seconds;
        cry("The kingdom closes soon: it is swept once a year.");
        server.later(seconds, [&] { server.push(CMSG_SERVER_MAINTAIN{}); });
    });
});

namespace {
// One page in both languages. The name is the last part of its address, so the row "help" answers
// at /en/help and /ar/help. Both texts have to be there, as each address hands out its own.
struct Page {
    const char *name, *english, *arabic;
};
// A new page needs no more than a row here. The table lives as long as the program, and the
// handlers rely on that.
const Page kPages[] = {
    {"events", // the notice board of the county
     "The soup festival is on. Bring a spoon, or two if you have friends.\n\n"
     "Another event begins each day. The Event Centre tells which.\n\n"
     "Lost: a sheep. It is grey, and answers to Duchess.\n\n"
     "Hungry? Type the gift code SOUP in the settings.",
     "بدأ مهرجان الحساء. أحضر ملعقة، أو اثنتين إن كان لك أصدقاء.\n\n"
     "تبدأ كل يوم فعالية أخرى. مركز الفعاليات يخبرك بها.\n\n"
     "مفقودة: نعجة رمادية اسمها الدوقة.\n\n"
     "من كان جائعًا فليكتب رمز الهدية في الإعدادات: SOUP."},
    {"help",
     "Stuck? Tap the quest above the lower bar: it shows the way.\n\n"
     "Lost for words? Each building's \"Details\" tell what it is for.\n\n"
     "Hungry? See the notice board. The soup is free.",
     "لا تعرف ما العمل؟ اضغط على المهمة فوق الشريط السفلي: هي تدلك على الطريق.\n\n"
     "تريد أن تعرف أكثر؟ في «التفاصيل» لكل مبنى ما يفيد.\n\n"
     "جائع؟ انظر لوحة الإعلانات. الحساء مجاني."},
    {"friends", "The friends of the county meet here. Today they talk about the sheep.",
     "هنا يلتقي أصدقاء المقاطعة. حديثهم اليوم عن النعجة."},
    {"share", "A lord of the county would like your company. Bring a spoon.",
     "أحد لوردات المقاطعة يدعوك إليه. أحضر معك ملعقة."},
    {"rate", "How is the soup? Five spoons are the best that can be said of it.",
     "كيف الحساء؟ خمس ملاعق أفضل ما يقال فيه."},
    {"news", "The sheep was seen near the mill. The miller says it was a dog.",
     "شوهدت النعجة قرب الطاحونة. يقول الطحان إنها كانت كلبًا."},
    {"films", "The puppet theatre plays on Friday: The Lord Who Had No Spoon.",
     "يعرض مسرح الدمى يوم الجمعة: اللورد الذي لا ملعقة له."},
    {"week", "This week: soup. Next week: soup with carrots.",
     "هذا الأسبوع: حساء. الأسبوع القادم: حساء بالجزر."},
    {"pay", "The county's own counter is closed. The gift shop sells the same.",
     "شباك المقاطعة مغلق. متجر الهدايا يبيع الأشياء نفسها."},
    {"chances",
     "Of a hundred boxes, most hold what most people need. Each says on its lid what may be inside.",
     "في معظم الصناديق ما يحتاجه معظم الناس. وعلى غطاء كل صندوق مكتوب ما قد يكون فيه."},
};
} // namespace

static Responder notices([](LocalServer& server) {
    for (const Page& page : kPages) {
        // The handler refers to the row in the table, so it stays good after the loop. It does not
        // look at the request: the address alone picks the text.
        server.onWeb(std::string("/en/") + page.name, [&page](auto&) { return page.english; });
        server.onWeb(std::string("/ar/") + page.name, [&page](auto&) { return page.arabic; });
    }
});
