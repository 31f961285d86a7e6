#include "Render/ShaderMgr.h"

#include "Base/LookUp.h"
#include "Base/SSTimer.h"
#include "Engine/App/Scheduler.h"
#include "Engine/Core/Files.h"
#include "Engine/Events/EventDispatcher.h"
#include "Engine/Render/Gl.h"
#include "Engine/Render/NineSlice.h"
#include "Engine/Render/Sprite.h"
#include "Engine/Widgets/ImageView.h"

#include <utility>

static constexpr int kMostTimeMs = 1'000'000;
static constexpr float kMostWaterSec = 100, kBrightValue = 0.3f;
static const char kWaterNormals[] = "pmrt_new/ui3/water/shuimian_n.png";

namespace {

struct Source {
    const char *name, *file;
    bool hasAlphaTexture;
    const char* twin; // the same look for a separate alpha texture
};
constexpr Source kSources[] = {
    {"GrayEtc", "resource/shader/shaderBlackETC_frag.fsh", true, nullptr},
    {"Gray", "resource/shader/shaderBlack_frag.fsh", false, "GrayEtc"},
    {"RepeateTex", "resource/shader/shaderUvScale_frag.fsh", false, "RepeateTexEtc"},
    {"RepeateTexEtc", "resource/shader/shaderUvScaleEtc_frag.fsh", true, nullptr},
    {"Bright", "shader/shaderBrightness_frag.fsh", false, "BrightEtc"},
    {"BrightEtc", "shader/shaderBrightnessETC_frag.fsh", true, nullptr},
};

} // namespace

void ShaderMgr::init()
{
    m_recreated = EventDispatcher::singleton().connect(
        "event_renderer_recreated", [this](const std::any&) { reloadShader(); }, -1);
    Scheduler::singleton().scheduleUpdate(
        this, Scheduler::kSystemPriority, [this](float seconds) { update(seconds); });
    loadShader();
}

ShaderMgr::~ShaderMgr()
{
    Scheduler::singleton().unscheduleUpdate(this);
}

void ShaderMgr::update(float seconds)
{
    const int64_t time = SSTimer::getTimeCountMS();
    m_timeCount = int(time > kMostTimeMs ? time % kMostTimeMs : time);
    m_waterTime += seconds;
    if (m_waterTime > kMostWaterSec) m_waterTime -= kMostWaterSec;
    // Setting it draws the whole city again, so that is done in one frame with the clocks' full second. Frames that are
    // drawn for something else in between show the time that it is then, or the sea would jerk under a moving map.
    const int64_t second = SSTimer::getTimeCountSEC();
    if (std::exchange(m_waterStep, second) == second) return;
    const ProgramState::Setter setNow = [this](int location) { glUniform1f(location, m_waterTime); };
    for (const Water* water : {&m_outcityWater, &m_incityWater})
        if (water->state) water->state->setUniform("u_deltaTime", setNow);
}

// The programs

int ShaderMgr::loadShader()
{
    ProgramCache& cache = ProgramCache::singleton();
    const Files& files = Files::singleton();
    for (const Source& source : kSources) {
        const auto program =
            make<Program>(Program::kStandardVertex, files.readText(source.file), source.file);
        program->setAlphaTexture(source.hasAlphaTexture);
        m_programs[source.name] = program;
        cache.add(source.name, program);
        if (source.twin) cache.setAlphaTwin(*program, source.twin);
    }
    const auto look = [&](const char* name) {
        Program& program = *cache.get(name);
        return Look{ProgramState::shared(program), ProgramState::shared(*cache.getAlphaTwin(program))};
    };
    m_default = look(ProgramCache::kSprite);
    m_swapRB = look(ProgramCache::kSwapRedBlue);
    m_gray = look("Gray");
    m_bright = look("Bright");
    setBrightValue(kBrightValue);
    _createWaterEffectState(m_outcityWater);
    _createWaterEffectState(m_incityWater);
    return 1;
}

int ShaderMgr::reloadShader()
{
    for (const Source& source : kSources)
        m_programs[source.name]->setSource(
            Program::kStandardVertex, Files::singleton().readText(source.file));
    _reloadWaterEffectShader(m_outcityWater);
    _reloadWaterEffectShader(m_incityWater);
    return 1;
}

static void setWaterNormals(ProgramState& state)
{
    const auto normals = TextureCache::singleton().get(kWaterNormals);
    if (normals) normals->setRepeat(true, true);
    if (normals) normals->setFilter(true);
    state.setUniform("u_normalMap", normals);
}

void ShaderMgr::_createWaterEffectState(Water& water)
{
    const auto program =
        make<Program>(Program::kStandardVertex, Files::singleton().readText(water.file), water.file);
    water.state = ProgramState::shared(*program);
    m_programs.try_emplace("UVWaterEffect", program); // the name stands for the first one
    setWaterNormals(*water.state);
}

void ShaderMgr::_reloadWaterEffectShader(const Water& water)
{
    water.state->getProgram()->setSource(Program::kStandardVertex, Files::singleton().readText(water.file));
    setWaterNormals(*water.state);
}

Program* ShaderMgr::getProgram(const std::string& name) const
{
    const auto* program = lookUp(m_programs, name);
    return program ? program->get() : nullptr;
}

Ref<ProgramState> ShaderMgr::createProgramState(const std::string& name)
{
    Program* program = singleton().getProgram(name);
    return program ? make<ProgramState>(program) : Ref<ProgramState>();
}

void ShaderMgr::setBrightValue(float value)
{
    m_bright.plain->setUniform("brightValue", value);
    m_bright.alphaTexture->setUniform("brightValue", value);
}

// Looks of nodes

void ShaderMgr::apply(const Look& look, Node* node, Reach reach)
{
    while (node) {
        const ProgramState* state = node->getProgramState();
        if (state && state->getProgram())
            node->setProgramState(state->getProgram()->hasAlphaTexture() ? look.alphaTexture : look.plain);
        if (reach == Reach::Tree)
            for (const auto& child : std::vector(node->getChildren()))
                apply(look, child.get(), reach);
        Node* inner = node->getInnerRenderer();
        if (inner == node) break;
        node = inner;
    }
}

void ShaderMgr::applyWater(const Ref<ProgramState>& water, Node* node, Reach reach)
{
    if (!node || !water) return;
    if (auto* image = dynamic_cast<ImageView*>(node))
        image->getSlices().setProgramState(water);
    else if (dynamic_cast<Sprite*>(node) || dynamic_cast<NineSlice*>(node))
        node->setProgramState(water);
    else if (reach == Reach::Tree)
        for (const auto& child : std::vector(node->getChildren()))
            applyWater(water, child.get(), reach);
}

void ShaderMgr::setOutcityUVWaterEffectShader(Node* node, Reach reach) const
{
    applyWater(m_outcityWater.state, node, reach);
}

void ShaderMgr::setIncityUVWaterEffectShader(Node* node, Reach reach) const
{
    applyWater(m_incityWater.state, node, reach);
}
