#pragma once
#include <json/value.h>

#include <string>

// For texts from outside. One that can't be read is a null value.
Json::Value parseJson(const std::string& text);
std::string writeJson(const Json::Value& value); // without blanks and line breaks
