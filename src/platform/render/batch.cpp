/*
 * Gathers quads in one vertex buffer and draws them in runs, one draw call for each. Add reserves
 * a piece's corners and extends the last run or opens a new one, Write hands the corners out to be
 * filled, and Draw sets up the shader, uploads what has changed and draws one run. A run without a
 * material uses a shader built here, which clips with soft edges; one with a material is clipped
 * by the scissor instead. The built shaders and the quad indices are shared by all batches.
 */
#include "platform/render/batch.h"

#include <glm/gtc/matrix_inverse.hpp>

#include "platform/render/gl_state.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"

namespace {

// In one draw call. Drawing in software samples every texture that a shader names, for every pixel: 8 would double the
// time of a full screen, and the calls saved are few.
constexpr size_t MOST_TEXTURES = 4;
constexpr size_t MOST_CLIPS = 3;  // panels within panels

// Each clip area arrives as two rows of a matrix, so that v_clip runs from -1 to 1 across its
// rectangle. The unit is flat because an integer cannot be interpolated between corners.
constexpr const char* BATCH_VERTEX = R"(
in vec2 a_position; in vec2 a_uv; in vec4 a_color; in uint a_unit;
out vec2 v_uv; out vec4 v_color;
uniform mat4 u_viewProjection; uniform mat4 u_model; uniform float u_alpha; uniform vec2 u_uvScale[TEXTURES];
#if TEXTURES > 1
flat out uint v_unit;
#endif
#if CLIPS > 0
out vec2 v_clip[CLIPS]; uniform vec4 u_clipX[CLIPS]; uniform vec4 u_clipY[CLIPS];
#endif
void main() {
    v_color = vec4(a_color.rgb, a_color.a * u_alpha);
#if TEXTURES > 1
    v_unit = a_unit;
    v_uv = a_uv * u_uvScale[a_unit];
#else
    v_uv = a_uv * u_uvScale[0];
#endif
    vec4 position = vec4(a_position, 0.0, 1.0);
#if CLIPS > 0
    for (int i = 0; i < CLIPS; ++i) v_clip[i] = vec2(dot(u_clipX[i], position), dot(u_clipY[i], position));
#endif
    gl_Position = u_viewProjection * (u_model * position);
})";

// One minus the absolute clip position is 0 on an edge of the rectangle and negative outside, so
// the clamp turns what lies outside fully transparent. The fades of nested areas multiply.
constexpr const char* BATCH_FRAGMENT = R"(
in vec2 v_uv; in vec4 v_color; out vec4 color;
uniform sampler2D u_textures[TEXTURES];
#if TEXTURES > 1
flat in uint v_unit;
#endif
#if CLIPS > 0
in vec2 v_clip[CLIPS]; uniform vec2 u_clipEdge[CLIPS];
#endif
vec4 Sample() {  // a texture can only be chosen by a constant
#if TEXTURES > 1
    if (v_unit == 1u) return texture(u_textures[1], v_uv);
#endif
#if TEXTURES > 2
    if (v_unit == 2u) return texture(u_textures[2], v_uv);
#endif
#if TEXTURES > 3
    if (v_unit == 3u) return texture(u_textures[3], v_uv);
#endif
    return texture(u_textures[0], v_uv);
}
void main() {
    color = Sample() * v_color;
#if CLIPS > 0
    for (int i = 0; i < CLIPS; ++i) {
        vec2 inside = (vec2(1.0) - abs(v_clip[i])) * u_clipEdge[i];
        color.a *= clamp(min(inside.x, inside.y), 0.0, 1.0);
    }
#endif
})";

// The batch's shader, built for what a draw call needs and no more: software drawing samples every texture that a
// shader names.
struct BatchShader {
    std::shared_ptr<Shader> shader;
    int viewProjection, model, alpha, uvScale, clipX, clipY, clipEdge;
};

