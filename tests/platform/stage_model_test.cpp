/*
 * Loads models from bytes in memory, creates scene objects from them and checks where their points
 * and bones end up. For skinned meshes, PointOf works out on the CPU where the current bones take
 * a point, so bindings can be checked without drawing. Other tests damage a model's bytes and
 * expect a clean refusal, or look at how copies share materials, which shaders can be found by
 * name and how many bones a shape may use.
 */
#include <gtest/gtest.h>

#include <glm/gtc/matrix_transform.hpp>
#include <random>

#include "figures/gltf_writer.h"
#include "platform/render/window.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "platform/stage/mesh_renderer.h"
#include "platform/stage/model.h"
#include "platform/stage/skinned_renderer.h"
#include "support/dressed_figure.h"

namespace {

// A node below another, turned by 90 degrees about y, with one triangle that faces the viewer of the file's space.
const std::string TURNED_MODEL = R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}],
 "nodes": [{"name": "Outer", "translation": [1, 2, 3], "rotation": [0, 0.70710678, 0, 0.70710678], "children": [1]},
           {"name": "Inner", "translation": [0, 0, 5], "mesh": 0}],
 "meshes": [{"primitives": [{"attributes": {"POSITION": 0}}]}],
 "accessors": [{"bufferView": 0, "componentType": 5126, "count": 3, "type": "VEC3", "min": [0, 0, 0], "max": [1, 1, 0]}],
 "bufferViews": [{"buffer": 0, "byteOffset": 0, "byteLength": 36}],
 "buffers": [{"byteLength": 36, "uri": "data:application/octet-stream;base64,AAAAAAAAAAAAAAAAAACAPwAAAAAAAAAAAAAAAAAAgD8AAAAA"}]})";

// The name given here is the one that NamesDamagedModels looks for in the error messages.
std::shared_ptr<Model> LoadText(const std::string& text) {
    return Model::Load({reinterpret_cast<const uint8_t*>(text.data()), text.size()}, "props/box");
}

void ExpectNear(const glm::vec3& a, const glm::vec3& b) {
    EXPECT_LT(glm::distance(a, b), 1e-4f) << fmt::format("({}, {}, {}) and ({}, {}, {})", a.x, a.y, a.z, b.x, b.y, b.z);
}

// Where the bones take a point of the mesh.
glm::vec3 PointOf(SkinnedRenderer& mesh, size_t index) {
    std::span<const Painter::BoneRows> pose = mesh.ComputePose();
    const Geometry::Influence& influence = mesh.Shape()->Influences()[index];
    // The fourth number is 1 so that the shift in each row of the bone counts along with the turn.
    glm::vec4 point(mesh.Shape()->Positions()[index], 1);
    glm::vec3 result(0);
    for (int i = 0; i < 4; ++i) {
        // An unused slot may hold a bone that isn't in the list of used ones, and the search below
        // would then run to its end.
        if (influence.weights[i] <= 0) continue;
        // Influences number the bones of the whole skin, but the pose has rows only for those in
        // UsedBones. The bone's place in that list is also its place in the pose.
        size_t place = size_t(std::ranges::find(mesh.Shape()->UsedBones(), influence.bones[size_t(i)]) -
                              mesh.Shape()->UsedBones().begin());
        for (int row = 0; row < 3; ++row)
            result[row] += influence.weights[i] * glm::dot(pose[place][size_t(row)], point);
    }
    return result;
}

class StageModel : public testing::Test {
protected:
    void SetUp() override { Engine::Clear(); }
    void TearDown() override { Engine::Clear(); }
};

}  // namespace

// The file's space is right-handed and ours is left-handed, and loading mirrors x to get from one
// to the other: (1, 2, 3) becomes (-1, 2, 3).
TEST_F(StageModel, TurnsTheFilesSpaceIntoOurs) {
    std::shared_ptr<Model> model = LoadText(TURNED_MODEL);
    SceneObject& copy = model->Create();
    SceneObject& outer = *copy.FindChild("Outer");
    ExpectNear(outer.Position(), {-1, 2, 3});
    // Whoever faces the file's +x stands in front of our -x.
    ExpectNear(outer.Forward(), {-1, 0, 0});
    // In the file the quarter turn carries Inner's (0, 0, 5) over to +x, which puts it at (6, 2,
    // 3). Mirrored, that is (-6, 2, 3).
    SceneObject& inner = *copy.FindChild("Outer/Inner");
    ExpectNear(inner.Position(), {-6, 2, 3});

    const Geometry& shape = *inner.Get<MeshRenderer>()->Shape();
    const std::vector<uint32_t>& t = shape.Triangles();
    ASSERT_EQ(t.size(), 3u);
    const std::vector<glm::vec3>& p = shape.Positions();
    // Mirroring alone turns a triangle's winding round and would leave it facing -z. Two corners
    // have to change places as well for it to go on facing +z.
    ExpectNear(glm::cross(p[t[1]] - p[t[0]], p[t[2]] - p[t[0]]), {0, 0, 1});
}

