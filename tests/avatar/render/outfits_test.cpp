/*
 * Tests how an avatar puts on, exchanges and gives up what it wears, and what remains in the scene
 * afterwards. The usual course is to take an avatar from Dressed, give orders to its CharRnd, wait
 * with Arrive and then look at objects, bones, materials or bundles. Since loading takes frames,
 * several tests also look at the state between order and arrival, or cancel the order there.
 * Leftovers are found by noting Tree, Bundles or the scene's roots beforehand and comparing them
 * at the end.
 */
#include "app/scene_manager.h"
#include "avatar/animation/animation_records.h"
#include "avatar/animation/faces/facial_ani.h"
#include "avatar/model/player_info.h"
#include "avatar/render/display_copy.h"
#include "avatar/render/effects/particle_ctrl.h"
#include "avatar/render/face/face_texture.h"
#include "avatar/render/materials/material_pass.h"
#include "avatar/tags/char_name_tag.h"
#include "core/rules/custom_function_stage.h"
#include "core/widgets/particle_manager.h"
#include "platform/physics/collider.h"
#include "platform/stage/animator.h"
#include "platform/stage/model.h"
#include "platform/stage/particle_system.h"
#include "play/shoes_height_manager.h"
#include "render_bench.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"

using enum PARTS_TYPE;

class Outfits : public RenderBench {
protected:
    // An empty slot gives an empty name, so a missing part fails a comparison instead of
    // dereferencing null.
    static std::string Worn(const CharRnd& avatar, PARTS_TYPE type) {
        return avatar.GetObj(type) ? avatar.GetObj(type)->Name() : "";
    }
    static std::string Drawing(Ref<SceneObject> face) { return MaterialOf(face, "face").MainTexture()->Name(); }
    static std::shared_ptr<ABInfo> Prop(const std::string& name) {
        return std::make_shared<ABInfo>(name, 1, "/quaveram/(os)/emotionobj/" + name);
    }
    // Makes the download of a bundle end in 404 and announces the error that follows. Call it
    // before the bundle is asked for; the test of the missing face calls it even before Dressed.
    void Lose(const std::string& bundle) {
        world.content.Misbehave(bundle + ".abpack", {.status = 404});
        bench.ExpectError(bundle);
    }
    static void ExpectNear(glm::vec3 actual, glm::vec3 expected) {
        EXPECT_LT(glm::distance(actual, expected), 0.002f) << actual.x << " " << actual.y << " " << actual.z;
    }
};

TEST_F(Outfits, AllBodyTypesHaveABody) {
    CharRnd& avatar = Dressed();
    for (int figure = int(FIGURE::M1); figure <= int(FIGURE::F4); ++figure) {
        // There is no waiting between the figures, so the body has to be there as soon as SetBody
        // returns.
        avatar.SetBody(FIGURE(figure));
        EXPECT_TRUE(avatar.GetBody()) << EnumName(FIGURE(figure));
    }
}

// ---- Parts and sets

TEST_F(Outfits, TheOldPartStaysUntilTheLastWishHasCome) {
    CharRnd& avatar = Dressed();
    size_t bundles = Bundles();
    avatar.ChangeParts(PART_HAIR, 1202);
    avatar.ChangeParts(PART_HAIR, 1203);
    EXPECT_EQ(Worn(avatar, PART_HAIR), "m1_hair_01");
    // Two orders for hair leave a single one waiting, the later 1203; the order for 1202 has been
    // replaced.
    EXPECT_THAT(avatar.GetLoadingCheck(), testing::StartsWith("m_PartsIDDic.Count = 1\nm_PartsIDDic id = "));
    EXPECT_THAT(avatar.GetLoadingCheck(), testing::HasSubstr("m1_hair_03\n m_AccIDDic.Count = 0"));
    Arrive(avatar);
    EXPECT_EQ(Worn(avatar, PART_HAIR), "m1_hair_03");
    EXPECT_TRUE(MovesWith(avatar.GetObj(PART_HAIR), avatar.GetBody()));
    // The hair must hang on the avatar's bones and not keep a skeleton of its own below it.
    EXPECT_FALSE(avatar.GetObj(PART_HAIR)->FindChild("Bip01"));
    // An equal count means that the old hair's bundle was given back and that nothing of 1202 is
    // still held.
    EXPECT_EQ(Bundles(), bundles);
}

