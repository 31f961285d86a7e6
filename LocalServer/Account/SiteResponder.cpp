// What the game asks of its site beside the pages: gift codes, prices, complaints.
#include "Base/SSString.h"
#include "LocalServer/Social/Letters.h"

static std::string valueOf(const std::string& query, const std::string& name)
{
    const size_t begin = ('&' + query).find('&' + name + '=');
    if (begin == std::string::npos) return "";
    const size_t value = begin + name.size() + 1;
    return query.substr(value, query.find('&', value) - value);
}

static Responder site([](LocalServer& server) {
    auto& used = server.data<std::set<std::string>>("GiftCodes");
    server.onWeb("/code", [&](const std::string& query) {
        enum { kGiven = 1, kUnknown = -51, kUsed = -61 };
        static const std::map<std::string, std::vector<NumberValue>> s_codes = {
            {"SOUP", {{10001, 5}, {10002, 5}}},    // as the notice board says
            {"DUCHESS", {{10101, 3}, {10006, 1}}}, // to whoever has found the sheep
        };
        const auto code = s_codes.find(SSString::getUpper(valueOf(query, "code")));
        int result = kUnknown;
        if (code != s_codes.end()) result = used.insert(code->first).second ? kGiven : kUsed;
        if (result == kGiven) sendGifts(server, code->second, kGiftCode);
        return "{\"succ\":" + std::to_string(result) + "}";
    });
    server.onWeb("/push.php", [&](const std::string& form) { // a file, which others may fetch by its name
        const auto between = [&form](size_t from, const std::string& begin, const char* end) {
            const size_t at = form.find(begin, from);
            if (at == form.npos) return std::string();
            return form.substr(at + begin.size(), form.find(end, at + begin.size()) - at - begin.size());
        };
        const std::string name = between(0, "filename=\"", "\"");
        const std::string file = between(form.find("filename="), "\r\n\r\n", "\r\n--");
        if (!name.empty()) server.onWeb("/report/" + name, [file](auto&) { return file; });
        return "";
    });
    server.onWeb("/products", [](auto&) { return "{}"; });  // the store knows the prices
    server.onWeb("/report-chat", [](auto&) { return ""; }); // somebody will read it
});
