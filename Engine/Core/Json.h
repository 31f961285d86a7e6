#pragma once
#include <json/value.h>

#include <string>

// For texts from outside. One that can't be read is a null value. Skeletons and the long lists of pictures are read by
// rapidjson, which takes a fifth of the time and keeps members of the same name apart.
Json::Value parseJson(const std::string& text);
std::string writeJson(const Json::Value& value); // without blanks and line breaks
