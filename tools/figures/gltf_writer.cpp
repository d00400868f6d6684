/*
 * Collects a model piece by piece and packs it into one binary glTF file. The JSON description and
 * a single run of bytes grow side by side in State: numbers and pictures go into the bytes, and
 * the JSON refers to them by index. What the adding methods return are such indices, so parents
 * come before their children, and nodes, materials and skins before the meshes and clips that name
 * them. Points, turns and matrices are mirrored in x on their way into the file, while node places
 * and surfaces are also kept unmirrored for reading back. Write changes nothing and can be called
 * again.
 */
#include "figures/gltf_writer.h"

#include <glm/gtc/matrix_transform.hpp>
#include <nlohmann/json.hpp>

struct GltfWriter::State {
    struct Place {
        int parent;
        glm::mat4 world;
    };
    nlohmann::ordered_json json;
    std::vector<uint8_t> bytes;
    std::vector<Place> places;
    std::vector<Material> materials;
    std::vector<Surface> surfaces;

    // Pads to a multiple of four before taking the offset, since glTF wants numbers aligned to
    // their own size: after 10 bytes the next view starts at 12. The result is the view's index.
    int AddView(const void* data, size_t size) {
        while (bytes.size() % 4) bytes.push_back(0);
        json["bufferViews"].push_back({{"buffer", 0}, {"byteOffset", bytes.size()}, {"byteLength", size}});
        auto* from = static_cast<const uint8_t*>(data);
        bytes.insert(bytes.end(), from, from + size);
        return int(json["bufferViews"].size()) - 1;
    }

    // Copies the values' memory as it is, so T must be packed without gaps and agree with both the
    // type word and the component type, which is glTF's float unless given. A list of vec3 must
    // not be empty, because at(0) throws.
    template <class T>
    int AddNumbers(const std::vector<T>& values, const char* type, int componentType = 5126) {
        int view = AddView(values.data(), values.size() * sizeof(T));
        nlohmann::ordered_json accessor = {
            {"bufferView", view}, {"componentType", componentType}, {"count", values.size()}, {"type", type}};
        if constexpr (std::is_same_v<T, glm::vec3>) {
            glm::vec3 low = values.at(0), high = low;
            for (const glm::vec3& v : values) low = glm::min(low, v), high = glm::max(high, v);
            accessor["min"] = {low.x, low.y, low.z};
            accessor["max"] = {high.x, high.y, high.z};
        }
        // The ends of the list stand for its least and greatest value, so plain floats must come
        // in rising order, as the moments of a clip do.
        if constexpr (std::is_same_v<T, float>) {
            accessor["min"] = {values.front()};
            accessor["max"] = {values.back()};
        }
        json["accessors"].push_back(accessor);
        return int(json["accessors"].size()) - 1;
    }
};

static std::vector<glm::vec3> MirrorPoints(std::vector<glm::vec3> points) {
    for (glm::vec3& point : points) point.x = -point.x;
    return points;
}

GltfWriter::GltfWriter() : m_state(std::make_unique<State>()) {
    m_state->json["asset"]["version"] = "2.0";
    m_state->json["scene"] = 0;
    m_state->json["scenes"][0]["nodes"] = nlohmann::json::array();
}
GltfWriter::~GltfWriter() = default;
GltfWriter::GltfWriter(GltfWriter&&) noexcept = default;
GltfWriter& GltfWriter::operator=(GltfWriter&&) noexcept = default;

// The node's index is the count of places so far. It fits the JSON as well, because both lists
// grow here together.
int GltfWriter::AddNode(const std::string& name, int parent, const glm::vec3& position, const glm::quat& rotation) {
    auto& json = m_state->json;
    int index = int(m_state->places.size());
    // A mirror in x keeps turns about x and reverses those about y and z: 90 degrees about y
    // become -90. The JSON takes w last, whatever order glm keeps in memory.
    json["nodes"].push_back({{"name", name},
                             {"translation", {-position.x, position.y, position.z}},
                             {"rotation", {rotation.x, -rotation.y, -rotation.z, rotation.w}}});
    (parent < 0 ? json["scenes"][0]["nodes"] : json["nodes"][size_t(parent)]["children"]).push_back(index);
    // Worlds are worked out once, from the parent's stored world, and stay in the client's space.
    // AddSkin depends on that and mirrors them itself.
    glm::mat4 local = glm::translate(glm::mat4(1), position) * glm::mat4_cast(rotation);
    m_state->places.push_back({parent, parent < 0 ? local : WorldOf(parent) * local});
    return index;
}

