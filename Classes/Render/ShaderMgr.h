#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"
#include "Engine/Render/ProgramState.h"

#include <optional>
#include <string>
#include <unordered_map>

class Node;

// Owns the game's own shaders. It switches nodes to one of their looks and back; all nodes of a look share its values,
// so water ripples in step. Looks survive a lost context.
class ShaderMgr final : public Single<ShaderMgr> {
public:
    void init(); // builds everything, when it is first asked for
    ~ShaderMgr();

    // Null: unknown.
    Program* getProgram(const std::string& name) const;
    static Ref<ProgramState> createProgramState(const std::string& name); // a node's own

    // Whatever draws the node, the picture of a button, say; without a node nothing happens.
    enum class Reach { Node, Tree }; // Tree: with all that is below it
    void setGrayShader(Node* node, Reach reach = Reach::Tree) const { apply(m_gray, node, reach); }
    void setBrightShader(Node* node, Reach reach = Reach::Tree) const { apply(m_bright, node, reach); }
    void setSwapRBShader(Node* node, Reach reach = Reach::Tree) const { apply(m_swapRB, node, reach); }
    void setDefaultShader(Node* node, Reach reach = Reach::Tree) const { apply(m_default, node, reach); }
    void setOutcityUVWaterEffectShader(Node* node, Reach reach = Reach::Tree) const;
    void setIncityUVWaterEffectShader(Node* node, Reach reach = Reach::Tree) const;
    void setBrightValue(float value); // 0: as it is, 1: twice as bright

    int getTimeCount() const { return m_timeCount; }   // milliseconds, from 0 on again after 1,000,000
    float getWaterTime() const { return m_waterTime; } // seconds, likewise after 100

    int loadShader();
    int reloadShader(); // from their files, in place

private:
    struct Look { // the second one for pictures whose alpha channel lies in a texture of its own
        Ref<ProgramState> plain, alphaTexture;
    };
    struct Water {
        const char* file;
        Ref<ProgramState> state;
    };
    void update(float seconds);
    static void apply(const Look& look, Node* node, Reach reach);
    static void applyWater(const Ref<ProgramState>& water, Node* node, Reach reach);
    void _createWaterEffectState(Water& water);
    static void _reloadWaterEffectShader(const Water& water);

    std::unordered_map<std::string, Ref<Program>> m_programs;
    Look m_default, m_gray, m_bright, m_swapRB;
    Water m_outcityWater{"resource/shader/outcityWaterEffect.fsh", {}};
    Water m_incityWater{"resource/shader/incityWaterEffect.fsh", {}};
    std::optional<Connection> m_recreated;
    float m_waterTime = 0;
    int64_t m_waterStep = -1; // the second that it was shown for
    int m_timeCount = 0;
};