TEST_F(Outfits, WhatIsTakenOffWhileItLoadsNeverComes) {
    CharRnd& avatar = Dressed();
    auto before = Tree(avatar.Object());
    size_t bundles = Bundles(), roots = Scene::Roots().size();
    // Waiting 0 to 4 frames before the orders are taken back meets the loading at different
    // stages.
    for (int frames = 0; frames < 5; ++frames) {
        avatar.AddAcc(Acc(SPARKS));
        avatar.AddAcc(Acc(WINGS));
        avatar.ChangeParts(PART_HAIR, 1202);
        avatar.ChangeParts(PART_FACE, 1102);
        bench.Step(frames);
        avatar.RemoveAcc(Acc(SPARKS));
        avatar.RemoveAcc(Acc(WINGS));
        avatar.ChangeParts(PART_HAIR, 1201);
        avatar.ChangeParts(PART_FACE, 1101);
        avatar.EquipSet(1002);
        avatar.RemoveSet();
        Arrive(avatar);
        // The extra steps give anything that still arrives late a chance to show up in the tree.
        bench.Step(10);
        EXPECT_EQ(Tree(avatar.Object()), before) << frames;
        EXPECT_THAT(Drawing(avatar.GetfaceObject()), testing::HasSubstr("face_01"));
        EXPECT_EQ(Bundles(), bundles);
        EXPECT_EQ(Scene::Roots().size(), roots);
    }
}

TEST_F(Outfits, ADyeKeepsTheModelAndGivesItsTextureBack) {
    CharRnd& avatar = Dressed();
    avatar.ChangeParts(PART_TUNIC, 1303);
    Arrive(avatar);
    Ref<SceneObject> model = avatar.GetObj(PART_TUNIC);
    auto own = MaterialOf(model, "sht").MainTexture();
    size_t bundles = Bundles();
    for (auto [id, dye] : {std::pair(1311, "sht_pullover_yellow_1"), {1313, "sht_pullover_mint_1"}}) {
        avatar.ChangeParts(PART_TUNIC, id);
        EXPECT_TRUE(avatar.NowLoading());
        Arrive(avatar);
        EXPECT_EQ(avatar.GetObj(PART_TUNIC), model);
        EXPECT_EQ(MaterialOf(model, "sht").MainTexture()->Name(), dye);
        // Two dyes in turn, yet one more bundle each time: the first dye's bundle has to be given
        // back when the second takes over.
        EXPECT_EQ(Bundles(), bundles + 1);
    }
    avatar.ChangeParts(PART_TUNIC, 1303);
    // Going back to the undyed tunic needs no Arrive, since the model still has its own texture.
    EXPECT_EQ(MaterialOf(model, "sht").MainTexture(), own);
    EXPECT_EQ(Bundles(), bundles);

    // This one is on another model, with a material found by shm instead of sht, so a new model
    // and its dye have to come together.
    avatar.ChangeParts(PART_TUNIC, 1321);
    Arrive(avatar);
    EXPECT_EQ(MaterialOf(avatar.GetObj(PART_TUNIC), "shm").MainTexture()->Name(), "shm_jacket_purple_cloth");
}

TEST_F(Outfits, ASetTakesOffWhatItCovers) {
    // Hair, top, bottom, shoes, face: 1 where the part stays.
    for (auto [set, left] : {std::pair(1001, "10001"),
                             {1002, "00001"},
                             {1003, "00111"},
                             {1004, "00011"},
                             {1005, "10011"},
                             {1006, "11001"},
                             {30016, "00000"}}) {
        // A new avatar for each row keeps one set from affecting the next. The row "00111" for
        // 1003 means that hair and top are gone while bottom, shoes and face stay.
        CharRnd& avatar = Dressed();
        avatar.EquipSet(set);
        Arrive(avatar);
        std::string shown;
        for (PARTS_TYPE part : {PART_HAIR, PART_TUNIC, PART_PANTS, PART_SHOES})
            shown += avatar.GetObj(part) ? '1' : '0';
        EXPECT_EQ(shown + (avatar.GetfaceObject() ? '1' : '0'), left) << set;
    }
}

TEST_F(Outfits, WhatCantBeHadGivesWayToTheOldOrTheUsual) {
    CharRnd& avatar = Dressed();
    for (const char* bundle : {"m1_shoes_05", "m1_pants_02", "m1_set_03", "acc_paper_wings"}) Lose(bundle);
    avatar.ChangeParts(PART_SHOES, 1505);
    // With the old trousers taken off first there is nothing to fall back on when 1402 fails, so
    // the usual ones have to come. The shoes were not taken off, and there the old pair stays.
    avatar.RemoveParts(PART_PANTS);
    avatar.ChangeParts(PART_PANTS, 1402);
    // Set 1003 would cover the top. As its bundle fails, the tunic must still be there at the end.
    avatar.m_Info->SetSet(1003);
    avatar.AddAcc(Acc(WINGS));
    avatar.ChangeParts(PART_FACE, 999);
    Arrive(avatar);
    EXPECT_EQ(Worn(avatar, PART_SHOES), "m1_shoes_01");
    EXPECT_EQ(Worn(avatar, PART_PANTS), "m1_pants_01");
    EXPECT_EQ(Worn(avatar, PART_TUNIC), "m1_tunic_01");
    EXPECT_TRUE(avatar.GetfaceObject());
    AnimationOrder order;
    EXPECT_TRUE(avatar.GetWinningAniList(order).empty()) << "no gliding and flying without boots and wings";
}

