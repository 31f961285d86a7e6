#include "Logic/Chat/TranslateUtil.h"

#include "App/CSystemEnvironment.h"
#include "Config/Language.h"
#include "Config/Version.h"
#include "Engine/Core/Json.h"
#include "Engine/Core/Log.h"
#include "Engine/Net/HttpClient.h"

#include <json/writer.h>

static std::string percentEncoded(const std::string& text)
{
    static constexpr char kDigits[] = "0123456789ABCDEF";
    std::string out;
    for (const unsigned char c : text)
        if (std::isalnum(c) || c == '_' || c == '-' || c == '.')
            out += char(c);
        else
            (out += '%') += {kDigits[c >> 4], kDigits[c & 15]};
    return out;
}

void TranslateUtil::getTranlateString(uint64_t lineId, const std::string& text, Translated translated)
{
    const auto& urls = CUrlConfig::singleton();
    std::string language;
    if (text.empty() || urls.getTranslationUrl().empty() ||
        !CLanguageConfig::singleton().getLangueString(
            CSystemEnvironment::singleton().getCurLanguage(), language))
        return;
    Json::Value texts(Json::arrayValue);
    texts.append(Json::objectValue)[std::to_string(lineId)] = text;
    Json::StreamWriterBuilder compact;
    compact["indentation"] = "";
    compact["emitUTF8"] = true;
    auto& http = HttpClient::singleton();
    http.setTimeouts(3, 20);
    http.send(
        {.address = urls.getTranslationUrl() + "/api/translate.php",
         .body = "gameId=" + std::to_string(urls.getGameInfo()->gameId) + "&target=" + language +
             "&texts=" + percentEncoded(Json::writeString(compact, texts)),
         .post = true,
         .done = [=](const HttpResponse& response) {
             const Json::Value answer = response.ok ? parseJson(response.body) : Json::Value();
             const Json::Value data = answer.isObject() ? answer["data"] : Json::Value();
             if (!data.isObject() || data.size() != 1 || !data.begin()->isObject()) return;
             const Json::Value& found = (*data.begin())["t"];
             if (found.isString()) translated(lineId, found.asString());
         }});
}
