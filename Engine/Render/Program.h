#pragma once
#include "Engine/Core/Object.h"
#include "Engine/Core/Single.h"

#include <string>
#include <unordered_map>

class ProgramState;

// A program of the graphics card. It is built when it is first used, and again after a lost context or a change of
// its source, in place: the states over it and their nodes stay as they are.
//
// What the renderer hands over:  attribute vec4 a_position, a_color;  attribute vec2 a_texCoord;
//                                attribute float a_texture;
//                                uniform mat4 u_transform;  uniform sampler2D u_texture, u_alphaTexture;
// What the standard vertex shader passes on:  varying vec4 v_color;  varying vec2 v_texCoord;
//                                             varying float v_texture;
class Program final : public Object {
public:
    Program(std::string vertex, std::string fragment, std::string name = "unnamed"); // for the log
    ~Program() override;
    void setSource(std::string vertex, std::string fragment);
    static const std::string kStandardVertex;

    // Its pictures keep their alpha channel in a second texture.
    bool hasAlphaTexture() const { return m_alphaTexture; }
    void setAlphaTexture(bool has) { m_alphaTexture = has; }

    // With a context only.
    bool use();                                   // false: it can't be built, which was logged
    int getUniform(const std::string& name);      // after `use`; -1: there is none
    int getAttribute(const std::string& name);    // likewise
    unsigned getBuild() const { return m_build; } // locations hold while this stays
    // The same over several textures: "a_texture" chooses. Null: it reads its picture in a way of its own.
    Ref<Program> makeForMany() const;
    unsigned getVersion() const { return m_version; } // of its source

private:
    void build();
    std::string m_vertex, m_fragment;
    const std::string m_name;
    std::unordered_map<std::string, int> m_uniforms;
    unsigned m_glName = 0, m_context = 0, m_build = 0, m_version = 1;
    bool m_alphaTexture = false, m_isCurrent = false;
    friend class ProgramState;
    ProgramState* m_shared = nullptr; // the one state that everybody may use
};

// Programs by name; the built-in ones are there from the start. Each has a twin for a separate alpha texture.
class ProgramCache final : public Single<ProgramCache> {
public:
    static constexpr const char* kSprite = "Sprite";
    static constexpr const char* kAlphaTest = "AlphaTest"; // drops what is not above "u_alphaThreshold"
    static constexpr const char* kSwapRedBlue = "SwapRedBlue";
    static constexpr int kMostTextures = 8; // in one draw call: what every graphics card takes

    ProgramCache();
    Program* get(const std::string& name) const; // null: unknown
    void add(const std::string& name, Ref<Program> program);

    void setAlphaTwin(const Program& program, std::string name) { m_twins[&program] = std::move(name); }
    Program* getAlphaTwin(Program& program) const;            // null: none
    ProgramState& getStandard() const { return *m_standard; } // what draws sprites and texts
    ProgramState& getStandardAlphaTwin() const { return *m_standardAlphaTwin; }

private:
    std::unordered_map<std::string, Ref<Program>> m_programs;
    std::unordered_map<const Program*, std::string> m_twins;
    Ref<ProgramState> m_standard, m_standardAlphaTwin;
};
