#pragma once
#include "Config/Row.h"

namespace table {

class XmlElement;

// A file of settings has one element of each kind. GROUP(Trade, (int) Cost) declares the member `Trade`, which
// `readGroups` fills from the parent's first element of that name. What is absent keeps its default; within a
// GROUP_OR_0, whole numbers do so only while the whole element is absent.
class Groups {
public:
    Groups() = default;
    Groups(const Groups&) = delete;
    void readGroups(const XmlElement* parent);

protected:
    template <class Row>
    Row group(const char* name, Row& member, Absent absent = Absent::Keeps)
    {
        m_groups.push_back({name, &Row::rowType(), &member, absent});
        return {};
    }

private:
    struct Group {
        const char* name;
        const RowType* type;
        void* row;
        Absent absent;
    };
    std::vector<Group> m_groups;
};

} // namespace table

#define GROUP(Name, ...)                                                                                     \
    ROW(Name##_, __VA_ARGS__);                                                                               \
    Name##_ Name = group(#Name, Name)
#define GROUP_OR_0(Name, ...)                                                                                \
    ROW(Name##_, __VA_ARGS__);                                                                               \
    Name##_ Name = group(#Name, Name, table::Absent::IsZero)