TEST_F(Outfits, AFaceWithoutItsModelOrADrawingStillComes) {
    Lose("f2_face");
    Lose("f2_face_01_bored");
    CharRnd& avatar = Dressed(FIGURE::F2);
    // Without her own model the face comes from a model called Face/F2Face, and it must move with
    // the body just the same.
    EXPECT_EQ(avatar.GetfaceObject()->Name(), "Face/F2Face");
    EXPECT_TRUE(MovesWith(avatar.GetfaceObject(), avatar.GetBody()));
    FaceTexture& face = *avatar.GetfaceObject()->Get<FaceTexture>();
    face.PlayAni("twinkle");
    // The drawing for bored is lost, so the face has to keep the one for twinkle that was set just
    // before.
    face.PlayAni("bored");
    EXPECT_EQ(Drawing(face.Object()), "f2_face_01_twinkle");
}

TEST_F(Outfits, FacesAreFixedAnimatedOrPremium) {
    using Kind = FacialAni::FacialAniType;
    CharRnd& avatar = Dressed();
    for (auto [id, kind, drawings] : {std::tuple(1105, Kind::Fixed, 1u), {1106, Kind::Premium, 3u}}) {
        avatar.ChangeParts(PART_FACE, id);
        Arrive(avatar);
        EXPECT_EQ(avatar.Object().Get<FacialAni>()->AniType(), kind);
        std::set<std::string> seen;
        // The set collects the different drawings seen in 200 frames: one for a fixed face, three
        // for the premium one.
        for (int frame = 0; frame < 200; ++frame, bench.Step()) seen.insert(Drawing(avatar.GetfaceObject()));
        EXPECT_EQ(seen.size(), drawings) << id;
    }
}

// ---- The skeleton

TEST_F(Outfits, WhatIsKeptGoesOverToANewSkeletonAlsoByWayOfNone) {
    CharRnd& avatar = Dressed();
    avatar.AddAcc(Acc(WINGS));
    avatar.AddAcc(Acc(SCOOTER));
    Arrive(avatar);
    for (FIGURE without : {FIGURE::NONE, FIGURE::COMMON}) {
        avatar.SetBody(without);
        // The hat is ordered while there is no body. It must neither count as loading nor be
        // forgotten, and is expected on the next body.
        avatar.AddAcc(Acc(HAT));
        EXPECT_FALSE(avatar.GetBody() || avatar.NowLoading());
    }
    // The collider is asked for without a body as well, so the wish has to be remembered and
    // carried out on the new skeleton.
    avatar.SetCollder(true);
    avatar.SetBody(FIGURE::M3);
    Arrive(avatar);
    for (int id : {WINGS, HAT}) EXPECT_TRUE(MovesWith(avatar.GetObj(Acc(id)->Type), avatar.GetBody())) << id;
    EXPECT_TRUE(avatar.GetBody()->IsChildOf(*avatar.GetRideBody()));
    EXPECT_FALSE(avatar.GetAniList(AnimationOrder::Acc_Wing).empty());
    EXPECT_EQ(avatar.GetBip()->Get<CapsuleCollider>()->Height(), 1);
}

TEST_F(Outfits, ShoesAreMeasuredForTheirSlot) {
    CharInfo& info = Scene::Create("Dancer").Add<CharInfo>();
    // The slot is set before dressing, because the measured height is read back under that number.
    info.GetCharRnd()->SetSlotNumber(4);
    info.SetEquip(UsualLook(FIGURE::F2), false, false);
    Settle();
    // The sole is on the floor, and her ankle 0.09 * 0.88 above it.
    EXPECT_NEAR(ShoesHeightManager::GetShoesHeightDictionary(4), 0.0792f + 0.1f, 0.001f);
    EXPECT_NEAR(info.ShoesHeight(), 0.07f, 0.001f);
}

TEST_F(Outfits, BonesThatAnItemBringsMoveOnTheBodyAndLeaveWithIt) {
    CharRnd& avatar = Dressed();
    auto bare = Tree(*avatar.GetBody());
    avatar.AddAcc(Acc(WINGS));
    Arrive(avatar);
    Ref<SceneObject> wing = avatar.GetBipTransform("wing l");
    ASSERT_TRUE(wing);
    ExpectNear(wing->LocalPosition(), {-0.03f, 0.1f, -0.12f});
    avatar.Rebind();
    avatar.PlayMeshAni("Walk", false, -1, false, false);
    bench.StepSeconds(0.35);
    // Angles are read here from 0 to 360, so a wing turned by -48 degrees shows as 312.
    EXPECT_NEAR(wing->LocalEuler().y, 360 - 48, 5);
    avatar.RemoveAcc(Acc(WINGS));
    // What was removed gets one step to leave the scene before the trees are compared.
    bench.Step();
    EXPECT_EQ(Tree(*avatar.GetBody()), bare);
}

