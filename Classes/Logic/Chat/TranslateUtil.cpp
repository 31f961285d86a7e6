#include "Logic/Chat/TranslateUtil.h"

#include "App/CSystemEnvironment.h"
#include "Base/StringTool.h"
#include "Config/Language.h"
#include "Config/Version.h"
#include "Engine/Core/Json.h"
#include "Engine/Net/HttpClient.h"
#include "Logic/Tip.h"

// The form is read as it stands, so what would end or change a value is written in JSON's own way.
static std::string asFormValue(const std::string& json)
{
    std::string out;
    for (const char c : json)
        switch (c) {
        case '&': out += "\\u0026"; break;
        case '+': out += "\\u002b"; break;
        case '%': out += "\\u0025"; break;
        default: out += c;
        }
    return out;
}

void TranslateUtil::getTranlateString(uint64_t lineId, const std::string& words, Translated translated)
{
    std::string text, marker;
    filterGroupTitle(words, text, &marker);
    const auto& urls = CUrlConfig::singleton();
    std::string language;
    if (text.empty() || urls.getTranslationUrl().empty() ||
        !CLanguageConfig::singleton().getLangueString(
            CSystemEnvironment::singleton().getCurLanguage(), language))
        return;
    Json::Value texts(Json::arrayValue);
    texts.append(Json::objectValue)[std::to_string(lineId)] = text;
    HttpClient::singleton().send(
        {.address = urls.getTranslationUrl() + "/api/translate.php",
         .body = "gameId=" + std::to_string(urls.getGameInfo()->gameId) + "&target=" + language +
             "&texts=" + asFormValue(writeJson(texts)),
         .post = true,
         .readSec = 20,
         .done = [=](const HttpResponse& response) {
             const Json::Value answer = response.ok ? parseJson(response.body) : Json::Value();
             const Json::Value data =
                 answer.isObject() && answer["error"].isNull() ? answer["data"] : Json::Value();
             const bool isOne = data.isObject() && data.size() == 1 && data.begin()->isObject();
             const Json::Value found = isOne ? (*data.begin())["t"] : Json::Value();
             if (!found.isString()) return showTip({.textId = "translation_missing"});
             translated(lineId, marker + found.asString());
         }});
}
