#pragma once
#include "App/IConsoleCommandListener.h"
#include "Engine/Render/ProgramState.h"

#include <array>

class EasySprite3D;
class Mesh;

// Draws the meshes of a model once more in a way of its own. The sprite that it is given to keeps it.
class Effect3D : public Object, public IConsoleCommandListener {
public:
    virtual void draw(const Mat4& modelToWorld) = 0; // while the renderer draws
    virtual void setTarget(EasySprite3D* sprite);
    bool processConsoleCommand(const std::string&, const Arguments&) override { return true; }

    static constexpr size_t kMostMeshes = 3; // the others of a model are left as they are

protected:
    virtual Ref<ProgramState> createState(const Mesh& mesh) = 0;
    // From the cache of programs, or made of these files.
    static Ref<Program> getOrCreateProgram(
        const char* name, const char* vertexFile, const char* fragmentFile, const char* define = "");
    void drawMesh(size_t mesh, const Mat4& toScreen);

    EasySprite3D* m_target = nullptr;
    std::array<Ref<ProgramState>, kMostMeshes> m_states; // by mesh
};