TEST_F(Outfits, AnAvatarThatIsSwitchedOffIsDressedAllTheSame) {
    CharRnd& avatar = Dressed();
    // A switched-off avatar must still load, bind and finish its setup.
    avatar.Object().SetActive(false);
    avatar.ChangeParts(PART_FACE, 1103);
    avatar.AddAcc(Acc(WINGS));
    Arrive(avatar);
    EXPECT_TRUE(MovesWith(avatar.GetObj(ACCESSORY_TYPE::BACK_WING), avatar.GetBody()));
    EXPECT_TRUE(avatar.isInitialized());
}

// ---- Materials

TEST_F(Outfits, ATanShowsOnSkinAndFaceAndGoesWithItsItem) {
    CharRnd &avatar = Dressed(FIGURE::M3), &other = Dressed(FIGURE::M3);
    // The reference is kept while the tan comes and goes, so the values have to change in this
    // very material.
    Material& skin = MaterialOf(avatar.GetObj(PART_TUNIC), "nude");
    EXPECT_EQ(skin.GetTexture("_SubTex")->Name(), "SharedTexture/PT_Nude_male3_0001_skin01");
    avatar.AddAcc(Acc(TAN));
    // No Arrive is needed: the tan shows as soon as AddAcc returns.
    EXPECT_EQ(skin.GetFloat("_Blend"), 0.7f);
    EXPECT_EQ(MaterialOf(avatar.GetfaceObject(), "face").GetFloat("_Blend"), 0.7f);
    EXPECT_THAT(MaterialOf(avatar.GetfaceObject(), "face").GetTexture("_SubTex")->Name(), testing::EndsWith("_skin01"));
    // Another avatar of the same figure stays pale, so the two must not share one material.
    EXPECT_EQ(MaterialOf(other.GetObj(PART_TUNIC), "nude").GetFloat("_Blend"), 0);
    avatar.RemoveAcc(Acc(TAN));
    EXPECT_EQ(skin.GetFloat("_Blend"), 0);
}

TEST_F(Outfits, EachPassChoosesLightAndShader) {
    constexpr const char *ADD = "MatCap/Vertex/Textured Add", *SKIN = "Custom/BlendingTexture_MatCap";
    // Runs one pass on a fresh model with a single material and returns a copy of that material,
    // so the cases do not affect each other.
    auto after = [](const MaterialPass& pass, const char* name, const char* shader) {
        SceneObject& model = Scene::Create("Model");
        model.Add<SkinnedRenderer>().SetMaterial(std::make_shared<Material>(Shader::Find(shader), name));
        pass.Run(model);
        return MaterialOf(model, name);
    };
    auto light = [&](const MaterialPass& pass, const char* name) {
        return after(pass, name, ADD).GetTexture("_MatCap")->Name();
    };
    // The light depends on the material's name and on the pass. For an item shm_coat_zip_m becomes
    // metal and coat_m does not, whereas ForSelfRefresh makes coat_m metal too. ForEffect and
    // ShadersOnly leave these names at the plain light.
    EXPECT_EQ(light(MaterialPass::ForItem(), "sht_coat_2_w"), "MatCap week");
    EXPECT_EQ(light(MaterialPass::ForItem(), "shm_coat_zip_m"), "MatCap_Metal");
    EXPECT_EQ(light(MaterialPass::ForItem(), "coat_m"), "MatCap");
    EXPECT_EQ(light(MaterialPass::ForEffect(), "shm_coat_zip_m"), "MatCap");
    EXPECT_EQ(light(MaterialPass::ShadersOnly(), "sht_coat_2_w"), "MatCap");
    EXPECT_EQ(light(MaterialPass::ForSelfRefresh(), "coat_m"), "MatCap_Metal");
    EXPECT_EQ(after(MaterialPass::ForItem(), "zz_foot", ADD).MainTexture()->Name(), "SharedTexture/MFoot_1");

    PlayerInfo::Inst()->m_OnShader = false;
    EXPECT_EQ(after(MaterialPass::ForItem(), "coat", ADD).GetShader()->Name(), ADD) << "only in games";
    // With the scene at NONE the same pass swaps the textured shader for an unlit one, but the
    // blending shader of the skin has to stay.
    SceneManager::SetNowScene(SCENE::NONE);
    EXPECT_EQ(after(MaterialPass::ForItem(), "coat", ADD).GetShader()->Name(), "Unlit/Texture2side");
    EXPECT_EQ(after(MaterialPass::ForItem(), "coat", SKIN).GetShader()->Name(), SKIN);
}

