#pragma once
#include "Engine/Widgets/Button.h"
#include "Engine/Widgets/ListView.h"
#include "Engine/Widgets/LoadingBar.h"
#include "Engine/Widgets/Text.h"

#include <concepts>
#include <set>
#include <string_view>
#include <type_traits>

// A layout that the designers have not delivered: each control appears when the screen first asks for it. Lookups say
// which kind they need, so it can be made.

Ref<Node> makeControlByName(std::string_view name, bool holdsText); // "Btn" a button, "Text" a label, ...

template <class T>
Ref<Node> makeControl(std::string_view name)
{
    if constexpr (std::is_same_v<T, TextHolder> || std::is_same_v<T, Node> || std::is_same_v<T, Widget>)
        return makeControlByName(name, std::is_same_v<T, TextHolder>); // any kind will do
    else
        return make<T>();
}

// The name of a control together with the kind the screen needs it to be.
template <class T = Node>
struct Name {
    constexpr Name(const char* v, Ref<Node> (*make)(std::string_view) = &makeControl<T>)
        : value(v),
          create(make)
    {
    }
    template <std::derived_from<T> U>
    constexpr Name(Name<U> other) : Name(other.value, other.create)
    {
    }
    const char* value;
    Ref<Node> (*create)(std::string_view);
};
const char* numbered(const char* format, int number); // "m_pBtn_%d" -> a name that lives for the process

struct PlaceholderMode {
    bool on = false;               // a missing layout file gives a placeholder layout
    bool controls = true;          // false: its root only, every control is missing
    std::set<std::string> without; // these controls are missing
};
PlaceholderMode& placeholderMode();
std::set<std::string>& controlNames(); // of all layouts, "%d" for a number; empty: not checked
bool isKnownName(const std::string& name);
std::vector<std::string>& layoutProblems(); // "file: name is a panel, asked for as another kind"

// Puts each control into a holder of its own, because screens also hide a control's parent, and the holders into lines,
// left to right and top to bottom. It grows with its controls; a screen's is scaled down to fit.
class PlaceholderRoot final : public Layout {
public:
    explicit PlaceholderRoot(Size size);
    Node* addControl(const std::string& file, const char* name, Ref<Node> control);
    void reserve(Node& control, Size size); // more room for it
    void arrange();

protected:
    Ref<Node> createCloneInstance() const override;

private:
    Size m_size; // the least
};
