#include "Engine/Render/Program.h"

#include "Engine/Core/Log.h"
#include "Engine/Render/Gl.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Scene/Node.h"

GlContext& glContext()
{
    static GlContext s_context;
    return s_context;
}

const std::string Program::kStandardVertex = R"(
attribute vec4 a_position, a_color;
attribute vec2 a_texCoord;
attribute float a_texture;
uniform mat4 u_transform;
varying vec4 v_color;
varying vec2 v_texCoord;
varying float v_texture;
void main()
{
    gl_Position = u_transform * a_position;
    v_color = a_color;
    v_texCoord = a_texCoord;
    v_texture = a_texture;
})";

Program::Program(std::string vertex, std::string fragment, std::string name)
    : m_vertex(std::move(vertex)),
      m_fragment(std::move(fragment)),
      m_name(std::move(name))
{
}

Program::~Program()
{
    if (m_glName && m_context == glContext().number) glDeleteProgram(m_glName);
}

void Program::setSource(std::string vertex, std::string fragment)
{
    m_vertex = std::move(vertex);
    m_fragment = std::move(fragment);
    m_isCurrent = false;
    ++m_version;
    Node::sceneChanged();
}

static unsigned compile(unsigned kind, const std::string& source, std::string& errors)
{
    const unsigned shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    char message[1000] = "";
    int ok = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &ok);
    if (!ok) glGetShaderInfoLog(shader, sizeof message, nullptr, message);
    errors += message;
    return shader;
}

void Program::build()
{
    if (m_glName && m_context == glContext().number) glDeleteProgram(m_glName);
    m_context = glContext().number;
    m_isCurrent = true;
    ++m_build;
    m_uniforms.clear();
    std::string errors;
    const unsigned vertex = compile(GL_VERTEX_SHADER, m_vertex, errors);
    const unsigned fragment = compile(GL_FRAGMENT_SHADER, m_fragment, errors);
    m_glName = glCreateProgram();
    glAttachShader(m_glName, vertex);
    glAttachShader(m_glName, fragment);
    glBindAttribLocation(m_glName, 0, "a_position"); // the renderer's own order
    glBindAttribLocation(m_glName, 1, "a_color");
    glBindAttribLocation(m_glName, 2, "a_texCoord");
    glBindAttribLocation(m_glName, 3, "a_texture");
    glLinkProgram(m_glName);
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    int ok = 0;
    glGetProgramiv(m_glName, GL_LINK_STATUS, &ok);
    if (ok) return;
    char message[1000] = "";
    glGetProgramInfoLog(m_glName, sizeof message, nullptr, message);
    logLine("cannot build the GL program %s: %s%s", m_name.c_str(), errors.c_str(), message);
    glDeleteProgram(m_glName);
    m_glName = 0;
}

bool Program::use()
{
    if (!m_isCurrent || m_context != glContext().number) build();
    if (m_glName) glUseProgram(m_glName);
    return m_glName;
}

int Program::getUniform(const std::string& name)
{
    const auto [found, isNew] = m_uniforms.try_emplace(name);
    if (isNew) found->second = glGetUniformLocation(m_glName, name.c_str());
    return found->second;
}

int Program::getAttribute(const std::string& name)
{
    return glGetAttribLocation(m_glName, name.c_str());
}

// A drawing is drawn larger than it is shown, if anything: the bias keeps it crisp.
static const std::string kHead = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec4 v_color;
varying vec2 v_texCoord;
uniform sampler2D u_texture;
)";
static const std::string kPicture = R"(
vec4 picture() { return texture2D(u_texture, v_texCoord, -0.5); }
)";
static const std::string kPictureWithAlpha = R"(
uniform sampler2D u_alphaTexture;
vec4 picture() { return vec4(texture2D(u_texture, v_texCoord).rgb, texture2D(u_alphaTexture, v_texCoord).r); }
)";

// Halves the textures until one is left. All of a triangle goes the same way: the others cost nothing.
static std::string chooseTexture(int first, int end)
{
    const auto number = [](int n) { return std::to_string(n); };
    if (end - first == 1) return "color = texture2D(u_textures[" + number(first) + "], at, bias);";
    const int middle = (first + end) / 2;
    return "if (v_texture < " + number(middle - 1) + ".5) {" + chooseTexture(first, middle) + "} else {" +
        chooseTexture(middle, end) + "}";
}

Ref<Program> Program::makeForMany() const
{
    static const std::string kSampler = "uniform sampler2D u_texture;", kRead = "texture2D(u_texture,";
    constexpr int kMost = ProgramCache::kMostTextures;
    std::string fragment = m_fragment;
    const size_t sampler = fragment.find(kSampler);
    if (sampler == fragment.npos || m_vertex != kStandardVertex || m_alphaTexture) return {};
    for (size_t at = 0; (at = fragment.find(kRead, at)) != fragment.npos;)
        fragment.replace(at, kRead.size(), "textureOfMany(");
    fragment.replace(
        sampler, kSampler.size(),
        "varying float v_texture; uniform sampler2D u_textures[" + std::to_string(kMost) +
            "]; vec4 textureOfMany(vec2 at, float bias) { vec4 color;" + chooseTexture(0, kMost) +
            "return color; } vec4 textureOfMany(vec2 at) { return textureOfMany(at, 0.0); }");
    return make<Program>(m_vertex, fragment, m_name + " with many textures");
}

ProgramCache::ProgramCache()
{
    const std::pair<const char*, const char*> builtIn[] = {
        {kSprite, "void main() { gl_FragColor = picture() * v_color; }"},
        {kAlphaTest, R"(
uniform float u_alphaThreshold;
void main()
{
    vec4 color = picture() * v_color;
    if (color.a <= u_alphaThreshold) discard;
    gl_FragColor = color;
})"},
        {kSwapRedBlue, "void main() { gl_FragColor = picture().bgra * v_color; }"},
    };
    for (const auto& [name, main] : builtIn) {
        const std::string twinName = std::string(name) + "AlphaTexture";
        const auto program = make<Program>(Program::kStandardVertex, kHead + kPicture + main);
        const auto twin = make<Program>(Program::kStandardVertex, kHead + kPictureWithAlpha + main);
        twin->setAlphaTexture(true);
        add(name, program);
        add(twinName, twin);
        setAlphaTwin(*program, twinName);
    }
    m_standard = ProgramState::shared(*get(kSprite));
    m_standardAlphaTwin = ProgramState::shared(*getAlphaTwin(*get(kSprite)));
}

Program* ProgramCache::get(const std::string& name) const
{
    const auto found = m_programs.find(name);
    return found == m_programs.end() ? nullptr : found->second.get();
}

void ProgramCache::add(const std::string& name, Ref<Program> program)
{
    m_programs[name] = std::move(program);
}

Program* ProgramCache::getAlphaTwin(Program& program) const
{
    const auto found = m_twins.find(&program);
    return found == m_twins.end() ? nullptr : get(found->second);
}