// ---- Accessories and rides

TEST_F(Outfits, EachKindOfAccessoryFollowsInItsOwnWay) {
    CharRnd& avatar = Dressed();
    for (int id : {SPARKS, CLOUD, LANTERN}) avatar.AddAcc(Acc(id));
    bench.Step(20);
    // Raising and turning the avatar tells the kinds apart. The effect itself stays on the floor
    // at y = 0 with its particles at 2.18, the cloud takes over place and direction, and the
    // lantern keeps its local place at the side.
    avatar.Object().SetPosition({2, 1, 3});
    avatar.Object().SetEuler({0, 90, 0});
    bench.Step(2);
    Ref<SceneObject> effect = avatar.GetObj(ACCESSORY_TYPE::EFFECT);
    ExpectNear(effect->Position(), {2, 0, 3});
    ExpectNear(effect->GetInChildren<ParticleSystem>()->Object().Position(), {2, 2.18f, 3});
    ExpectNear(avatar.GetObj(ACCESSORY_TYPE::FOLLOW_TOP)->Position(), {2, 2.48f, 3});
    ExpectNear(avatar.GetObj(ACCESSORY_TYPE::FOLLOW_TOP)->Forward(), {1, 0, 0});
    ExpectNear(avatar.GetObj(ACCESSORY_TYPE::FOLLOW_LEFT)->LocalPosition(), {-0.7f, 0, -0.2f});
    EXPECT_FLOAT_EQ(avatar.m_MaxHeight(), 0.75f);

    avatar.ChangeLayer("ViewUI");
    EXPECT_EQ(effect->Layer(), Layers::Index("ViewUI"));
    // The number chooses what is hidden: 1 leaves the cloud visible, 2 hides it, and the effect
    // stays through both.
    avatar.HideAcc(1, true);
    EXPECT_TRUE(avatar.GetObj(ACCESSORY_TYPE::FOLLOW_TOP)->IsActive());
    avatar.HideAcc(2, true);
    EXPECT_FALSE(avatar.GetObj(ACCESSORY_TYPE::FOLLOW_TOP)->IsActive());
    EXPECT_TRUE(effect->IsActive());
}

TEST_F(Outfits, ARideCarriesAndTurnsItsRiderAndOthersMakeRoom) {
    CharRnd& avatar = Dressed();
    for (int id : {KITTEN, LANTERN}) avatar.AddAcc(Acc(id));
    Arrive(avatar);
    glm::vec3 lantern = avatar.GetObj(ACCESSORY_TYPE::FOLLOW_LEFT)->Position();
    avatar.AddAcc(Acc(CARPET));
    Arrive(avatar);
    EXPECT_EQ(avatar.GetBody()->Parent()->Name(), "linkdummy");
    EXPECT_NEAR(avatar.GetBody()->Position().y, 0.25f, 0.02f);
    // The ride turns the whole avatar by 20 degrees and lifts the body by 0.25. The lantern must
    // nevertheless keep its place in the world, and the pet moves 0.45 aside.
    EXPECT_NEAR(avatar.Object().Euler().y, 20, 0.01f);
    ExpectNear(avatar.GetObj(ACCESSORY_TYPE::FOLLOW_LEFT)->Position(), lantern);
    ExpectNear(avatar.GetObj(ACCESSORY_TYPE::PET)->LocalPosition(), {0.45f, 0, 0});
    EXPECT_NEAR(avatar.m_MaxHeight_CameraViewPort(), 0.514f, 0.001f);

    // The body can leave the ride and return to it while the ride is still worn.
    avatar.SwapLinkOnRideObject(false);
    EXPECT_EQ(avatar.GetBody()->Parent(), &avatar.Object());
    avatar.SwapLinkOnRideObject(true);
    EXPECT_EQ(avatar.GetBody()->Parent()->Name(), "linkdummy");

    avatar.RemoveAcc(Acc(CARPET));
    bench.Step();
    EXPECT_EQ(avatar.GetBody()->Parent(), &avatar.Object());
    // The turn by the ride has to be undone with it, and the pet goes back to its old place.
    ExpectNear(avatar.Object().Forward(), {0, 0, 1});
    ExpectNear(avatar.GetObj(ACCESSORY_TYPE::PET)->LocalPosition(), {0, 0, 0});
}

