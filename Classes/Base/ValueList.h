#pragma once
#include "Base/NumberValue.h"
#include "Base/SSString.h"

#include <tinyxml2.h>

struct IDValue {
    int32_t id = 0, value = 0;
};

// "1,100;2,50": records of an id and a value. A part of other than two numbers is passed over.
template <class Value> // NumberValue, NumberValue64, IDValue
void convertSSStringToTypeValueVec(std::string_view text, std::vector<Value>& values)
{
    values.clear();
    SSString::splitTo(
        text,
        [&](std::string_view part) {
            std::vector<int64_t> numbers;
            SSString::splitTo(part, numbers, ',');
            if (numbers.size() == 2)
                values.push_back({int32_t(numbers[0]), decltype(Value::value)(numbers[1])});
        },
        ';');
}

// All numbers of such a text, in their order.
inline void convertStringToValueVec(std::string_view text, std::vector<int>& values, char separator = ';')
{
    values.clear();
    SSString::splitTo(
        text, [&](std::string_view part) { SSString::splitTo(part, values, ','); }, separator);
}

// Attributes of an XML element. Where element or attribute is missing, the value stays as it is.
inline const char* findAttribute(const tinyxml2::XMLElement* element, const char* name)
{
    return element && name ? element->Attribute(name) : nullptr;
}
inline void getString(std::string& value, const tinyxml2::XMLElement* element, const char* name)
{
    if (const char* text = findAttribute(element, name)) value = text;
}
template <class T> // int, std::string
void getVector(std::vector<T>& values, const tinyxml2::XMLElement* element, const char* name) // adds to it
{
    if (const char* text = findAttribute(element, name)) SSString::splitTo(text, values, ',');
}
inline void getNumberValue(NumberValue& value, const tinyxml2::XMLElement* element, const char* name)
{
    std::vector<int> numbers;
    getVector(numbers, element, name);
    if (numbers.size() == 2) value = {numbers[0], numbers[1]};
}
inline void getVecOfNumberValue(
    const tinyxml2::XMLElement* element, const char* name, std::vector<NumberValue>& values)
{
    if (element) values.clear();
    if (const char* text = findAttribute(element, name)) convertSSStringToTypeValueVec(text, values);
}