glm::mat4 GltfWriter::WorldOf(int node) const {
    return m_state->places.at(size_t(node)).world;
}

// The span looks into the writer's own list, which a later AddMesh may move. Ask for it again
// after adding.
std::span<const GltfWriter::Surface> GltfWriter::Surfaces() const {
    return m_state->surfaces;
}

// A surface that still has material -1 makes at() throw, as the cast turns it into a huge index.
const GltfWriter::Material& GltfWriter::MaterialOf(const Surface& surface) const {
    return m_state->materials.at(size_t(surface.material));
}

// The kept material and its JSON get the same index, so a surface's number serves both MaterialOf
// and the file. The shader's name goes into extras, where glTF leaves room for an application's
// own data.
int GltfWriter::AddMaterial(const Material& material) {
    m_state->materials.push_back(material);
    auto& json = m_state->json;
    nlohmann::ordered_json surface = {
        {"baseColorFactor", {material.color.r, material.color.g, material.color.b, material.color.a}}};
    if (!material.png.empty()) {
        int view = m_state->AddView(material.png.data(), material.png.size());
        json["images"].push_back({{"name", material.name}, {"mimeType", "image/png"}, {"bufferView", view}});
        json["textures"].push_back({{"source", json["images"].size() - 1}});
        surface["baseColorTexture"] = {{"index", json["textures"].size() - 1}};
    }
    json["materials"].push_back(
        {{"name", material.name}, {"pbrMetallicRoughness", surface}, {"extras", {{"shader", material.shader}}}});
    return int(json["materials"].size()) - 1;
}

int GltfWriter::AddSkin(const std::vector<int>& nodes) {
    std::vector<glm::mat4> poses;
    for (int node : nodes) {
        glm::mat4 pose = glm::inverse(WorldOf(node));
        // Mirrors the matrix on both sides by changing the signs in its first row and first
        // column, except where they cross. For an unturned node at x 0.2 the inverse moves by
        // -0.2, and after this by 0.2, which fits the mirrored points.
        for (int i = 1; i < 4; ++i) pose[0][i] = -pose[0][i], pose[i][0] = -pose[i][0];
        poses.push_back(pose);
    }
    auto& json = m_state->json;
    json["skins"].push_back({{"joints", nodes}, {"inverseBindMatrices", m_state->AddNumbers(poses, "MAT4")}});
    return int(json["skins"].size()) - 1;
}

void GltfWriter::AddMesh(int node, const std::vector<Surface>& surfaces, int skin) {
    auto& json = m_state->json;
    m_state->surfaces.insert(m_state->surfaces.end(), surfaces.begin(), surfaces.end());
    nlohmann::ordered_json pieces = nlohmann::json::array();
    for (const Surface& surface : surfaces) {
        nlohmann::ordered_json parts = {{"POSITION", m_state->AddNumbers(MirrorPoints(surface.positions), "VEC3")},
                                        {"NORMAL", m_state->AddNumbers(MirrorPoints(surface.normals), "VEC3")}};
        std::vector<glm::vec2> uvs = surface.uvs;
        // glTF counts v from the top of the picture, the client from the bottom.
        for (glm::vec2& uv : uvs) uv.y = 1 - uv.y;
        if (!uvs.empty()) parts["TEXCOORD_0"] = m_state->AddNumbers(uvs, "VEC2");
        if (!surface.influences.empty()) {
            std::vector<std::array<uint16_t, 4>> bones;
            std::vector<glm::vec4> weights;
            for (const Geometry::Influence& influence : surface.influences) {
                bones.push_back(influence.bones);
                weights.push_back(influence.weights);
            }
            parts["JOINTS_0"] = m_state->AddNumbers(bones, "VEC4", 5123);
            parts["WEIGHTS_0"] = m_state->AddNumbers(weights, "VEC4");
        }
        // Corner numbers are cut to 16 bits, so the points of one surface must be few enough for
        // their numbers to stay below 65535.
        std::vector<uint16_t> corners(surface.corners.begin(), surface.corners.end());
        // Fronts run clockwise in the client and counter-clockwise in glTF, so each triangle swaps
        // its last two corners: 0 1 2 becomes 0 2 1.
        for (size_t i = 0; i + 2 < corners.size(); i += 3) std::swap(corners[i + 1], corners[i + 2]);
        nlohmann::ordered_json piece = {{"attributes", parts},
                                        {"indices", m_state->AddNumbers(corners, "SCALAR", 5123)}};
        if (surface.material >= 0) piece["material"] = surface.material;
        pieces.push_back(piece);
    }
    json["meshes"].push_back({{"primitives", pieces}});
    json["nodes"][size_t(node)]["mesh"] = json["meshes"].size() - 1;
    if (skin >= 0) json["nodes"][size_t(node)]["skin"] = skin;
}