TEST_F(Outfits, APassengerOutlivesTheRideAndItsMaster) {
    CharRnd& passenger = Dressed(FIGURE::F2);
    passenger.AddAcc(Acc(SCOOTER));
    // The first round has the master change to another ride, the second destroys the master.
    for (bool masterLeaves : {false, true}) {
        CharRnd& master = Dressed();
        master.AddAcc(Acc(TANDEM));
        Arrive(master);
        // An unknown seat must leave the passenger where she is, not linked to anything.
        passenger.LinkOnSlaveObject("no such seat", master.GetRideBody());
        EXPECT_FALSE(passenger.IsLinkedDualRide());
        passenger.LinkOnSlaveObject("SEAT2", master.GetRideBody());
        ExpectNear(passenger.GetBody()->Position(), {0, 0.85f, -0.42f});
        // The passenger's body hangs below the master's ride at this point. It has to be moved
        // back before the ride is destroyed, or it would go too.
        masterLeaves ? Scene::Destroy(master.Object()) : master.AddAcc(Acc(SCOOTER));
        bench.Step(2);
        ASSERT_TRUE(passenger.GetBody());
        // Deck belongs to her own scooter, so she returns to her own ride and not merely to her
        // root object.
        EXPECT_EQ(passenger.GetBody()->Parent()->Name(), "Deck");
        EXPECT_FALSE(passenger.IsLinkedDualRide());
    }
}

TEST_F(Outfits, ARidesEmoteSeatsBothAndPutsThemBack) {
    SceneManager::SetNowScene(SCENE::WAITINGROOM);
    // The results below read the three seats as the master's usual one, then the master's and the
    // passenger's during the emote: Seat2 and Seat1 while it lasts, and the master back on Seat1
    // afterwards.
    Acc(TANDEM)->OnLink = "seat1|seat2|seat1";
    // The emote is tied to this ride by the asset name; 8 and 9 in the calls below are the numbers
    // of master and passenger.
    EmotionManager::Inst()->GetEmotionInfo(95)->AccId = Acc(TANDEM)->m_assetName;
    Acc(TANDEM)->Figure = FIGURE::M1;
    CharRnd &master = Dressed(), &passenger = Dressed();
    master.m_Info->SetUID(8), passenger.m_Info->SetUID(9);
    master.m_Info->m_isWaitingroomChar = true;
    master.m_Info->AddAcc(Acc(TANDEM));
    Arrive(master);
    auto seats = [&] { return master.GetBody()->Parent()->Name() + " " + passenger.GetBody()->Parent()->Name(); };
    for (CharRnd* rider : {&master, &passenger}) rider->ReFlashDualRideEmotion(95, {8, 9});
    EXPECT_EQ(seats(), "Seat2 Seat1");
    EXPECT_EQ(passenger.m_nowDualRideEmotionState(), 2);
    for (CharRnd* rider : {&master, &passenger}) rider->EndDualRideEmotion();
    EXPECT_EQ(seats(), "Seat1 Dummy");
    EXPECT_EQ(master.m_nowDualRideEmotionState(), -1);
}

TEST_F(Outfits, InAWindowWhatStandsOnTheFloorIsNotTurnedByARide) {
    CharRnd& avatar = Dressed();
    avatar.SetAngleCorrection();
    avatar.AddAcc(Acc(CARPET));
    Arrive(avatar);
    bench.Step(30);
    // The carpet turns its rider by 20 degrees, which alone would give x a size of about sin 20 =
    // 0.34. With the correction it has to stay within 0.02.
    glm::vec3 ahead = avatar.GetBipTransform("Bip01 Footsteps")->Forward();
    EXPECT_NEAR(ahead.x, 0, 0.02f);
    EXPECT_GT(ahead.z, 0.9f);
}

// ---- What is there for a while

TEST_F(Outfits, ModelsOfTheModesAreRiggedOrFixedToBones) {
    CharRnd& avatar = *Scene::Create("Dancer").Add<CharInfo>().GetCharRnd();
    Ref<SceneObject> mask = LoadAsset<Model>("Face/MFace")->Create();
    avatar.Rigging(mask, 0.9f);
    bench.Step(3);
    EXPECT_FALSE(mask->Parent()) << "it waits for a body";
    // Two bodies in turn: the mask has to be bound to the first and then moved over to the second.
    for (FIGURE figure : {FIGURE::F2, FIGURE::M1}) {
        avatar.SetBody(figure);
        bench.Step(2);
        EXPECT_TRUE(MovesWith(mask, avatar.GetBody()));
    }

    SceneObject &bomb = Scene::Create("Bomb"), &stars = Scene::Create("Stars");
    avatar.FixedItem_Child(bomb, "bip01 r hand", {10, 20, 30});
    // The offset is in hundredths with its axes exchanged: (x, y, z) becomes (-x, z, -y) / 100, so
    // 10, 20, 30 gives -0.1, 0.3, -0.2. The bone is found although its name is given in small
    // letters.
    ExpectNear(bomb.LocalPosition(), {-0.1f, 0.3f, -0.2f});
    avatar.FixedItem(stars, "Bip01 Head", {0, -10, 50}, 1, false);
    avatar.Object().SetEuler({0, 90, 0});
    bench.Step();
    // The offset 0, -10, 50 becomes 0, 0.5, 0.1 above a head at about 1.48. As z remains 0.1 after
    // the avatar has turned by 90 degrees, the offset does not turn with it.
    ExpectNear(stars.Position(), {0, 1.98f, 0.1f});
    bench.ExpectError("AddItemBIP");
    avatar.AddItemBIP(bomb, "Bip01 Tail");
    // A bone that does not exist raises the error and leaves the bomb where it hung.
    EXPECT_EQ(bomb.Parent()->Name(), "Bip01 R Hand");

    avatar.ResetRND();
    bench.Step();
    EXPECT_FALSE(mask);
}

