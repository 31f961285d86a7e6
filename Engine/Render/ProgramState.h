#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Render/Program.h"
#include "Engine/Render/Texture.h"

#include <functional>
#include <string>
#include <variant>
#include <vector>

// The values of uniforms and attributes over one program: shared by everything drawn alike, or a node's own.
class ProgramState final : public Object {
public:
    explicit ProgramState(Ref<Program> program);
    ~ProgramState() override;
    static Ref<ProgramState> shared(Program& program); // the same one for everybody
    Program* getProgram() const { return m_program.get(); }

    // for what is none of the others: calls glUniform itself
    using Setter = std::function<void(int location)>;
    using Value = std::variant<float, Vec2, Vec3, Vec4, Mat4, Ref<Texture>, Setter>;
    void setUniform(const std::string& name, Value value);
    const Value* getUniform(const std::string& name) const; // null: never set

    // Of the vertex buffer that is bound when the state is applied.
    struct Attribute {
        int numbers = 0;
        unsigned type = 0; // as GL calls it
        bool isNormalised = false;
        int strideBytes = 0;
        size_t offsetBytes = 0;
    };
    void setAttribute(const std::string& name, Attribute attribute) { m_attributes[name] = attribute; }

    // The same for several textures in one call. Null: it has values of its own, or its program can't.
    ProgramState* getForMany();

    // For direct GL: the program, its uniforms and attributes. `transform` leads from the vertices to the screen.
    bool apply(const Mat4& transform);

private:
    struct Uniform {
        std::string name;
        Value value;
        int location = -1;
    };
    std::vector<Uniform> m_uniforms;
    std::unordered_map<std::string, Attribute> m_attributes;
    Ref<Program> m_program;
    Ref<ProgramState> m_forMany;
    unsigned m_manyVersion = 0; // of the program's source that it was made from
    unsigned m_build = 0;       // of the program, when the locations were asked for
    bool m_isShown = false;     // drawn since its last change
};
