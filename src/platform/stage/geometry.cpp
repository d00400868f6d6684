/*
 * Keeps a mesh's points, triangles and bones in main memory and packs them for the graphics side
 * on demand. The setters replace whole lists and mark points or triangles as new; Uploaded goes by
 * these two marks, weaves the lists into one vertex for each point and sends just what has
 * changed. Skinning renumbers the bones: the place of a bone in the sorted list of used ones is
 * the number that points carry, so whoever hands over bones for drawing has to go by the same
 * list.
 */
#include "platform/stage/geometry.h"

#include "platform/render/image.h"
#include "platform/scene/entity.h"
#include "platform/stage/stage_vertex.h"

std::span<const VertexField> StageVertex::Fields() {
    using Type = VertexField::Type;
    // Colours and weights are bytes that stand for 0 to 1, joints are plain whole numbers. The
    // list is static because the returned span merely points at it.
    static const VertexField fields[] = {
        {VertexPart::Position, 3, Type::Float, offsetof(StageVertex, position)},
        {VertexPart::Normal, 3, Type::Float, offsetof(StageVertex, normal)},
        {VertexPart::Color, 4, Type::Fraction8, offsetof(StageVertex, color)},
        {VertexPart::Uv, 2, Type::Float, offsetof(StageVertex, uv)},
        {VertexPart::Uv2, 2, Type::Float, offsetof(StageVertex, uv2)},
        {VertexPart::Joints, 4, Type::Integer8, offsetof(StageVertex, joints)},
        {VertexPart::Weights, 4, Type::Fraction8, offsetof(StageVertex, weights)},
    };
    return fields;
}

Geometry::Geometry(std::string name) : m_name(std::move(name)) {}
Geometry::~Geometry() = default;

void Geometry::Clear() {
    m_positions.clear();
    m_normals.clear();
    m_colors.clear();
    m_uvs.clear();
    m_uvs2.clear();
    m_triangles.clear();
    m_parts.clear();
    m_influences.clear();
    m_bindPoses.clear();
    m_usedBones.clear();
    m_center = glm::vec3(0);
    m_radius = 0;
    m_hasNewPoints = m_hasNewTriangles = true;
}

// The bounds are a ball round the middle of the box: points (0, 0, 0) and (2, 4, 4) give the
// centre (1, 2, 2) and the radius 6 / 2 = 3. Without points both are zero.
void Geometry::SetPositions(std::vector<glm::vec3> positions) {
    if (positions.size() != m_positions.size()) m_hasNewTriangles = true;  // they are checked against the points
    m_positions = std::move(positions);
    m_hasNewPoints = true;
    glm::vec3 low(0), high(0);
    // Starting at a real point keeps the origin from widening the box.
    if (!m_positions.empty()) low = high = m_positions[0];
    for (const glm::vec3& point : m_positions) low = glm::min(low, point), high = glm::max(high, point);
    m_center = (low + high) * 0.5f;
    m_radius = glm::length(high - low) * 0.5f;
}

void Geometry::SetNormals(std::vector<glm::vec3> normals) {
    m_normals = std::move(normals);
    m_hasNewPoints = true;
}

void Geometry::SetColors(std::vector<Color> colors) {
    m_colors = std::move(colors);
    m_hasNewPoints = true;
}

void Geometry::SetUvs(std::vector<glm::vec2> uvs) {
    m_uvs = std::move(uvs);
    m_hasNewPoints = true;
}

void Geometry::SetUvs2(std::vector<glm::vec2> uvs) {
    m_uvs2 = std::move(uvs);
    m_hasNewPoints = true;
}

void Geometry::SetTriangles(std::vector<uint32_t> corners, std::vector<Part> parts) {
    m_triangles = std::move(corners);
    m_parts = std::move(parts);
    if (m_parts.empty()) m_parts.push_back({0, m_triangles.size()});
    m_hasNewTriangles = true;
}