TEST_F(Outfits, DisguisesWaitHiddenAndTakeTheAvatarsPlace) {
    CharRnd& avatar = Dressed();
    avatar.AddAcc(Acc(HAT));
    avatar.TransformSet(772);
    avatar.SetTransformObj(ItemManager::Item()->GetSetItem(20004)->ABInfo, true);
    Arrive(avatar);
    auto shown = [&] {
        std::string which;
        // The digits stand for tunic, face, hat, zombie set and grave set, in this order, with 1
        // for active.
        for (const char* name : {"m1_tunic_01", "m1_face", "acc_party_hat", "set_zombie_board_male", "set_grave_male"})
            which += avatar.Object().FindChild(name)->IsActive() ? '1' : '0';
        return which;
    };
    EXPECT_EQ(shown(), "11100");
    avatar.ChangeTransformChar(true);
    // This disguise takes the place of body parts and face but leaves the hat on.
    EXPECT_EQ(shown(), "00110");
    avatar.ChangeTransformChar(false);
    avatar.ChangeTransformObj(true, false);
    // The second argument decides about the avatar: with false the grave stands beside it, with
    // true everything else is hidden.
    EXPECT_EQ(shown(), "11101");
    avatar.ChangeTransformObj(true, true);
    EXPECT_EQ(shown(), "00001");
    avatar.ChangeTransformObj(false, true);
    EXPECT_EQ(shown(), "11100");
    avatar.InactiveItems();
    EXPECT_EQ(shown(), "00000");
}

TEST_F(Outfits, PropsHangOnTheirBonesAndHoldNothingAfterwards) {
    CharRnd& avatar = Dressed();
    size_t bundles = Bundles();
    auto bare = Tree(avatar.Object());
    CharRnd::Addresses props = {Prop("obj_bouquet"), Prop("obj_microphone"), Prop("obj_staraura")};
    avatar.LoadEmotionObjPrev(props, -1, true);
    avatar.LoadEmotionObj(props, {"bip01 r hand", "no such bone", "Bip01"}, -1, true);
    // Three props from each of the two calls are still to come. They are counted here and not by
    // NowLoading, which must stay false.
    EXPECT_EQ(avatar.GetEmotionObjectCount(), 6);
    EXPECT_FALSE(avatar.NowLoading());
    bench.StepUntil([&] { return avatar.GetEmotionObjectCount() == 0; });
    auto shown = avatar.GetEmotionObjectList();
    EXPECT_EQ(shown.at(0)->Parent()->Name(), "Bip01 R Hand");
    // For a bone that does not exist the prop hangs on the avatar's root object.
    EXPECT_EQ(shown.at(1)->Parent(), &avatar.Object());
    EXPECT_EQ(avatar.GetBipTransform("Swarm")->Parent()->Name(), "Fit Footsteps");

    CharacterAniInfo next;
    // Another order and a null entry still give true; without the bouquet at the end the answer is
    // false.
    next.Obj_InfoList = {props[2], nullptr, props[0]};
    EXPECT_TRUE(avatar.CheckRemoveEmotonObj(next));
    next.Obj_InfoList.pop_back();
    EXPECT_FALSE(avatar.CheckRemoveEmotonObj(next));
    avatar.RemoveEmotonObj();
    bench.Step();
    EXPECT_EQ(Tree(avatar.Object()), bare);
    EXPECT_EQ(Bundles(), bundles);
}

TEST_F(Outfits, TheBoxIsCarriedWhileItemsDownload) {
    CharInfo& info = Add(UsualLook(FIGURE::F2));
    Settle();
    // The delay of 3 seconds keeps the wings away long enough for the box and the courier's set to
    // be seen.
    world.content.Misbehave("acc_paper_wings", {.seconds = 3});
    FigureChar look = UsualLook(FIGURE::F2);
    look.AddAcc(WINGS);
    CustomFunction::InputCharInfo(info, look, false);
    bench.StepUntil([&] { return info.Object().FindDeep("Parcel") != nullptr; });
    EXPECT_TRUE(info.Object().FindDeep("Parcel")->IsChildOf(*info.GetCharRnd()->m_headHeight()));
    EXPECT_TRUE(info.Object().FindChild("set_f2_courier"));
    Save("delivery");
    Settle();
    // Once the wings are there, the box has to be gone again.
    EXPECT_FALSE(info.Object().FindDeep("Parcel"));
    EXPECT_TRUE(info.GetCharRnd()->GetObj(ACCESSORY_TYPE::BACK_WING));
}

