// Knows what the county's people say, in both languages of the sample.
#include "Engine/Core/Json.h"
#include "LocalServer/LocalServer.h"

namespace {

// Each pair works in both directions. A text is found only if it matches in full, to the last dot
// and space, so a line reworded where it is spoken has to be reworded here as well; the red
// envelopes' messages, for one, are written out again in RedEnvelopeResponder.cpp.
constexpr struct {
    const char *english, *arabic;
} kTranslations[] = {
    {"Hello, everybody! Is there any soup left?", "مرحبًا بالجميع! هل بقي شيء من الحساء؟"},
    {"Whoever took my second-best hat: I know. I know everything.",
     "يا من أخذ ثاني أفضل قبعاتي: أنا أعرف. أنا أعرف كل شيء."},
    {"It is on your head, Baron.", "إنها على رأسك أيها البارون."},
    {"Always. Come to 1,626,634 and bring a spoon.", "دائمًا. تعال إلى 1,626,634 وأحضر ملعقة."},
    {"I do not like soup.", "لا أحب الحساء."},
    {"Good day, Spoons. Today we carry stones to Ferry Gate. Those who carry two may sit down; those who "
     "carry three may tell the others about it at supper.",
     "طاب يومكم أيتها الملاعق. اليوم نحمل الحجارة إلى بوابة العبّارة. من يحمل حجرين يجلس، ومن يحمل ثلاثة "
     "يحكِ ذلك للآخرين عند العشاء."},
    {"I have carried one, and I have told everybody.", "حملت حجرًا واحدًا، وأخبرت به الجميع."},
    {"Wolves at 1,608,620. One of them has opinions.", "ذئاب عند 1,608,620. ولأحدها آراء."},
    {"This hill is mine. So is the next one.", "هذا التل لي. والذي يليه أيضًا."},
    {"They are all the same hill, Baron.", "إنه التل نفسه دائمًا أيها البارون."},
    {"Stay together, and eat something first.", "ابقوا معًا، وكلوا شيئًا أولًا."},

    {"Whose turn is it to wash the big pot? Please write your name here.",
     "على من الدور في غسل القدر الكبيرة؟ اكتب اسمك هنا من فضلك."},
    {"It was Pike's turn yesterday.", "كان الدور أمس على Pike."},
    {"It was not.", "لم يكن عليّ."},
    {"I have looked into the pot. It is not as bad as it smells.", "نظرت في القدر. ليست بسوء رائحتها."},
    {"I am new. Which of these is the pot?", "أنا جديد هنا. أيّ هذه هي القدر؟"},

    {"Today's soup is pea. Whoever finds it may keep it.", "حساء اليوم بازلاء. من يجدها فهي له."},
    {"I have counted the wolves. I think they have counted me, too.", "عددت الذئاب. وأظن أنها عدّتني أيضًا."},
    {"The bell on Mill Hill rang by itself. I was only near it.",
     "رنّ الجرس على تل الطاحونة وحده. كنت قريبًا منه فحسب."},
    {"My hat is back. I have no questions, and no answers.", "عادت قبعتي. لا أسئلة عندي ولا أجوبة."},
    {"I have won a race. Next time I shall tell the others that it is one.",
     "فزت في سباق. في المرة القادمة سأخبر الآخرين أنه سباق."},
    {"Good morning. Or is it the other one?", "صباح الخير. أم أنه المساء؟"},
    {"Somebody has left a left boot at my door. The other one may come in.",
     "ترك أحدهم فردة حذاء يسرى عند بابي. وللأخرى أن تدخل."},
    {"Welcome! Buy yourself a spoon. We eat at six, and we help each other build until then.",
     "أهلًا بك! اشترِ لنفسك ملعقة. نأكل في السادسة، وحتى ذلك الحين يساعد بعضنا بعضًا في البناء."},

    {"Yes. No. What was the question?", "نعم. لا. ماذا كان السؤال؟"},
    {"That is what my mother said, too.", "هذا ما قالته أمي أيضًا."},
    {"Write it on a stone, then it is a law.", "اكتبه على حجر فيصبح قانونًا."},
    {"I was just about to say that.", "كنت على وشك أن أقول ذلك."},
    {"I vote for onions.", "أصوّت للبصل."},
    {"There is no second item.", "لا يوجد بند ثانٍ."},
    {"The committee is open. First item: soup. Second item?",
     "بدأت جلسة اللجنة. البند الأول: الحساء. والبند الثاني؟"},

    // With red envelopes
    {"For new spoons. Not for sweets, Pike.", "لملاعق جديدة. لا للحلوى يا Pike."},
    {"I have found it in my other apron.", "وجدته في مئزري الآخر."},
    {"Share it, and nobody has to count it.", "اقتسموه، فلا يحتاج أحد إلى عدّه."},
    {"For whoever washed the big pot. You know who you are.", "لمن غسل القدر الكبيرة. أنت تعرف نفسك."},

    // What leagues say about themselves
    {"We cook, we build, we wash up. In this order.", "نطبخ ونبني ونغسل الصحون. بهذا الترتيب."},
    {"We did not want the hill anyway.", "لم نكن نريد التل أصلًا."},
    {"Everybody is welcome. Nobody is early.", "الجميع مرحب بهم. ولا أحد يأتي مبكرًا."},
    {"Looking for nine right boots.", "نبحث عن تسع فردات حذاء يمنى."},
    {"Hush.", "صه."},
    {"It will boil.", "سيغلي."},
    {"One of them is asleep.", "أحدهما نائم."},
    {"The best ones were stolen.", "أفضلها سُرقت."},
    {"Wipe your feet when you leave.", "امسح قدميك عندما تخرج."},
    {"We are awake. Ask us anything before noon.", "نحن مستيقظون. اسألونا ما شئتم قبل الظهر."},
    {"Everybody gets a piece of the same size.", "لكل واحد قطعة بالحجم نفسه."},
    {"We pay on Thursdays.", "ندفع أيام الخميس."},
    {"On our way since spring.", "في الطريق منذ الربيع."},
    {"Held together by hope.", "يجمعنا الأمل."},
    {"Bring your own light.", "أحضر ضوءك معك."},
    {"Hard outside.", "قساة من الخارج."},
    {"If you can read this, come closer.", "إن كنت تقرأ هذا فاقترب."},
    {"Our rules are on page      .", "قواعدنا في الصفحة      ."},
    {"After you. No, after you.", "تفضل أنت. لا، بل أنت."},
    {"It began in a winter like this one", "بدأ الأمر في شتاء كهذا"},
    {"Knock.", "اطرق الباب."},
    {"There is room for an eighth, if he is thin.", "يوجد مكان لثامن، إن كان نحيفًا."},
    {"Undefeated, as nobody catches us.", "لم يهزمنا أحد، فلا أحد يلحق بنا."},
    {"Bring boots.", "أحضر حذاءك."},
};

// One Arabic letter is enough, so a line with a Latin name in it still counts as Arabic.
bool isArabic(const std::string& text)
{
    // In UTF-8 the letters from U+0600 to U+06FF begin with a byte from D8 to DB; U+0645, for
    // example, is D9 85. Following bytes lie between 80 and BF and cannot be mistaken for one. The
    // cast is needed because char may be signed, and D8 would then be negative.
    return std::ranges::any_of(text, [](char c) { return uint8_t(c) >= 0xd8 && uint8_t(c) <= 0xdb; });
}

// Tries the table first, then the language, and only then gives up. The answer is never empty, and
// both excuses are written in the language asked for.
std::string translate(const std::string& text, bool toArabic)
{
    // Compares with the column of the language the text comes from and returns the other one.
    for (const auto& line : kTranslations)
        if (text == (toArabic ? line.english : line.arabic)) return toArabic ? line.arabic : line.english;
    // True when the text is already in the wanted language: Arabic with Arabic wanted, or no
    // Arabic letter with English wanted. Anything without Arabic letters passes for English here,
    // even a bare number.
    if (isArabic(text) == toArabic)
        return toArabic ? "(هذا بلغتك أصلًا.)" : "(It is in your language already.)";
    return toArabic ? "(لا يعرف المترجم هذه الكلمات.)" : "(The translator does not know these words.)";
}

} // namespace

// Keeps nothing between requests; each answer depends on the body and the table alone.
static Responder translation([](LocalServer& server) {
    server.onWeb("/api/translate.php", [](const std::string& body) {
        // The signs on both sides keep a longer code that begins with ar from matching. They also
        // mean that the target has to stand between other fields. Whatever else is asked for gets
        // English.
        const bool toArabic = body.find("&target=ar&") != std::string::npos;
        // Takes everything behind "texts=", which is 6 characters long, up to the end of the body.
        // So this field has to come last, or the fields after it would end up in the JSON.
        const Json::Value texts = parseJson(body.substr(body.find("texts=") + 6));
        // Stays a JSON null if there are no texts, as "data" comes into being with the first one.
        Json::Value answer;
        // The texts are a list of objects that map an id to a line. [{"7":"Hush."}] with Arabic
        // wanted becomes {"data":{"7":{"t":"صه."}}}. If an id comes twice, the later line wins.
        for (const auto& line : texts)
            for (const auto& id : line.getMemberNames())
                answer["data"][id]["t"] = translate(line[id].asString(), toArabic);
        return writeJson(answer);
    });
});