// Checks come before changes, so a throw leaves the old skin in place. Influences on bones 7, 2
// and 7 make the used list 2, 7, and bone 7 reaches the device as number 1.
void Geometry::SetSkin(std::vector<Influence> influences, std::vector<glm::mat4> bindPoses) {
    std::vector<uint16_t> used;
    std::vector<bool> isUsed(bindPoses.size());
    for (const Influence& influence : influences) {
        for (int i = 0; i < 4; ++i) {
            // A bone without weight moves nothing, so its number isn't checked and doesn't count
            // towards the limit.
            if (influence.weights[i] <= 0) continue;
            uint16_t bone = influence.bones[size_t(i)];
            if (bone >= bindPoses.size())
                throw Error(fmt::format("mesh \"{}\" follows bone {} of {}", m_name, bone, bindPoses.size()));
            if (!isUsed[bone]) used.push_back(bone);
            isUsed[bone] = true;
        }
    }
    if (used.size() > MAX_BONES)
        throw Error(fmt::format("mesh \"{}\" follows {} bones, {} are possible", m_name, used.size(), MAX_BONES));
    std::ranges::sort(used);
    m_influences = std::move(influences);
    m_usedBones = std::move(used);
    m_bindPoses.clear();
    for (const glm::mat4& pose : bindPoses) {
        // glm stores columns; transposed, they are the rows that a bind pose keeps.
        glm::mat4 rows = glm::transpose(pose);
        m_bindPoses.push_back({rows[0], rows[1], rows[2]});
    }
    m_hasNewPoints = true;
}

// Four weights as bytes that add up to the whole, or the point would shrink towards the origin.
static void PackInfluence(const Geometry::Influence& from, std::span<const uint8_t> places, StageVertex& to) {
    float total = 0;
    for (int i = 0; i < 4; ++i) total += std::max(from.weights[i], 0.f);
    if (total <= 0) return;
    int rest = 255;
    size_t heaviest = 0;
    for (size_t i = 0; i < 4; ++i) {
        float weight = std::max(from.weights[int(i)], 0.f) / total;
        to.weights[i] = uint8_t(weight * 255 + 0.5f);
        // SetSkin doesn't check bones without weight, so their numbers mustn't be looked up.
        to.joints[i] = weight > 0 ? places[from.bones[i]] : 0;
        rest -= to.weights[i];
        if (to.weights[i] > to.weights[heaviest]) heaviest = i;
    }
    // Rounding can miss the whole: four weights of 0.25 become 64 each, 256 together, and the
    // first gives up 1. On the heaviest the correction shows least.
    to.weights[heaviest] = uint8_t(to.weights[heaviest] + rest);
}

const Mesh& Geometry::Uploaded() const {
    if (m_mesh && !m_mesh->IsAlive()) m_mesh = nullptr;
    if (!m_mesh) {
        m_mesh = std::make_unique<Mesh>(StageVertex::Fields(), int(sizeof(StageVertex)));
        // A new mesh holds nothing yet, so both kinds go over again from the lists kept here.
        m_hasNewPoints = m_hasNewTriangles = true;
    }
    if (m_hasNewPoints) {
        size_t count = m_positions.size();
        std::vector<StageVertex> vertices(count);
        std::vector<uint8_t> places(m_bindPoses.size());
        for (size_t i = 0; i < m_usedBones.size(); ++i) places[m_usedBones[i]] = uint8_t(i);
        for (size_t i = 0; i < count; ++i) vertices[i].position = m_positions[i];
        for (size_t i = 0; i < std::min(count, m_normals.size()); ++i) vertices[i].normal = m_normals[i];
        for (size_t i = 0; i < std::min(count, m_colors.size()); ++i) vertices[i].color = PackColor(m_colors[i]);
        for (size_t i = 0; i < std::min(count, m_uvs.size()); ++i) vertices[i].uv = m_uvs[i];
        for (size_t i = 0; i < std::min(count, m_uvs2.size()); ++i) vertices[i].uv2 = m_uvs2[i];
        for (size_t i = 0; i < std::min(count, m_influences.size()); ++i)
            PackInfluence(m_influences[i], places, vertices[i]);
        m_mesh->SetVertices(vertices.data(), count, m_isChangedOften);
        m_hasNewPoints = false;
    }
    if (m_hasNewTriangles) {
        // A corner beyond the points would make the device read what isn't there.
        bool isSound = std::ranges::all_of(m_triangles, [this](uint32_t i) { return i < m_positions.size(); });
        m_mesh->SetIndices(isSound ? std::span<const uint32_t>(m_triangles) : std::span<const uint32_t>());
        // Refused triangles stay marked as new, so the next call tries them again, for instance
        // after more positions were set.
        m_hasNewTriangles = !isSound;
    }
    return *m_mesh;
}
