#pragma once
#include "Engine/Core/Geometry.h"
#include "Engine/Core/Object.h"

#include <memory>
#include <string>
#include <vector>

// A 3D model as its file (".c3b", a text) describes it, a line a record:
//   bone NAME PARENT x y z turnX turnY turnZ            its rest place; "-": no parent. Angles in degrees
//   key BONE FRAME x y z turnX turnY turnZ              its place at a frame; in between it changes evenly
//   mesh PICTURE                                        "-": none. What follows belongs to it
//   vertex x y z u v [BONE WEIGHT]...                   v counts from the upper edge; four bones at most. What they
//                                                       leave of a weight of 1 stays where it is
//   face a b c ...                                      vertices, counted from 0 in the mesh; a convex polygon
struct ModelData {
    struct Place {
        Vec3 at, turn;
        Mat4 toMatrix() const;
    };
    struct Key {
        int frame = 0;
        Place place;
    };
    struct Bone {
        std::string name;
        int parent = -1; // always an earlier one
        Place rest;
        std::vector<Key> keys; // by frame
        Mat4 toBone;           // from the model as it rests
    };
    struct Part {
        std::string picture;
        bool hasSkin = false;
        std::vector<float> vertices; // x y z u v, of a skin also four bones and their weights
        std::vector<uint16_t> indices;
        static constexpr int kPlain = 5, kSkinned = 13; // numbers to a vertex
        int getNumbers() const { return hasSkin ? kSkinned : kPlain; }
    };
    static constexpr int kMostBones = 32; // of what every graphics card takes as uniforms
    std::vector<Bone> bones;
    std::vector<Part> parts;
    Vec3 least, most; // the box around it

    static bool parse(const std::string& text, ModelData& data, std::string& problem);
    // null: missing or no model, which is logged
    static std::shared_ptr<const ModelData> load(const std::string& file);
    // Three rows of a matrix for each bone, as shaders take them.
    std::vector<Vec4> pose(float frame) const;
};

// One mesh on the graphics card, for whoever draws it with a program of his own.
class Mesh final : public Object {
public:
    Mesh(std::shared_ptr<const ModelData> model, size_t part);
    ~Mesh() override;
    struct Attribute { // floats, in the order in which they lie in a vertex
        const char* name;
        int numbers;
    };
    const std::vector<Attribute>& getAttributes() const;
    int getVertexBytes() const;
    int getIndexCount() const { return int(getPart().indices.size()); }
    bool hasSkin() const { return getPart().hasSkin; }
    const ModelData::Part& getPart() const { return m_model->parts[m_part]; }

    // With a context only: binds both buffers and puts their content there when it is not. Then apply a program state
    // and draw.
    void bind();
    void draw() const; // counted in the renderer's statistics
    static void unbind();

private:
    std::shared_ptr<const ModelData> m_model;
    size_t m_part;
    unsigned m_vertices = 0, m_indices = 0, m_context = 0;
};