// Needs 1 to MOST_TEXTURES textures and at most MOST_CLIPS clips, as both choose the place in the
// table. A shader is built when its combination is first drawn.
const BatchShader& ShaderFor(size_t textures, size_t clips) {
    static BatchShader s_built[MOST_TEXTURES][MOST_CLIPS + 1];
    BatchShader& built = s_built[textures - 1][clips];
    // A shader that is no longer alive is built anew, and its uniforms are looked up again with
    // it.
    if (built.shader && built.shader->IsAlive()) return built;
    std::string name = fmt::format("Interface/{}/{}", textures, clips);
    std::string settings = fmt::format("#define TEXTURES {}\n#define CLIPS {}\n", textures, clips);
    built.shader = std::make_shared<Shader>(ShaderSource{.name = name,
                                                         .vertex = settings + BATCH_VERTEX,
                                                         .fragment = settings + BATCH_FRAGMENT,
                                                         .blend = Blend::Alpha,
                                                         .cull = Cull::None,
                                                         .testsDepth = false,
                                                         .writesDepth = false,
                                                         .renderQueue = 3000});
    const Shader& shader = *built.shader;
    built.viewProjection = shader.PlaceOf("u_viewProjection");
    built.model = shader.PlaceOf("u_model");
    built.alpha = shader.PlaceOf("u_alpha");
    built.uvScale = shader.PlaceOf("u_uvScale");
    built.clipX = shader.PlaceOf("u_clipX");
    built.clipY = shader.PlaceOf("u_clipY");
    built.clipEdge = shader.PlaceOf("u_clipEdge");
    return built;
}

// The indices of every quad are alike, so all batches share them.
struct QuadIndices {
    GlObject buffer;
    // How many quads the buffer has indices for; it only grows while the buffer lives.
    size_t quads = 0;

    // A vertex array keeps it from then on.
    void Bind() {
        // A new buffer is empty, so the count goes back to 0 and the next Provide fills it.
        if (!buffer.IsAlive()) buffer = GlObject(GlObject::Kind::Buffer), quads = 0;
        // The binding is recorded in the vertex array that is bound now, so the batch's own must
        // be bound first.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffer.Id());
    }

    // With one that has it bound.
    void Provide(size_t needed) {
        if (needed <= quads) return;
        // Half as much again, so that a growing batch does not refill it each time: 10 quads give
        // 4096, 5000 give 7500.
        quads = std::max<size_t>(needed * 3 / 2, 4096);
        std::vector<uint32_t> indices;
        indices.reserve(quads * 6);
        // Two triangles for each quad: the second one has corners 4 to 7 and the indices 4, 5, 6,
        // 4, 6, 7.
        for (uint32_t corner = 0; indices.size() < quads * 6; corner += 4)
            indices.insert(indices.end(), {corner, corner + 1, corner + 2, corner, corner + 2, corner + 3});
        // The buffer keeps its id, so the vertex arrays of other batches see the longer list
        // without being bound anew.
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
    }
};
QuadIndices s_quadIndices;

// The pixels that all clip areas let through: a material of its own knows nothing of soft edges.
void ScissorTo(std::span<const ClipArea> clips, const View& view, const glm::mat4& model) {
    // Starts with the camera's whole part of the screen, which each clip area can only narrow.
    glm::vec2 low(view.pixels.x, view.pixels.y), high = low + glm::vec2(view.pixels.width, view.pixels.height);
    for (const ClipArea& clip : clips) {
        // From the rectangle's own space back to the batch's, then through the model to the
        // camera's clip space.
        glm::mat4 toScreen = view.viewProjection * model * glm::inverse(clip.fromBatch);
        glm::vec2 areaLow(std::numeric_limits<float>::max()), areaHigh(std::numeric_limits<float>::lowest());
        for (glm::vec2 side : {glm::vec2(-1, -1), glm::vec2(-1, 1), glm::vec2(1, 1), glm::vec2(1, -1)}) {
            glm::vec4 corner = toScreen * glm::vec4(clip.center + clip.size * 0.5f * side, 0, 1);
            // The lower bound on w keeps a corner at or behind the camera from dividing by zero or
            // changing sides.
            glm::vec2 fraction = glm::vec2(corner) / std::max(corner.w, 1e-6f) * 0.5f + 0.5f;
            glm::vec2 pixel =
                glm::vec2(view.pixels.x, view.pixels.y) + fraction * glm::vec2(view.pixels.width, view.pixels.height);
            // The scissor is upright, so a turned rectangle is replaced by the box around its four
            // corners.
            areaLow = glm::min(areaLow, pixel);
            areaHigh = glm::max(areaHigh, pixel);
        }
        low = glm::max(low, areaLow);
        high = glm::min(high, areaHigh);
    }
    glm::ivec2 from(glm::round(low)), size = glm::max(glm::ivec2(glm::round(high)) - from, glm::ivec2(0));
    Gl::g_state.SetScissor(glm::ivec4(from, size));
}

}  // namespace

