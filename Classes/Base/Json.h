#pragma once
#include <cstdint>
#include <cstring>
#include <memory>
#include <string>
#include <type_traits>
#include <vector>

namespace Json {
class Value;
}

namespace base {

// Reads the members of one JSON object, which must outlive it. What is missing or of a kind that does not convert
// reads as 0, an empty text or no elements. Numbers are cut to the width of their target.
class JsonReader {
public:
    explicit JsonReader(const Json::Value& value) : m_value(&value) {}
    template <class T>
    requires std::is_arithmetic_v<T>
    void readObject(const char* key, T& number) const
    {
        if constexpr (std::is_same_v<T, bool>)
            number = readBool(key);
        else if constexpr (std::is_floating_point_v<T>)
            number = T(readDouble(key));
        else if constexpr (std::is_signed_v<T>)
            number = sizeof(T) == 8 ? T(readInt64(key)) : T(readInt(key));
        else
            number = sizeof(T) == 8 ? T(readUInt64(key)) : T(readUInt(key));
    }
    void readObject(const char* key, std::string& text) const;
    template <class T>
    void readObject(const char* key, std::vector<T>& list) const // adds to the list
    {
        const JsonReader array = member(key);
        for (unsigned i = 0; i < array.size(); ++i) {
            JsonReader element = array.element(i);
            list.emplace_back().load(element);
        }
    }
    template <class... T>
    void readNamed(const char* names, T&... values) const // "id, name"; for READ_JSON
    {
        const auto read = [&](auto& value) {
            const size_t length = std::strcspn(names, ",");
            readObject(std::string(names, length).c_str(), value);
            names += length;
            names += std::strspn(names, ", ");
        };
        (read(values), ...);
    }
    bool has(const char* key) const; // there, and not null
    JsonReader member(const char* key) const;
    JsonReader element(unsigned index) const;
    unsigned size() const; // 0 unless it is an array

private:
    bool readBool(const char* key) const;
    int32_t readInt(const char* key) const;
    uint32_t readUInt(const char* key) const;
    int64_t readInt64(const char* key) const;
    uint64_t readUInt64(const char* key) const;
    double readDouble(const char* key) const;
    const Json::Value* m_value;
};

// Members into variables of the same names: READ_JSON(json, id, name);
#define READ_JSON(json, ...) (json).readNamed(#__VA_ARGS__, __VA_ARGS__)

// Builds one JSON object.
class JsonSerializor {
public:
    JsonSerializor();
    ~JsonSerializor();
    const Json::Value& value() const { return *m_value; }
    template <class T>
    requires std::is_arithmetic_v<T>
    void serialize(const char* key, T number)
    {
        if constexpr (std::is_floating_point_v<T>)
            set(key, double(number));
        else if constexpr (sizeof(T) < 4)
            set(key, int32_t(number));
        else
            set(key, number);
    }
    void serialize(const char* key, const std::string& text);
    template <class T>
    void serialize(const char* key, const std::vector<T>& list)
    {
        setArray(key);
        for (const T& element : list) {
            JsonSerializor object;
            element.serialize(object);
            append(key, object);
        }
    }

private:
    void set(const char* key, int32_t number);
    void set(const char* key, uint32_t number);
    void set(const char* key, int64_t number);
    void set(const char* key, uint64_t number);
    void set(const char* key, double number);
    void setArray(const char* key);
    void append(const char* key, const JsonSerializor& object);
    std::unique_ptr<Json::Value> m_value;
};

} // namespace base
