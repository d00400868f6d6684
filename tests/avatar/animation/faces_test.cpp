/*
 * Checks which drawing a face shows, and for how long, while its avatar stands, plays an emote,
 * rides or wears a premium face. A list is a row of drawings with seconds. Most tests put a few
 * short lists into the shared tables, build a bare face on them and measure the time until a given
 * drawing appears. The last test does the same for a ride, whose face is a texture on one of its
 * materials.
 */
#include "animation_bench.h"
#include "avatar/animation/animation_records.h"
#include "avatar/animation/faces/ride_facial_ani.h"
#include "platform/render/texture.h"
#include "platform/stage/mesh_renderer.h"
#include "room/emotes/emotion_manager.h"

class Faces : public AnimationBench {
protected:
    static EmotionManager::Faces List(std::initializer_list<FacialAnimation> frames) {
        EmotionManager::Faces list;
        for (const FacialAnimation& frame : frames) list.push_back(std::make_shared<FacialAnimation>(frame));
        return list;
    }
    // A face with only these lists, and idles that show "idle".
    FacialAni& FaceWith(std::map<std::string, EmotionManager::Faces> lists) {
        // The tables are emptied and filled before the manager and the face are created. Lists go
        // in for M1 alone, which is therefore the figure the face is given. A test may bring its
        // own Stand1, as emplace leaves an existing entry untouched.
        BinaryDataReader::dicFacialAniTable.clear();
        for (const char* idle : {"Stand1", "Stand2", "Stand3"}) lists.emplace(idle, List({{"idle", 1}}));
        for (const auto& [name, list] : lists) BinaryDataReader::dicFacialAniTable[name][FIGURE::M1] = list;
        Scene::Create("Emotes").Add<EmotionManager>();
        FacialAni& face = Scene::Create("Face").Add<FacialAni>();
        face.SetFaceTexture(FIGURE::M1, nullptr);
        bench.Step();
        return face;
    }
    double SecondsUntilItShows(const FacialAni& face, const std::string& drawing) {
        return SecondsUntil([&] { return face.NowFacial() == drawing; });
    }
};

TEST_F(Faces, AStandingAvatarBlinksAndAnEmoteBringsItsFace) {
    Actor actor = Enter(UsualLook(FIGURE::F2));
    // The first blink has to come within five seconds and be over in less than a fifth of one.
    EXPECT_LT(SecondsUntil([&] { return actor.Face() == "normal_blink"; }), 5);
    EXPECT_LT(SecondsUntil([&] { return actor.Face() != "normal_blink"; }), 0.2);
    actor.ani.PlayEmotion("Cry");
    UntilItPlays(actor);
    EXPECT_EQ(actor.Face(), "cry_small");
    bench.StepUntil([&] { return actor.ani.isEndEmotion; });
    EXPECT_NE(actor.Face(), "cry_small");
}

TEST_F(Faces, SpeedShortensAllFramesButTheFirstAndAnIdleFollows) {
    FacialAni& face = FaceWith({{"Joy", List({{"a", 0.4f}, {"b", 0.8f}, {"c", 0.4f}})}});
    // The name is found whatever its case. At speed 2 the first drawing still takes its full 0.4
    // seconds, while b takes 0.8 / 2 = 0.4 and c takes 0.4 / 2 = 0.2.
    face.PlayAni("JOY", "", 2);
    EXPECT_EQ(face.NowFacial(), "a");
    EXPECT_NEAR(SecondsUntilItShows(face, "b"), 0.4, FEW_FRAMES);
    EXPECT_NEAR(SecondsUntilItShows(face, "c"), 0.4, FEW_FRAMES);
    EXPECT_NEAR(SecondsUntilItShows(face, "idle"), 0.2, FEW_FRAMES);
    // With the loop flag, c is followed by a again and not by an idle; at speed 1 it keeps its 0.4
    // seconds.
    face.PlayAni("Joy", "", 1, true);
    SecondsUntilItShows(face, "c");
    EXPECT_NEAR(SecondsUntilItShows(face, "a"), 0.4, FEW_FRAMES);
    face.PlayAni("Unknown");
    EXPECT_EQ(face.NowFacial(), "idle");
    // With no lists left, not even the idle ones, the face falls back on the drawing "normal".
    BinaryDataReader::dicFacialAniTable.clear();
    face.Normal();
    EXPECT_EQ(face.NowFacial(), "normal");
}