// At rest, what a bone does and the inverse of its rest pose must cancel out. The crooked
// rotations make sure that this isn't true just by luck.
TEST_F(StageModel, BonesAtRestLeaveEveryPointInItsPlace) {
    GltfWriter file;
    int hip = file.AddNode("Hip", -1, {0.3f, 1, 0.2f}, FromEuler({20, 130, -40}));
    int knee = file.AddNode("Knee", hip, {0, -0.5f, 0.1f}, FromEuler({-70, 10, 35}));
    GltfWriter::Surface surface;
    surface.positions = {{0.1f, 0.9f, 0.3f}, {-0.4f, 0.2f, 0}, {0.5f, 0.1f, -0.3f}};
    surface.normals = std::vector<glm::vec3>(3, {0, 1, 0});
    surface.corners = {0, 1, 2};
    // The first point hangs on the hip alone, the second on both bones by a quarter and three
    // quarters, and the third on the knee alone.
    surface.influences = {{{0}, {1, 0, 0, 0}}, {{0, 1}, {0.25f, 0.75f, 0, 0}}, {{1}, {1, 0, 0, 0}}};
    // The mesh's own node stands far off at (7, 7, 7). That must not shift the points, since the
    // bones alone place a skinned mesh.
    file.AddMesh(file.AddNode("Leg", -1, {7, 7, 7}), {surface}, file.AddSkin({hip, knee}));
    std::shared_ptr<Model> model = Model::Load(file.Write(), "leg");
    SkinnedRenderer& mesh = *model->Create().GetInChildren<SkinnedRenderer>();
    for (size_t i = 0; i < 3; ++i) ExpectNear(PointOf(mesh, i), surface.positions[i]);

    // A turn of the hip carries all of it along.
    SceneObject& bone = *mesh.Bones()[0];
    // The third point belongs to the knee, so it follows the hip only through the knee's place
    // below it. It has to swing round the hip by the same quarter turn.
    glm::vec3 before = PointOf(mesh, 2) - bone.Position();
    glm::quat turn = FromEuler({0, 90, 0});
    bone.SetRotation(turn * bone.Rotation());
    ExpectNear(PointOf(mesh, 2), bone.Position() + turn * before);
}

TEST_F(StageModel, BindsAnotherModelsMeshBoneByBone) {
    DressedFigure figure{&Model::Load(Figures::Skeleton({}), "skeleton")->Create(), nullptr};
    SceneObject& body = *figure.body;
    // Changes the case of a bone's name, so that the binding below only finds it if case doesn't
    // matter.
    Skeleton::FindBone(body, "Bip01 Head")->SetName("BIP01 head");
    SceneObject& hair = Model::Load(Figures::Part({}, Figures::PartKind::Hair), "hair")->Create(&body);
    SkinnedRenderer& mesh = *hair.GetInChildren<SkinnedRenderer>();
    ASSERT_EQ(mesh.Bones().size(), 60u);

    // An empty place stays empty, and a bone that the body lacks stays the model's own.
    std::vector<Ref<SceneObject>> bones = mesh.Bones();
    // Takes the bone out of place 3 and makes it the root in one go. Place 3 is now empty, but the
    // root still has to be bound by its name.
    mesh.SetRootBone(std::exchange(bones[3], nullptr));  // a root bone need not move any point
    std::string root = mesh.RootBone()->Name();
    Ref<SceneObject> ribbon = Scene::Create("Ribbon", bones[8].Get());
    // The body has no bone of this name, so this one can't be replaced.
    bones[9] = ribbon;
    mesh.SetBones(bones);
    // Returns how many bones found no partner. That is the ribbon alone: the empty place 3 isn't
    // counted.
    EXPECT_EQ(mesh.BindTo(*body.FindChild("Bip01")), 1);
    EXPECT_FALSE(mesh.Bones()[3]);
    EXPECT_EQ(mesh.Bones()[9], ribbon);
    Ref<SceneObject> head = Skeleton::FindBone(body, "bip01 HEAD");
    EXPECT_EQ(mesh.Bones()[6], head);
    EXPECT_EQ(mesh.RootBone(), Skeleton::FindBone(body, root));

    glm::vec3 before = PointOf(mesh, 0);
    // The shift is along the world's axes, not the bone's, so the point moves by just (0.5, 0, 0)
    // however the head is turned.
    head->Translate({0.5f, 0, 0}, false);
    ExpectNear(PointOf(mesh, 0), before + glm::vec3(0.5f, 0, 0));
    // The last row of the ponytail followed the bones that went with the first skeleton.
    Scene::Destroy(hair.FindChild("Bip01"));
    // After this step the reference to the destroyed ribbon reads as empty. ComputePose must cope
    // with that, though points still hang on the bone.
    Engine::Step();
    EXPECT_FALSE(mesh.Bones()[9]);
    mesh.ComputePose();
    EXPECT_EQ(Skeleton::FindBone(body, ""), nullptr);
}