// Piece and run numbers handed out before are void after this; the GL objects stay for the next
// filling.
void Batch::Clear() {
    m_corners.clear();
    m_pieces.clear();
    m_runs.clear();
    m_isChanged = true;
}

// Returns the piece's number for Fits and Write. Count and room must be whole quads, multiples of
// 4, because the indices step by four corners. Until they are written, the corners all lie at one
// point and cover nothing.
int Batch::Add(std::shared_ptr<Texture> texture, std::shared_ptr<Material> material, size_t count, size_t room) {
    room = std::max(count, room);
    bool fits = !m_runs.empty() && m_runs.back().material == material;
    size_t unit = 0;
    if (fits) {
        // Only the last run can take the piece; joining an earlier one would change the order of
        // drawing.
        auto& textures = m_runs.back().textures;
        unit = size_t(std::ranges::find(textures, texture) - textures.begin());
        // Not found, so the texture needs a unit of its own. Without a material, textures A, B, A
        // get units 0, 1, 0 in one run; a fifth different one opens a new run at unit 0.
        if (unit == textures.size()) {
            // A material of its own has one texture.
            fits = !material && unit < MOST_TEXTURES;
            if (fits) textures.push_back(texture);
        }
    }
    if (!fits) {
        unit = 0;
        m_runs.push_back({std::move(material), {std::move(texture)}, uint32_t(m_corners.size()), 0});
    }
    m_pieces.push_back({uint32_t(m_corners.size()), uint32_t(room), 0, uint32_t(unit)});
    // This may move all corners, so a span from an earlier Write must not be used after it.
    m_corners.resize(m_corners.size() + room);
    m_runs.back().count += uint32_t(room);
    m_isChanged = true;
    return int(m_pieces.size()) - 1;
}

// The span points into m_corners and is to be filled before the next Draw, which uploads it.
std::span<QuadCorner> Batch::Write(int number, size_t count) {
    Piece& piece = m_pieces[size_t(number)];
    QuadCorner* corners = &m_corners[piece.first];
    // What it no longer uses collapses to a point.
    for (size_t i = count; i < piece.used; ++i) corners[i] = {};
    // The unit is set before the caller gets the corners, so the caller fills in the other fields
    // and leaves this one alone.
    for (size_t i = 0; i < count; ++i) corners[i].unit = piece.unit;
    // Remembered for the next Write: going from 8 corners to 4 resets the last 4, while the room
    // stays 8.
    piece.used = uint32_t(count);
    m_isChanged = true;
    return {corners, count};
}

void Batch::Upload() {
    if (!m_array.IsAlive()) {
        m_array = GlObject(GlObject::Kind::VertexArray);
        m_buffer = GlObject(GlObject::Kind::Buffer);
        // The new buffer holds nothing yet, even if the corners have not changed since the last
        // upload.
        m_isChanged = true;
        Gl::g_state.BindVertexArray(m_array.Id());
        s_quadIndices.Bind();
        glBindBuffer(GL_ARRAY_BUFFER, m_buffer.Id());
        auto field = [](VertexPart part, int count, GLenum type, GLboolean isFraction, size_t offset) {
            glEnableVertexAttribArray(GLuint(part));
            glVertexAttribPointer(GLuint(part), count, type, isFraction, sizeof(QuadCorner),
                                  reinterpret_cast<const void*>(offset));
        };
        field(VertexPart::Position, 2, GL_FLOAT, GL_FALSE, offsetof(QuadCorner, position));
        field(VertexPart::Uv, 2, GL_FLOAT, GL_FALSE, offsetof(QuadCorner, uv));
        // Four bytes become fractions, 255 being 1.0.
        field(VertexPart::Color, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(QuadCorner, color));
        glEnableVertexAttribArray(GLuint(VertexPart::Unit));
        // The integer variant, since the shader declares a_unit as uint; the other call would
        // convert it to float.
        glVertexAttribIPointer(GLuint(VertexPart::Unit), 1, GL_UNSIGNED_INT, sizeof(QuadCorner),
                               reinterpret_cast<const void*>(offsetof(QuadCorner, unit)));
    }
    Gl::g_state.BindVertexArray(m_array.Id());
    // Comes after the array is bound, as it fills whichever index buffer that array holds.
    s_quadIndices.Provide(m_corners.size() / 4);
    if (!m_isChanged) return;
    m_isChanged = false;
    // All of it at once into fresh memory: the device may still draw the last frame from the old one.
    glBindBuffer(GL_ARRAY_BUFFER, m_buffer.Id());
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(m_corners.size() * sizeof(QuadCorner)), m_corners.data(), GL_STREAM_DRAW);
}