TEST_F(Outfits, ACopyForDisplayHasItsOwnFaceAndTakesNothingAway) {
    FigureChar look = UsualLook(FIGURE::F4);
    for (int id : {WINGS, CLOUD, 2038}) look.AddAcc(id);
    CharInfo& first = Add(look, {-0.7f, 0, 0});
    Settle();
    auto before = Tree(first.Object());
    size_t bundles = Bundles();

    DisplayCopy& copy = DisplayCopy::Make(first.Object());
    EXPECT_FALSE(copy.Object().IsActive());
    // The copy is made switched off, so whoever asks for it has to switch it on.
    copy.Object().SetActive(true);
    copy.Object().SetPosition({0.7f, 0, 0});
    copy.PlayFacialAni("Hello", true, 1);
    bench.Step(30);
    EXPECT_FALSE(copy.Object().Get<CharInfo>() || copy.Object().GetInChildren<CharNameTag>(true));
    EXPECT_TRUE(MovesWith(copy.Object(), copy.Object().FindChild("Body")));
    // The cloud must follow the copy at 0.7 and not the first avatar at -0.7.
    EXPECT_NEAR(copy.Object().FindChild("acc_little_cloud")->Position().x, 0.7f, 0.1f);
    copy.Object().GetInChildren<FaceTexture>()->PlayAni("bored");
    EXPECT_EQ(Drawing(copy.Object().FindChild("f4_face")), "f4_face_01_bored");
    // A new drawing on the copy must not reach the face it was copied from.
    EXPECT_NE(Drawing(first.GetCharRnd()->GetfaceObject()), "f4_face_01_bored");
    Save("display_copy");

    Scene::Destroy(copy.Object());
    bench.Step();
    // Destroying the copy must not pull bones, items or bundles away from the first avatar.
    EXPECT_EQ(Tree(first.Object()), before);
    EXPECT_EQ(Bundles(), bundles);
}

TEST_F(Outfits, AnAvatarThatEndsWhileItLoadsLeavesNothing) {
    // One avatar comes and goes before the roots are counted, so objects that the first one
    // creates for good are already included.
    Scene::Destroy(Dressed().Object());
    bench.Step();
    size_t roots = Scene::Roots().size();
    // The avatar is destroyed at once, early in the loading, later in it, and after many frames;
    // in each case no bundle may remain held.
    for (int frames : {0, 2, 4, 30}) {
        CharRnd& avatar = Dressed();
        for (int id : {SPARKS, SCOOTER}) avatar.AddAcc(Acc(id));
        avatar.ChangeParts(PART_TUNIC, 1311);
        avatar.ChangeParts(PART_FACE, 1102);
        bench.Step(frames);
        Scene::Destroy(avatar.Object());
        bench.Step(20);
        EXPECT_EQ(Bundles(), 0u) << frames;
        EXPECT_EQ(Scene::Roots().size(), roots);
    }
}

TEST_F(Outfits, AnEffectAppearsBetweenTwoHeightsOrOnABoneAndEnds) {
    CharRnd& avatar = Dressed();
    size_t bundles = Bundles();
    Ref<ParticleCtrl> between = ParticleCtrl::Create(PARTICLE_TYPE::SuccessLove);
    between->SenderHeight = 1.6f;
    bench.Step(10);
    EXPECT_TRUE(ParticleManager::ParticleList.contains(between->ParticleID)) << "it waits for the other";
    between->ReceiverHeight = 2;
    bench.StepUntil([] { return Scene::Find("successlove") != nullptr; });
    // The effect waits until both heights are known and then appears halfway: (1.6 + 2) / 2 = 1.8.
    ExpectNear(Scene::Find("successlove")->Position(), {0, 1.8f, -2});
    EXPECT_TRUE(ParticleManager::ParticleList.empty());

    Ref<ParticleCtrl> onBone = ParticleCtrl::Create(PARTICLE_TYPE::Transformation);
    onBone->CreateParticle(avatar.GetBip());
    bench.StepUntil([&] { return onBone->isCreated; });
    EXPECT_TRUE(avatar.GetBip()->FindChild("transformation"));
    bench.StepSeconds(3);
    // After 3 seconds the effect on the bone, with 2.2 in all, has ended, while the other, with 4,
    // has not. Another 1.1 seconds bring that one past its end too.
    EXPECT_TRUE(between && !onBone) << "they last 2 + 2 and 1.1 + 1.1 seconds";
    bench.StepSeconds(1.1);
    EXPECT_FALSE(between || Scene::Find("successlove"));
    EXPECT_EQ(Bundles(), bundles);
}