TEST_F(StageModel, NamesDamagedModels) {
    // Changes the first place where the piece occurs in a fresh copy of the text. The check tells
    // which piece is missing if the model's text has been edited.
    auto change = [](std::string from, const std::string& to) {
        std::string text = TURNED_MODEL;
        size_t place = text.find(from);
        EXPECT_NE(place, text.npos) << from;
        return text.replace(place, from.size(), to);
    };
    // Each case breaks one thing in a model that is otherwise whole. Four points need 4 * 12 = 48
    // bytes where there are 36, and 4000000000 of them need more than 32 bits can count. An offset
    // of 30 leads to byte 66. A node that is its own child would be walked for ever.
    const std::pair<const char*, std::string> cases[] = {
        {"no model at all", "PK\x03\x04 something else"},
        {"half a text", TURNED_MODEL.substr(0, 300)},
        {"more points than bytes", change("\"count\": 3", "\"count\": 4")},
        {"a huge count", change("\"count\": 3", "\"count\": 4000000000")},
        {"a mesh that isn't there", change("\"mesh\": 0", "\"mesh\": 3")},
        {"a node below itself", change("\"children\": [1]", "\"children\": [0]")},
        {"points without a place", change("\"POSITION\": 0", "\"POSITION\": 9")},
        {"flat points", change("VEC3", "VEC2")},
        {"bytes from beyond", change("\"byteOffset\": 0", "\"byteOffset\": 30")},
    };
    for (const auto& [what, text] : cases) {
        try {
            LoadText(text);
            ADD_FAILURE() << what << " was taken for a model";
        } catch (const std::exception& error) {
            EXPECT_NE(std::string(error.what()).find("props/box"), std::string::npos) << what << ": " << error.what();
        }
    }
}

// Whatever bytes arrive: a model or an error, and never more.
TEST_F(StageModel, SurvivesAnyDamage) {
    // The fixed seed damages the same bytes in each run, so a failure can be repeated.
    std::mt19937 random(7);
    std::vector<uint8_t> good[] = {Figures::Part({}, Figures::PartKind::Shoes), Figures::Clip({}, "Walk")};
    int refused = 0;
    for (int i = 0; i < 1500; ++i) {
        std::vector<uint8_t> bytes = good[i % 2];
        // In a binary glTF the length of the JSON text is stored from byte 12 on, lowest byte
        // first, and the text starts at byte 20. A text of 1000 bytes has 232 and 3 there: 20 +
        // 232 + 3 * 256 = 1020 is where it ends. Two bytes are enough for texts below 65536.
        size_t text = 20 + size_t(bytes[12]) + size_t(bytes[13]) * 256;
        // One to four bytes are overwritten. In two of three rounds they lie in the header or the
        // text, where they upset the structure; otherwise they may fall anywhere, the points
        // included.
        for (int hits = 1 + i % 4; hits > 0; --hits)
            bytes[random() % (i % 3 ? text : bytes.size())] = uint8_t(random());
        // Every fifth round also cuts the file short, possibly down to nothing.
        if (i % 5 == 0) bytes.resize(random() % bytes.size());
        try {
            std::shared_ptr<Model> model = Model::Load(bytes, "damaged");
            // A model that was taken must be usable too, so its objects are created and its bones
            // worked out.
            for (Ref<SkinnedRenderer> mesh : model->Create().GetAllInChildren<SkinnedRenderer>()) mesh->ComputePose();
        } catch (const Error&) {
            ++refused;
        }
        Engine::Clear();
    }
    // Makes sure that the damage does reach the loader's checks and isn't mostly harmless.
    EXPECT_GT(refused, 500);
}

