/*
 * Fills the shader inputs that aren't a material's own and issues the draw calls. Both forms of
 * Draw go through Prepare, which makes the material current, finds the shader's cached places and
 * sets camera, bones, lights and light map where the shader has them; the mesh is drawn only if
 * that succeeds. The caches are unguarded statics, so drawing has to stay on one thread.
 */
#include "platform/stage/painter.h"

#include "platform/render/camera.h"
#include "platform/render/gl_state.h"
#include "platform/render/material.h"
#include "platform/render/mesh.h"
#include "platform/stage/geometry.h"
#include "platform/stage/light.h"

namespace Painter {

// Where a shader keeps what the drawing code fills, looked up once.
struct Places {
    std::shared_ptr<Shader> shader;
    int bones, model, viewProjection, view, eye;
    int ambient, sunColor, sunDirection, lampPositions, lampColors, lampDirections;
    int lightMapUnit, lightMapPlace;
};

// The braces fill Places by position, so a new member needs its lookup at the same spot here.
// Prepare takes a negative number as absent.
static Places FindPlaces(const std::shared_ptr<Shader>& shader) {
    auto at = [&shader](const char* name) { return shader->PlaceOf(name); };
    auto unit = [&shader](const char* name) {
        const Shader::Property* property = shader->FindProperty(name);
        return property ? property->unit : -1;
    };
    return {shader,
            at("u_bones"),
            at("u_model"),
            at("u_viewProjection"),
            at("u_view"),
            at("u_eye"),
            at("u_ambient"),
            at("u_sunColor"),
            at("u_sunDirection"),
            at("u_lampPositions"),
            at("u_lampColors"),
            at("u_lampDirections"),
            unit("u_lightMap"),
            at("u_lightMapPlace")};
}

// The reference points into a vector that changes at the next unknown shader, so it is good for
// one draw and must not be kept.
static const Places& PlacesOf(const std::shared_ptr<Shader>& shader) {
    static std::vector<Places> known;
    for (const Places& places : known)
        if (places.shader == shader) return places;
    std::erase_if(known, [](const Places& places) { return !places.shader->IsAlive(); });
    return known.emplace_back(FindPlaces(shader));
}

static void SetLightMap(const Places& places, const LightMapPlace& place) {
    const std::vector<Lighting::LightMap>& maps = Lighting::LightMaps();
    std::shared_ptr<Texture> map;
    // An index of -1, one past the end or an empty entry leads to the white texture, so the unit
    // doesn't keep an earlier draw's picture.
    if (place.index >= 0 && size_t(place.index) < maps.size()) map = maps[size_t(place.index)].color;
    Gl::g_state.BindTexture(places.lightMapUnit, (map ? *map : *Texture::White()).Id());
    places.shader->Set(places.lightMapPlace, place.scaleOffset);
}

static void SetLights(const Places& places) {
    const Light::Rig& rig = Light::CurrentRig();
    const Shader& shader = *places.shader;
    shader.Set(places.ambient, rig.ambient);
    shader.Set(places.sunColor, rig.sunColor);
    shader.Set(places.sunDirection, rig.sunDirection);
    shader.Set(places.lampPositions, std::span<const glm::vec4>(rig.positions));
    shader.Set(places.lampColors, std::span<const glm::vec4>(rig.colors));
    shader.Set(places.lampDirections, std::span<const glm::vec4>(rig.directions));
}

// glm stores columns, so the transpose gives rows; the fourth, 0 0 0 1 for such matrices, is left
// out. A shift by (5, 6, 7) becomes (1, 0, 0, 5), (0, 1, 0, 6), (0, 0, 1, 7).
BoneRows ToRows(const glm::mat4& matrix) {
    glm::mat4 rows = glm::transpose(matrix);
    return {rows[0], rows[1], rows[2]};
}

bool IsInPicture(const View& view, const glm::vec3& center, float radius) {
    // Each side of the picture is a plane: the centre's distance from it tells.
    glm::mat4 rows = glm::transpose(view.viewProjection);
    for (int axis = 0; axis < 3; ++axis) {
        for (float sign : {1.f, -1.f}) {
            glm::vec4 plane = rows[3] + rows[axis] * sign;
            // The plane isn't normalized, so the radius is scaled by the normal's length instead:
            // with length 2 and radius 3 the ball is out below -6. One near a corner may pass all
            // six tests and still be outside.
            if (glm::dot(plane, glm::vec4(center, 1)) < -radius * glm::length(glm::vec3(plane))) return false;
        }
    }
    return true;
}

// The same for all that one picture holds, so it is worked out once for it. A camera's projection doesn't turn
// anything: no two views share the matrix with it.
static const glm::mat4& ViewMatrixOf(const View& view) {
    static glm::mat4 s_viewProjection(0), s_view(1);
    if (s_viewProjection != view.viewProjection) {
        s_viewProjection = view.viewProjection;
        s_view = view.camera->ViewMatrix();
    }
    return s_view;
}

static bool Prepare(const Material& material, const View& view, std::span<const BoneRows> bones,
                    const LightMapPlace& lightMap) {
    // Use comes before the uniforms because they go to the current program. Bones must not be
    // empty: the model matrix is read from the first.
    if (bones.empty() || !material.Use()) return false;
    const Places& places = PlacesOf(material.GetShader());
    const Shader& shader = *places.shader;
    shader.Set(places.viewProjection, view.viewProjection);
    if (places.view >= 0) shader.Set(places.view, ViewMatrixOf(view));
    if (places.eye >= 0) shader.Set(places.eye, glm::vec4(view.position, 1));
    if (places.bones >= 0) shader.Set(places.bones, std::span(bones[0].data(), bones.size() * 3));
    if (places.model >= 0)
        shader.Set(places.model, glm::transpose(glm::mat4(bones[0][0], bones[0][1], bones[0][2], {0, 0, 0, 1})));
    if (places.ambient >= 0) SetLights(places);
    if (places.lightMapUnit >= 0) SetLightMap(places, lightMap);
    return true;
}

void Draw(const Geometry& geometry, size_t part, const Material& material, const View& view,
          std::span<const BoneRows> bones, const LightMapPlace& lightMap) {
    const Geometry::Part& triangles = geometry.Parts()[part];
    const Mesh& mesh = geometry.Uploaded();
    // A part that reaches past the uploaded indices is skipped: first 300 and count 60 need 360 of
    // them.
    if (!triangles.count || triangles.first + triangles.count > mesh.IndexCount()) return;
    if (Prepare(material, view, bones, lightMap)) mesh.Draw(triangles.first, triangles.count);
}

void Draw(const Mesh& mesh, const Material& material, const View& view) {
    static const BoneRows still = ToRows(glm::mat4(1));
    if (Prepare(material, view, {&still, 1}, {})) mesh.Draw();
}

}  // namespace Painter
