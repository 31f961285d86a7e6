/*
 * Wraps JsonCpp so that its users need not include it. JsonReader points to a value owned
 * elsewhere; the templates in its header pick a read method by the type and width of the variable,
 * and converted() turns failures into zero values. JsonSerializor owns its object and fills it
 * member by member, with lists made of further serializors whose objects are copied in.
 */
#include "Base/Json.h"

#include <json/value.h>

namespace base {

// The library throws when a value does not convert, and when a member is asked of something else than an object.
template <class T>
static T converted(const Json::Value& value, const char* key, T (Json::Value::*conversion)() const)
{
    try {
        // On a const value, a missing key gives the library's null, which converts to 0, false or
        // an empty text.
        return (value[key].*conversion)();
    } catch (const Json::Exception&) {
        return {};
    }
}

bool JsonReader::readBool(const char* key) const
{
    return converted(*m_value, key, &Json::Value::asBool);
}
int32_t JsonReader::readInt(const char* key) const
{
    // 3,000,000,000 does not fit in 32 bits, so asInt throws and the result is 0.
    return converted(*m_value, key, &Json::Value::asInt);
}
uint32_t JsonReader::readUInt(const char* key) const
{
    return converted(*m_value, key, &Json::Value::asUInt);
}
int64_t JsonReader::readInt64(const char* key) const
{
    return converted(*m_value, key, &Json::Value::asInt64);
}
uint64_t JsonReader::readUInt64(const char* key) const
{
    return converted(*m_value, key, &Json::Value::asUInt64);
}
double JsonReader::readDouble(const char* key) const
{
    return converted(*m_value, key, &Json::Value::asDouble);
}
void JsonReader::readObject(const char* key, std::string& text) const
{
    // Numbers and booleans convert to text as well; objects and arrays leave it empty.
    text = converted(*m_value, key, &Json::Value::asString);
}

bool JsonReader::has(const char* key) const
{
    // Asked first, since looking up a key in an array or a number would throw.
    return m_value->isObject() && !(*m_value)[key].isNull();
}
JsonReader JsonReader::member(const char* key) const
{
    // The null value is static, so the reader's pointer to it stays valid.
    return JsonReader(m_value->isObject() ? (*m_value)[key] : Json::Value::nullSingleton());
}
JsonReader JsonReader::element(unsigned index) const
{
    // Catches nothing, so the value has to be an array and index below size().
    return JsonReader((*m_value)[index]);
}
unsigned JsonReader::size() const
{
    // The library's size() counts the members of an object too.
    return m_value->isArray() ? m_value->size() : 0;
}

JsonSerializor::JsonSerializor() : m_value(std::make_unique<Json::Value>(Json::objectValue)) {}
// Defined here because unique_ptr needs the complete Json::Value, which the header only declares.
JsonSerializor::~JsonSerializor() = default;

void JsonSerializor::serialize(const char* key, const std::string& text)
{
    (*m_value)[key] = text;
}
void JsonSerializor::set(const char* key, int32_t number)
{
    (*m_value)[key] = number;
}
void JsonSerializor::set(const char* key, uint32_t number)
{
    (*m_value)[key] = number;
}
void JsonSerializor::set(const char* key, int64_t number)
{
    (*m_value)[key] = Json::Int64(number);
}
void JsonSerializor::set(const char* key, uint64_t number)
{
    (*m_value)[key] = Json::UInt64(number);
}
void JsonSerializor::set(const char* key, double number)
{
    (*m_value)[key] = number;
}
void JsonSerializor::setArray(const char* key)
{
    (*m_value)[key] = Json::Value(Json::arrayValue);
}
// Stores a copy, so the object may go away afterwards.
void JsonSerializor::append(const char* key, const JsonSerializor& object)
{
    (*m_value)[key].append(*object.m_value);
}

} // namespace base