// Both copies come from one model and hold the same material objects until a renderer asks for its
// own.
TEST_F(StageModel, KeepsMaterialsSharedUntilOneIsAskedFor) {
    Window window({.width = 16, .height = 16, .isOffScreen = true});
    std::shared_ptr<Model> model = Model::Load(Figures::Part({}, Figures::PartKind::Tunic), "tunic");
    SkinnedRenderer& a = *model->Create().GetInChildren<SkinnedRenderer>();
    SkinnedRenderer& b = *model->Create().GetInChildren<SkinnedRenderer>();
    ASSERT_EQ(a.SharedMaterials().size(), 3u);
    EXPECT_EQ(a.SharedMaterials()[2], b.SharedMaterials()[2]);
    EXPECT_EQ(a.SharedMaterials()[2]->GetShader()->Name(), "Custom/BlendingTexture_MatCap");

    // Puts a copy in place 2 of this renderer only. It keeps the name "skin", and the other
    // figure's blend stays at 0.
    std::shared_ptr<Material> own = a.OwnMaterial(2);
    own->Set("_Blend", 0.5f);
    EXPECT_EQ(a.Materials()[2], own);
    EXPECT_EQ(own->Name(), "skin");
    EXPECT_EQ(b.SharedMaterials()[2]->GetFloat("_Blend"), 0);
    // There are three materials, 0 to 2. A place beyond them gives null and no error.
    EXPECT_EQ(a.OwnMaterial(3), nullptr);
}

// Game code finds these by name, and asks some for their properties before it sets them.
TEST_F(StageModel, HasTheShadersThatAreAskedForByName) {
    Window window({.width = 16, .height = 16, .isOffScreen = true});
    // Each name goes with the properties that FindProperty has to know. The names must match to
    // the letter, odd spellings and spaces included.
    const std::pair<const char*, std::vector<const char*>> shaders[] = {
        {"Custom/BlendingTexture_MatCap", {"_MainTex", "_SubTex", "_Blend", "_MatCap", "_Color"}},
        {"Custom/BlendingTwoSideTexture_MatCap", {"_MainTex", "_SubTex", "_Blend", "_MatCap", "_Color"}},
        {"MatCap/Vertex/Textured Add", {"_MainTex", "_MatCap", "_Color"}},
        {"MatCap/Vertex/Textured Add_2side", {"_MainTex", "_MatCap", "_Color"}},
        {"Unlit/Texture2side", {"_MainTex", "_Color"}},
        {"Unlit/Transparent Color", {"_MainTex", "_Color"}},
        {"Unlit/Transparent Color 2 side", {"_MainTex", "_Color"}},
        {"Unlit/VertexColor", {"_MainTex"}},
        {"Unlit/Texture", {"_MainTex", "_Color"}},
        {"Unlit/Light Map", {"_MainTex", "_Color"}},
        {"Lit/Texture", {"_MainTex", "_Color"}},
        {"Particles/Add", {"_MainTex", "_TintColor"}},
        {"Particles/Blend", {"_MainTex", "_TintColor"}},
        {"Hidden/Custom Grayscale Effect", {"_MainTex", "_RampOffset"}},
    };
    for (const auto& [name, properties] : shaders) {
        std::shared_ptr<Shader> shader = Shader::Find(name);
        ASSERT_TRUE(shader) << name;
        for (const char* property : properties) EXPECT_TRUE(shader->FindProperty(property)) << name << " " << property;
    }
    // The answer has to be no for a property that the shader lacks, or asking before setting would
    // be pointless.
    EXPECT_FALSE(Shader::Find("Unlit/Texture2side")->FindProperty("_TintColor"));
}

TEST_F(StageModel, RefusesMoreBonesThanPhonesHold) {
    Geometry shape("octopus");
    std::vector<Geometry::Influence> influences(Geometry::MAX_BONES + 1);
    // Each point uses a bone of its own, so the shape needs one more than MAX_BONES.
    for (size_t i = 0; i < influences.size(); ++i) influences[i].bones[0] = uint16_t(i);
    std::vector<glm::mat4> poses(200, glm::mat4(1));
    EXPECT_THROW(shape.SetSkin(influences, poses), Error);
    // One bone fewer just fits, although the skeleton still has 200 poses: the limit is on the
    // bones that points use, not on those that exist.
    influences.pop_back();
    shape.SetSkin(influences, poses);
    EXPECT_EQ(shape.UsedBones().size(), Geometry::MAX_BONES);
}
