/*
 * Turns text into JSON values and back, with failure to read reported as a null value.
 */
#include "Engine/Core/Json.h"

#include <json/reader.h>
#include <json/writer.h>

#include <memory>

Json::Value parseJson(const std::string& text)
{
    Json::Value root;
    const std::unique_ptr<Json::CharReader> reader(Json::CharReaderBuilder().newCharReader());
    try { // the library throws at a text that is nested too deeply
        // On failure root may be partly filled, so a fresh null value is returned instead.
        if (reader->parse(text.data(), text.data() + text.size(), &root, nullptr)) return root;
    } catch (const Json::Exception&) {
    }
    return {};
}

std::string writeJson(const Json::Value& value)
{
    // Built once, at the first call, and shared by later ones.
    static const Json::StreamWriterBuilder s_compact = [] {
        Json::StreamWriterBuilder builder;
        builder["indentation"] = "";
        builder["emitUTF8"] = true;
        return builder;
    }();
    return Json::writeString(s_compact, value);
}
