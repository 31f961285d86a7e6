#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"
#include "Engine/Render/Program.h"

#include <functional>
#include <map>
#include <optional>

// Programs whose source the game puts together itself: it does so again when the graphics card has lost them.
class CUIShaderManager final : public Single<CUIShaderManager> {
public:
    using Initialiser = std::function<void(Program&)>; // sets the source
    static CUIShaderManager& sharedShaderCache() { return singleton(); }
    void init();
    Program& addProgram(const std::string& key, Initialiser initialiser);
    Program* programForKey(const std::string& key) const; // null: there is none

private:
    void recreate() const;
    struct Entry {
        Ref<Program> program;
        Initialiser initialiser;
    };
    std::map<std::string, Entry> m_programs;
    std::optional<Connection> m_recreated;
};