void GltfWriter::AddClip(const std::string& name, bool isLooping, float framesPerSecond,
                         const std::vector<Motion>& motions) {
    auto& json = m_state->json;
    nlohmann::ordered_json samplers = nlohmann::json::array(), channels = nlohmann::json::array();
    std::map<size_t, int> times;  // motions of one length share their moments
    // Frames are evenly spaced from 0: at 30 a second, frame 15 comes at 0.5. The count alone
    // decides the moments, which is why it can be the key for sharing them.
    auto add = [&](int node, const char* what, size_t count, int output) {
        if (!times.contains(count)) {
            std::vector<float> moments;
            for (size_t i = 0; i < count; ++i) moments.push_back(float(i) / framesPerSecond);
            times[count] = m_state->AddNumbers(moments, "SCALAR");
        }
        samplers.push_back({{"input", times[count]}, {"output", output}});
        channels.push_back({{"sampler", samplers.size() - 1}, {"target", {{"node", node}, {"path", what}}}});
    };
    for (const Motion& motion : motions) {
        if (!motion.positions.empty())
            add(motion.node, "translation", motion.positions.size(),
                m_state->AddNumbers(MirrorPoints(motion.positions), "VEC3"));
        if (motion.rotations.empty()) continue;
        std::vector<glm::vec4> turns;
        for (const glm::quat& turn : motion.rotations) turns.push_back({turn.x, -turn.y, -turn.z, turn.w});
        add(motion.node, "rotation", turns.size(), m_state->AddNumbers(turns, "VEC4"));
    }
    json["animations"].push_back(
        {{"name", name}, {"samplers", samplers}, {"channels", channels}, {"extras", {{"loop", isLooping}}}});
}

std::vector<uint8_t> GltfWriter::Write() const {
    // The buffer's length goes into a copy, as the model may still grow after this.
    nlohmann::ordered_json json = m_state->json;
    // A model without numbers has no second part at all.
    if (!m_state->bytes.empty()) json["buffers"][0]["byteLength"] = m_state->bytes.size();
    // Both parts must fill whole groups of four bytes. The text is padded with spaces, which JSON
    // ignores, and the data with zeros.
    std::string text = json.dump();
    while (text.size() % 4) text += ' ';
    std::vector<uint8_t> data = m_state->bytes;
    while (data.size() % 4) data.push_back(0);

    std::vector<uint8_t> file;
    auto number = [&file](size_t value) {
        for (int i = 0; i < 4; ++i) file.push_back(uint8_t(value >> (8 * i)));
    };
    // The total counts the 12 bytes of the header and 8 before each part: 400 bytes of text and
    // 1000 of data give 12 + 8 + 400 + 8 + 1000 = 1428. Numbers are written lowest byte first, as
    // the format demands.
    number(0x46546C67), number(2), number(12 + 8 + text.size() + (data.empty() ? 0 : 8 + data.size()));
    number(text.size()), number(0x4E4F534A);
    file.insert(file.end(), text.begin(), text.end());
    if (data.empty()) return file;
    number(data.size()), number(0x004E4942);
    file.insert(file.end(), data.begin(), data.end());
    return file;
}
