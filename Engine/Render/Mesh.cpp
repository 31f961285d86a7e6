#include "Engine/Render/Mesh.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Render/Gl.h"
#include "Engine/Render/Renderer.h"

#include <algorithm>
#include <sstream>

namespace {

constexpr size_t kMostVertices = 65536; // indices have 16 bits

struct Reader {
    ModelData& data;
    std::istringstream in{}; // of the line

    int findBone(const std::string& name) const
    {
        const auto found = std::find_if(
            data.bones.begin(), data.bones.end(), [&](const auto& bone) { return bone.name == name; });
        return found == data.bones.end() ? -1 : int(found - data.bones.begin());
    }
    bool readNumbers(std::initializer_list<float*> numbers)
    {
        for (float* number : numbers)
            if (!(in >> *number) || !(std::fabs(*number) <= 1e6f)) return false;
        return true;
    }
    bool readPlace(ModelData::Place& place)
    {
        return readNumbers(
            {&place.at.x, &place.at.y, &place.at.z, &place.turn.x, &place.turn.y, &place.turn.z});
    }

    const char* readBone()
    {
        ModelData::Bone bone;
        std::string parent;
        if (!(in >> bone.name >> parent) || !readPlace(bone.rest))
            return "a bone needs a parent and six numbers";
        if (parent != "-" && (bone.parent = findBone(parent)) < 0) return "a bone comes before its parent";
        if (data.bones.size() == ModelData::kMostBones) return "it has too many bones";
        Mat4 rest = bone.rest.toMatrix();
        if (bone.parent >= 0) rest = data.bones[size_t(bone.parent)].toBone.inverted() * rest;
        bone.toBone = rest.inverted();
        data.bones.push_back(std::move(bone));
        return nullptr;
    }
    const char* readKey()
    {
        std::string name;
        ModelData::Key key;
        if (!(in >> name >> key.frame) || !readPlace(key.place)) return "a key needs a frame and six numbers";
        const int bone = findBone(name);
        if (bone < 0) return "a key names an unknown bone";
        auto& keys = data.bones[size_t(bone)].keys;
        if (!keys.empty() && keys.back().frame >= key.frame) return "keys stand in the order of their frames";
        keys.push_back(key);
        return nullptr;
    }
    const char* readMesh()
    {
        ModelData::Part part;
        in >> part.picture;
        if (part.picture == "-") part.picture.clear();
        part.hasSkin = !data.bones.empty();
        data.parts.push_back(std::move(part));
        return nullptr;
    }
    const char* readVertex()
    {
        if (data.parts.empty()) return "a vertex belongs to no mesh";
        ModelData::Part& part = data.parts.back();
        Vec3 at;
        float u = 0, v = 0;
        if (!readNumbers({&at.x, &at.y, &at.z, &u, &v})) return "a vertex needs five numbers";
        if (part.vertices.size() / size_t(part.getNumbers()) == kMostVertices)
            return "a mesh has too many vertices";
        const bool isFirst = part.vertices.empty() && data.parts.size() == 1;
        data.least = isFirst
            ? at
            : Vec3{std::min(data.least.x, at.x), std::min(data.least.y, at.y), std::min(data.least.z, at.z)};
        data.most = isFirst
            ? at
            : Vec3{std::max(data.most.x, at.x), std::max(data.most.y, at.y), std::max(data.most.z, at.z)};
        part.vertices.insert(part.vertices.end(), {at.x, at.y, at.z, u, v});
        if (!part.hasSkin) return nullptr;

        float bones[4] = {}, weights[4] = {};
        std::string name;
        for (int i = 0; i < 4 && in >> name; ++i) {
            const int bone = findBone(name);
            if (bone < 0 || !(in >> weights[i])) return "a vertex hangs on an unknown bone";
            bones[i] = float(bone);
        }
        part.vertices.insert(part.vertices.end(), bones, bones + 4);
        part.vertices.insert(part.vertices.end(), weights, weights + 4);
        return nullptr;
    }
    const char* readFace()
    {
        if (data.parts.empty()) return "a face belongs to no mesh";
        ModelData::Part& part = data.parts.back();
        const size_t vertices = part.vertices.size() / size_t(part.getNumbers());
        std::vector<uint16_t> corners;
        for (size_t corner = 0; in >> corner;) {
            if (corner >= vertices) return "a face has an unknown corner";
            corners.push_back(uint16_t(corner));
        }
        if (corners.size() < 3) return "a face has fewer than three corners";
        for (size_t i = 2; i < corners.size(); ++i)
            part.indices.insert(part.indices.end(), {corners[0], corners[i - 1], corners[i]});
        return nullptr;
    }
    const char* read(const std::string& line)
    {
        in = std::istringstream(line);
        std::string word;
        if (!(in >> word) || word[0] == '#') return nullptr;
        if (word == "bone") return data.parts.empty() ? readBone() : "bones come before the meshes";
        if (word == "key") return readKey();
        if (word == "mesh") return readMesh();
        if (word == "vertex") return readVertex();
        if (word == "face") return readFace();
        return "unknown word";
    }
};

} // namespace