void Batch::Draw(int number, const View& view, const glm::mat4& model, float alpha, std::span<const ClipArea> clips) {
    const Run& run = m_runs[size_t(number)];
    // Keeps the last ones: of five areas the first two are dropped.
    if (clips.size() > MOST_CLIPS) clips = clips.last(MOST_CLIPS);
    if (run.material) {
        auto texture = run.textures[0];
        // Runs may share a material and differ in texture, so it is set at each draw.
        if (texture && run.material->MainTexture() != texture) run.material->SetMainTexture(texture);
        // Leaving before Upload loses nothing: m_isChanged stays set for the next run that is
        // drawn.
        if (!run.material->Use()) return;
        const Shader& shader = *run.material->GetShader();
        shader.Set(shader.PlaceOf("u_viewProjection"), view.viewProjection);
        shader.Set(shader.PlaceOf("u_model"), model);
        shader.Set(shader.PlaceOf("u_alpha"), alpha);
        glm::vec2 scale = texture ? texture->UvScale() : glm::vec2(1);
        shader.Set(shader.PlaceOf("u_uvScale"), std::span<const glm::vec2>(&scale, 1));
        if (!clips.empty()) ScissorTo(clips, view, model);
    } else {
        const BatchShader& built = ShaderFor(run.textures.size(), clips.size());
        const Shader& shader = *built.shader;
        shader.Use();
        shader.Set(built.viewProjection, view.viewProjection);
        shader.Set(built.model, model);
        shader.Set(built.alpha, alpha);
        glm::vec2 scales[MOST_TEXTURES];
        for (size_t unit = 0; unit < run.textures.size(); ++unit) {
            // White leaves the corner colour as it is, so a piece without a texture shows plain
            // colour.
            const Texture& texture = run.textures[unit] ? *run.textures[unit] : *Texture::White();
            scales[unit] = texture.UvScale();
            Gl::g_state.BindTexture(int(unit), texture.Id());
        }
        shader.Set(built.uvScale, std::span<const glm::vec2>(scales, run.textures.size()));
        if (!clips.empty()) {
            glm::vec4 x[MOST_CLIPS], y[MOST_CLIPS];
            glm::vec2 edge[MOST_CLIPS];
            for (size_t i = 0; i < clips.size(); ++i) {
                // To -1..1 across the rectangle; the softness becomes how steeply it fades towards the edge.
                const ClipArea& clip = clips[i];
                // Keeps an area without width or height from dividing by zero.
                glm::vec2 half = glm::max(clip.size * 0.5f, glm::vec2(1e-4f));
                // GLM stores columns; transposed, rows[0] and rows[1] give x and y in the
                // rectangle's space as dot products with the position.
                glm::mat4 rows = glm::transpose(clip.fromBatch);
                // With center 50 and size 100, half is 50: x = 100 gives 100 / 50 - 50 / 50 = 1,
                // and x = 0 gives -1.
                x[i] = rows[0] / half.x - glm::vec4(0, 0, 0, clip.center.x / half.x);
                y[i] = rows[1] / half.y - glm::vec4(0, 0, 0, clip.center.y / half.y);
                // With half 50 and softness 10 this is 5: a point 5 units inside the edge lies at
                // 0.9, so its alpha is 0.1 * 5 = 0.5. Without softness the factor is so large that
                // the edge is hard.
                edge[i] = {clip.softness.x > 0 ? half.x / clip.softness.x : 1e5f,
                           clip.softness.y > 0 ? half.y / clip.softness.y : 1e5f};
            }
            shader.Set(built.clipX, std::span<const glm::vec4>(x, clips.size()));
            shader.Set(built.clipY, std::span<const glm::vec4>(y, clips.size()));
            shader.Set(built.clipEdge, std::span<const glm::vec2>(edge, clips.size()));
        }
    }
    Upload();
    // Corners become indices, six for every four, and the offset is in bytes: a run from corner 8
    // starts at index 12, byte 48.
    glDrawElements(GL_TRIANGLES, GLsizei(run.count / 4 * 6), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(uintptr_t(run.first) / 4 * 6 * 4));
    // Otherwise the scissor would also cut whatever is drawn next.
    if (run.material && !clips.empty()) Gl::g_state.SetScissor({});
}