TEST_F(Faces, RidesAndSeatsHaveListsOfTheirOwn) {
    FacialAni& face = FaceWith({{"ponyWalk", List({{"pony", 0.1f}})},
                                {"bus_slot2_Stand1", List({{"seat", 0.1f}})},
                                {"Walk", List({{"plain", 0.1f}})}});
    // The seat's prefix goes before the name, and "Normal" stands for the idles, so the list found
    // is bus_slot2_Stand1. For Walk the seat has none, and the plain list is used.
    face.PlayAni("Normal", "bus_slot2_");
    bench.StepSeconds(1);
    EXPECT_EQ(face.NowFacial(), "seat");
    face.PlayAni("Walk", "bus_slot2_");
    EXPECT_EQ(face.NowFacial(), "plain");

    // The ride's name and the state together give ponyWalk. The drawing lasts 0.1 seconds but is
    // still there after one, so the list doesn't give way to an idle until a premium accessory is
    // reported.
    face.SetRideName("pony");
    face.PlayAni("Walk", "", 1, false, true);
    bench.StepSeconds(1);
    EXPECT_EQ(face.NowFacial(), "pony");
    face.SetHasPremiumAcc(true);
    EXPECT_LT(SecondsUntilItShows(face, "idle"), 0.2);
}

TEST_F(Faces, APremiumFaceKeepsToItsOwnSetAndAFixedOneNeverChanges) {
    FacialAni& face = FaceWith({{"Joy", List({{"joy", 0.1f}})}});
    BinaryDataReader::dicFacialAniTable_Premium["Robot"][FIGURE::M1] = List({{"on", 0.5f}, {"off", 0.25f}});
    face.SetFaceTexture_Premium(FIGURE::M1, nullptr, "Robot");
    face.PlayAni("Joy");
    EXPECT_NEAR(SecondsUntilItShows(face, "off"), 0.5, FEW_FRAMES);
    EXPECT_NEAR(SecondsUntilItShows(face, "on"), 0.25, FEW_FRAMES);
    face.SetFixedAni();
    face.PlayAni("Joy");
    // The list would have gone on to "off" after 0.5 seconds and stayed there until 0.75, so a
    // face still running would show it at 0.6.
    bench.StepSeconds(0.6);
    EXPECT_EQ(face.NowFacial(), "on");
}

TEST_F(Faces, ARidesFaceEndsOnItsLastDrawingOrRestsOnItsFirst) {
    BinaryDataReader::dicRideFacialAni["Walk"]["pony"] = List({{"lost", 0.1f}, {"glad", 0.1f}});
    SceneObject& pony = Scene::Create("pony");
    // The ride stays inactive until its fields are filled, so that the component starts up with
    // them in place.
    pony.SetActive(false);
    MeshRenderer& mesh = pony.Add<MeshRenderer>();
    auto material = std::make_shared<Material>();
    material->SetName("Muzzle (Instance)");
    mesh.SetSharedMaterials({std::make_shared<Material>(), material});
    Ride_FacialAni& face = pony.Add<Ride_FacialAni>();
    face.m_Taget = mesh;
    // Differs from the material's name in case, in the leading blank and in the "(Instance)"
    // suffix, and must still find it in the second slot.
    face.m_TagetMatarialName = " muzzle";
    face.m_TextureName = {"rest", "glad"};
    face.m_TextureList = {std::make_shared<Texture>("rest", 1, 1), std::make_shared<Texture>("glad", 1, 1)};
    face.SetRideName("pony");
    pony.SetActive(true);
    auto shown = [&] { return mesh.OwnMaterial(1)->MainTexture(); };
    // "lost" has no texture of that name, so the first one is still shown at the start. The list
    // then stops on "glad". Stand1 has no list, which brings back the first texture.
    face.PlayAni("Walk", false);
    EXPECT_EQ(shown(), face.m_TextureList[0]);
    bench.StepSeconds(1);
    EXPECT_EQ(shown(), face.m_TextureList[1]);
    face.PlayAni("Stand1", true);
    EXPECT_EQ(shown(), face.m_TextureList[0]);
}