Mat4 ModelData::Place::toMatrix() const
{
    return Mat4::translation(at.x, at.y, at.z) * Mat4::rotationZ(turn.z) * Mat4::rotationY(turn.y) *
        Mat4::rotationX(turn.x);
}

bool ModelData::parse(const std::string& text, ModelData& data, std::string& problem)
{
    Reader reader{data};
    std::istringstream lines(text);
    int number = 0;
    for (std::string line; std::getline(lines, line);) {
        ++number;
        if (const char* why = reader.read(line)) {
            problem = "line " + std::to_string(number) + ": " + why;
            return false;
        }
    }
    const bool isModel = std::any_of(
        data.parts.begin(), data.parts.end(), [](const Part& part) { return !part.indices.empty(); });
    if (!isModel) problem = "it has no faces";
    return isModel;
}

std::shared_ptr<const ModelData> ModelData::load(const std::string& file)
{
    const std::string text = Files::singleton().readText(file);
    auto data = std::make_shared<ModelData>();
    std::string problem = "missing";
    if (!text.empty() && parse(text, *data, problem)) return data;
    logLine("%s: %s", file.c_str(), problem.c_str());
    return nullptr;
}

static Vec3 between(Vec3 a, Vec3 b, float share)
{
    return {a.x + (b.x - a.x) * share, a.y + (b.y - a.y) * share, a.z + (b.z - a.z) * share};
}

static ModelData::Place placeAt(const ModelData::Bone& bone, float frame)
{
    if (bone.keys.empty()) return bone.rest;
    const auto next = std::find_if(
        bone.keys.begin(), bone.keys.end(), [&](const auto& key) { return float(key.frame) > frame; });
    if (next == bone.keys.begin()) return next->place;
    const auto& from = *std::prev(next);
    if (next == bone.keys.end()) return from.place;
    const float share = (frame - float(from.frame)) / (float(next->frame) - float(from.frame));
    return {between(from.place.at, next->place.at, share), between(from.place.turn, next->place.turn, share)};
}

std::vector<Vec4> ModelData::pose(float frame) const
{
    std::vector<Mat4> posed;
    std::vector<Vec4> rows;
    for (const Bone& bone : bones) {
        const Mat4 local = placeAt(bone, frame).toMatrix();
        posed.push_back(bone.parent < 0 ? local : posed[size_t(bone.parent)] * local);
        const Mat4 moved = posed.back() * bone.toBone;
        for (int row = 0; row < 3; ++row)
            rows.push_back({moved[row], moved[4 + row], moved[8 + row], moved[12 + row]});
    }
    return rows;
}

Mesh::Mesh(std::shared_ptr<const ModelData> model, size_t part) : m_model(std::move(model)), m_part(part) {}

Mesh::~Mesh()
{
    if (!m_vertices || m_context != glContext().number) return;
    glDeleteBuffers(1, &m_vertices);
    glDeleteBuffers(1, &m_indices);
}

const std::vector<Mesh::Attribute>& Mesh::getAttributes() const
{
    static const std::vector<Attribute> plain = {{"a_position", 3}, {"a_texCoord", 2}};
    static const std::vector<Attribute> skinned = {
        {"a_position", 3}, {"a_texCoord", 2}, {"a_blendIndex", 4}, {"a_blendWeight", 4}};
    return hasSkin() ? skinned : plain;
}

int Mesh::getVertexBytes() const
{
    return getPart().getNumbers() * int(sizeof(float));
}

void Mesh::bind()
{
    const ModelData::Part& part = getPart();
    const bool isThere = m_vertices && m_context == glContext().number;
    if (!isThere) {
        m_context = glContext().number;
        glGenBuffers(1, &m_vertices);
        glGenBuffers(1, &m_indices);
    }
    glBindBuffer(GL_ARRAY_BUFFER, m_vertices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, m_indices);
    if (isThere) return;
    glBufferData(
        GL_ARRAY_BUFFER, GLsizeiptr(part.vertices.size() * sizeof(float)), part.vertices.data(),
        GL_STATIC_DRAW);
    glBufferData(
        GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(part.indices.size() * sizeof(uint16_t)), part.indices.data(),
        GL_STATIC_DRAW);
}

void Mesh::draw() const
{
    glDrawElements(GL_TRIANGLES, getIndexCount(), GL_UNSIGNED_SHORT, nullptr);
    Renderer::singleton().countDrawing(size_t(getIndexCount()));
}

void Mesh::unbind()
{
    glBindBuffer(GL_ARRAY_BUFFER, 0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, 0);
}
