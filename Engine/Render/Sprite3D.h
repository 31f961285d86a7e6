#pragma once
#include "Engine/Render/Mesh.h"
#include "Engine/Render/ProgramState.h"
#include "Engine/Scene/Node.h"

// A 3D model in the scene. Without a model it draws nothing and is a box of the size it is given.
class Sprite3D : public Node {
public:
    Sprite3D();
    explicit Sprite3D(std::shared_ptr<const ModelData> model) : Sprite3D() { setModel(std::move(model)); }
    const char* kind() const override { return "model"; }

    void setModel(std::shared_ptr<const ModelData> model); // takes its size
    const std::vector<Ref<Mesh>>& getMeshes() const { return m_meshes; }
    void setTexture(Ref<Texture> texture); // of all its meshes

    // Its bones go through these frames again and again; equal ones stand still.
    void playFrames(int first, int last, float framesASecond = 30);
    const std::vector<Vec4>& getMatrixPalette() const { return m_palette; } // three for each bone

    void onEnter() override;
    void update(float seconds) override;
    void draw(Renderer& renderer, const Mat4& nodeToWorld) override;

protected:
    Mat4 getModelToWorld(const Mat4& nodeToWorld) const; // the model's origin lies where the node is
    void drawMeshes(Renderer& renderer, const Mat4& nodeToWorld);
    Ref<Node> createCloneInstance() const override;
    void copyProperties(const Node& model) override;

private:
    void drawMesh(size_t mesh, const Mat4& nodeToWorld, Color color);
    std::shared_ptr<const ModelData> m_model;
    std::vector<Ref<Mesh>> m_meshes;
    std::vector<Ref<Texture>> m_textures; // by mesh
    std::vector<Vec4> m_palette;
    float m_frame = 0, m_framesASecond = 0;
    int m_first = 0, m_last = 0;
};

// Hands the vertices of a mesh to a program that draws it.
void setAttributes(ProgramState& state, const Mesh& mesh);
// The skin's matrices as "u_matrixPalette", asked for at each drawing.
void setPalette(ProgramState& state, const Sprite3D& sprite);
