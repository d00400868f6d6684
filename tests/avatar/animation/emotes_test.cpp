/*
 * Puts avatars into a scene, asks for emotes through their animation or control component, steps
 * the bench, and then looks at states, clips, props, body parents, the touch lock and the end
 * event. One counter of end events tells an emote that ran out from one that was cut off. The
 * tests go from single emotes through groups, pets and couples to rides and VIP seats. For the
 * seats the fixture itself plays the part of the room's seat provider, so a test shapes its seat
 * first and then lets the avatar sit down.
 */
#include "animation_bench.h"
#include "app/scene_manager.h"
#include "avatar/animation/animation_records.h"
#include "avatar/animation/couples/couple_on_link.h"
#include "avatar/animation/emotes/ride_rule.h"
#include "avatar/animation/emotes/vip_seats.h"
#include "avatar/model/player_info.h"
#include "avatar/render/face/face_texture.h"
#include "core/rules/custom_function_looks.h"
#include "core/screens/touch_ctrl.h"
#include "core/screens/ui_manager.h"
#include "data/catalogue/small_item_records.h"
#include "events/event_hub.h"
#include "platform/device/chance.h"
#include "platform/render/camera.h"
#include "platform/ui/root.h"
#include "room/emotes/emotion_manager.h"
#include "room/room_records.h"
#include "support/heard.h"

using testing::ElementsAre;
using testing::IsEmpty;

class Emotes : public AnimationBench {
protected:
    // Numbers of single and couple emotes. Group emotes are counted separately: 21 is the high
    // five here, yet the same 21 passed with a place in the group starts a bow.
    static constexpr int HELLO = 1, LAUGH = 2, PROPOSE = 10, HIGH_FIVE = 21, SING = 34, PARK_BENCH = 73;

    Actor EnterAsPlayer(const FigureChar& look = UsualLook(FIGURE::M1), glm::vec3 place = glm::vec3(0)) {
        Actor actor = Enter(look, place);
        // The UID changes after the avatar has entered. The tests in which a propose shuts touch
        // input, or a cut has to open it again, start from this helper.
        actor.info.SetUID(PLAYER_UID);
        return actor;
    }
    // As the room does it.
    void PlayAsCouple(int emote, const Actor& sender, const Actor& receiver, glm::vec3 place = glm::vec3(0)) {
        // Sender first, receiver second. The link and both partners get the same list, while each
        // partner is told the figure of the other and whether he is the sender.
        std::vector<uint32_t> ids{sender.info.m_UID(), receiver.info.m_UID()};
        Scene::Create("Couple").Add<CoupleOnLink>().WaitroomUid = ids;
        sender.ctrl.SetEmotion_Couple(emote, receiver.info.m_Figure, true, place, ids);
        receiver.ctrl.SetEmotion_Couple(emote, sender.info.m_Figure, false, place, ids);
    }
    void ExpectNoTraceOfAnEmote(const Actor& actor) {
        // Callers use this right after a cut and again seconds later, because an emote still
        // loading at the time of the cut could otherwise turn up afterwards. It expects open touch
        // input too, so it doesn't fit an avatar in mid-emote.
        EXPECT_TRUE(actor.ani.isEndEmotion);
        EXPECT_FALSE(actor.ani.IsPlayEmotion || actor.ani.isLoadingEmotion || actor.ani.isGroupAnimationState);
        EXPECT_EQ(actor.ani.currentEmotionName, "");
        EXPECT_EQ(actor.PropCount(), 0u);
        EXPECT_TRUE(TouchCtrl::IsOpen());
    }

    // Counts the ends of whichever avatars are in the scene, not those of one actor: three couples
    // give six. Each test gets a new fixture and so starts from zero.
    Heard<void()> ends{EventHub::OnEndEmotion};
};

TEST_F(Emotes, OnePlaysWithItsPropAndEndsInAnIdle) {
    Actor actor = Enter();
    // Taken before the first emote, so that the comparison at the end shows what the emotes left
    // loaded.
    size_t bundles = BundleCount();
    actor.ani.PlayAni(SING, EMOTION_TYPE::GENERAL, "", 0);
    EXPECT_FALSE(actor.ani.isEndEmotion);
    EXPECT_FLOAT_EQ(actor.ani.currentAnimTime, 2.85f);
    bench.StepUntil([&] { return actor.ani.IsPlayEmotion; });
    bench.StepSeconds(1);
    EXPECT_EQ(actor.State(), "Emotion");
    EXPECT_EQ(actor.Clip("Emotion"), "sing");
    ASSERT_EQ(actor.PropCount(), 1u);
    EXPECT_EQ(actor.rnd.GetEmotionObjectList()[0]->Parent()->Name(), "Bip01 R Hand");
    // The emote was given 2.85 seconds and one has been stepped since it began, which leaves 1.85.
    EXPECT_NEAR(SecondsUntil([&] { return actor.ani.isEndEmotion; }), 1.85, FEW_FRAMES);
    EXPECT_TRUE(actor.Idles());
    EXPECT_EQ(ends.Count(), 1);
    ExpectNoTraceOfAnEmote(actor);

    // Each of these cuts off the one before, and HELLO comes twice, with others in between. A
    // bundle not released on a change would raise the count above the single one allowed below.
    for (int emote : {HELLO, LAUGH, SING, HELLO}) {
        actor.ani.PlayAni(emote, EMOTION_TYPE::GENERAL, "", 0);
        UntilItPlays(actor);
    }
    EXPECT_EQ(BundleCount(), bundles + 1);  // the last one's clip
}

TEST_F(Emotes, EachLooksAsItsNameSays) {
    const char* names[] = {"Hello", "Laugh", "Cry", "Angry", "Sing", "HeartHands"};
    std::vector<Actor> actors;
    // The size is read before the new actor is added, so six figures stand at x = -2.5, -1.5 and
    // so on up to 2.5, centred before the camera. The names above are picked by the same index and
    // must be at least as many as the figures.
    for (FIGURE figure : FIGURES) actors.push_back({Add(UsualLook(figure), {float(actors.size()) - 2.5f, 0, 0})});
    Settle();
    for (size_t i = 0; i < actors.size(); ++i) actors[i].ani.PlayEmotion(names[i]);
    for (const Actor& actor : actors) UntilItPlays(actor);
    bench.StepSeconds(0.7);
    Film({0, 1, 0}, 3.5f);
    Save("emotes");
    EXPECT_EQ(actors[2].Face(), "cry_small");
    EXPECT_EQ(actors[3].Face(), "angry_normal");
}

TEST_F(Emotes, ADownloadIsBridgedByWaitingButOnlyOnce) {
    Actor actor = Enter();
    // With the download manager in the scene the first request takes time, at least two seconds
    // here, and the avatar shows the Wait state meanwhile. The second request finds the clip at
    // hand and goes straight to Emotion, so Wait is heard once.
    Scene::Create("Downloads").Add<MyAssetBundleManager>();
    auto heard = actor.Listen();
    double asked = Time::SinceStart();
    actor.ctrl.SetEmotion_Single(HELLO, "");
    UntilItPlays(actor);
    EXPECT_GE(Time::SinceStart() - asked, 2);
    actor.ctrl.SetEmotion_Single(HELLO, "");
    UntilItPlays(actor);
    EXPECT_THAT(*heard, ElementsAre("Wait", "Emotion", "Emotion"));
}

TEST_F(Emotes, ALongDownloadDoesNotKeepThePlayerFromTouching) {
    Actor actor = EnterAsPlayer();
    Scene::Create("Downloads").Add<MyAssetBundleManager>();
    // The content source stops answering, so the emote stays in preparation. The touch lock has to
    // give way by itself: it still holds after 25 seconds and is gone after 25 + 10 = 35, though
    // the avatar is still preparing.
    world.content.Misbehave("", {.isSilent = true});
    actor.ani.PlayPairAni(PROPOSE, EMOTION_TYPE::FUNCTION, "", true);
    bench.StepSeconds(25);
    EXPECT_FALSE(TouchCtrl::IsOpen());
    bench.StepSeconds(10);
    EXPECT_TRUE(TouchCtrl::IsOpen());
    EXPECT_TRUE(actor.ani.IsPreparingEmotion());
}

TEST_F(Emotes, WhateverCutsOneOffLeavesNoTraceAndRaisesNoEvent) {
    Actor actor = EnterAsPlayer();
    // Three ways to break off an emote. Each is tried once while the emote is still being prepared
    // and once after it has begun, as the two leave different things to clear up.
    const std::pair<const char*, std::function<void()>> cuts[] = {{"walk", [&] { actor.ctrl.StartWalk(true); }},
                                                                  {"new look", [&] { actor.info.ResetBody(false); }},
                                                                  {"rare show", [&] {
                                                                       actor.ani.Ready_RareAni("", "anitable_staraura");
                                                                       actor.ani.PlayAni(AniState::Rare, true, true);
                                                                   }}};
    for (const auto& [name, cut] : cuts) {
        for (bool hasBegun : {false, true}) {
            SCOPED_TRACE(fmt::format("{}, begun: {}", name, hasBegun));
            actor.ani.PlayPairAni(PROPOSE, EMOTION_TYPE::FUNCTION, "", true);
            // The reserved Laugh would normally follow the propose. A cut must drop it as well, or
            // it would start during the six seconds stepped below.
            actor.ani.SetReservationEmotion("Laugh", true, false);
            EXPECT_FALSE(TouchCtrl::IsOpen());
            if (hasBegun) UntilItPlays(actor);
            cut();
            ExpectNoTraceOfAnEmote(actor);
            bench.StepSeconds(6);
            ExpectNoTraceOfAnEmote(actor);
            // Ends the walk that the first cut began. The avatar must be idling again before the
            // next round, so that each cut meets the same starting state.
            actor.ctrl.StartWalk(false);
            Settle();
            bench.StepUntil([&] { return actor.Idles(); });
        }
    }
    // Six rounds of cuts and not one end event: whoever listens for it hears of emotes that ended,
    // not of those broken off.
    EXPECT_EQ(ends.Count(), 0);
    actor.ani.PlayPairAni(PROPOSE, EMOTION_TYPE::FUNCTION, "", true);
    // The avatar goes while its propose is still being prepared and touch is shut. Nobody is left
    // to finish the emote, so its removal must open touch again; the step lets the destruction
    // take effect.
    Scene::Destroy(actor.info.Object());
    bench.Step();
    EXPECT_TRUE(TouchCtrl::IsOpen());
}

TEST_F(Emotes, OneWithoutARowCountsAsEndedAndAnUnknownOneIsPassedOver) {
    Actor actor = EnterAsPlayer();
    actor.ani.PlayAni(9999, EMOTION_TYPE::GENERAL, "", 1);
    actor.ani.PlayAni(9999, 0);
    // The error is announced before the call that logs it. The two unknown numbers above pass
    // without one, and none of the three requests raises an end event.
    bench.ExpectError("Not Emotion Name - Nothing");
    actor.ani.PlayEmotion("Nothing");
    EXPECT_EQ(ends.Count(), 0);
    // Here the emote exists but has no receiving side. That counts as an emote that ended at once,
    // so the event comes without a step and whoever waits for it isn't left hanging.
    actor.ani.PlayPairAni(HELLO, EMOTION_TYPE::GENERAL, "", false);  // nobody receives a hello
    EXPECT_EQ(ends.Count(), 1);
    ExpectNoTraceOfAnEmote(actor);
    auto heard = actor.Listen();
    // The avatar must still move on to another state by itself, which shows that the refused
    // requests didn't stall its idling.
    bench.StepUntil([&] { return !heard->empty(); });
}

TEST_F(Emotes, RequestsWaitForAControllerOrAreDropped) {
    Actor actor = Enter();
    actor.ctrl.StartWalk(true);
    // A walking avatar drops a general emote asked for in this way, but takes up the receiving
    // side of a propose, which then breaks off the walk.
    actor.ani.PlayAni(HELLO, EMOTION_TYPE::GENERAL, "", 0);
    EXPECT_TRUE(actor.ani.isEndEmotion);
    actor.ani.PlayPairAni(PROPOSE, EMOTION_TYPE::FUNCTION, "", false);
    UntilItPlays(actor);
    EXPECT_EQ(actor.Clip("Emotion"), "propose_back");

    // Resetting the body leaves the avatar for a while without a controller to play on. In that
    // gap the sender's propose is dropped, while the general request with a last argument of 1 is
    // kept and played once the body is ready.
    actor.info.ResetBody(false);
    actor.ani.PlayPairAni(PROPOSE, EMOTION_TYPE::FUNCTION, "", true);
    EXPECT_TRUE(actor.ani.isEndEmotion);
    actor.ani.PlayAni(HELLO, EMOTION_TYPE::GENERAL, "", 1);
    UntilItPlays(actor);
    EXPECT_EQ(actor.Clip("Emotion"), "hello");

    actor.info.ResetBody(false);
    // A request by name is kept through the rebuild too, and counts as running from the moment it
    // is asked for.
    actor.ani.PlayEmotion("Laugh");
    EXPECT_FALSE(actor.ani.isEndEmotion);
    UntilItPlays(actor);
    EXPECT_EQ(actor.Clip("Emotion"), "laugh");
    bench.StepUntil([&] { return actor.ani.isEndEmotion; });
    EXPECT_TRUE(actor.Idles());
    // The propose and the hello were both cut off by a body reset, so the Laugh is the one emote
    // that reached its end.
    EXPECT_EQ(ends.Count(), 1);
}

TEST_F(Emotes, GamesLoopKeepAndChainThem) {
    Actor actor = Enter();
    // With these flags the emote goes round until something else is asked for. The idle request
    // below clears it without an end event, as any other cut would.
    actor.ani.PlayEmotion("Hello", -1, 1, true, true);
    UntilItPlays(actor);
    bench.StepSeconds(10);
    EXPECT_EQ(actor.State(), "Emotion");
    actor.ani.PlayAni(AniState::IdleStart, false, true);
    ExpectNoTraceOfAnEmote(actor);

    // The last flag keeps the avatar in the Emotion state after the emote is over: it counts as
    // ended, yet no idle follows and no end event is raised.
    actor.ani.PlayEmotion("Hello", -1, 1, true, false, false, true);
    UntilItPlays(actor);
    bench.StepSeconds(10);
    EXPECT_TRUE(actor.ani.isEndEmotion);
    EXPECT_EQ(actor.State(), "Emotion");
    EXPECT_EQ(ends.Count(), 0);

    // The reservation is made before the emote it follows. When Hello ends, its event is raised
    // and Laugh has already taken its place within the same step, so the name can be checked at
    // once; Laugh then raises an event of its own.
    actor.ani.SetReservationEmotion("Laugh", true, false);
    actor.ani.PlayEmotion("Hello");
    bench.StepUntil([&] { return ends.Count() == 1; });
    EXPECT_EQ(actor.ani.currentEmotionName, "Laugh");
    bench.StepUntil([&] { return ends.Count() == 2; });
    EXPECT_TRUE(actor.Idles());
}

TEST_F(Emotes, AGroupStartsTogetherAndItsBoardGoesAtTheEnd) {
    constexpr int GROUP_BOW = 21;
    Actor first = Enter(), second = Enter(UsualLook(FIGURE::F2));
    EmotionManager::Inst()->GroupAniBoard = Scene::Create("Board");
    int place = 0;
    for (const Actor* member : {&first, &second}) {
        // Each member is told to wait before it gets its emote, so loading alone doesn't start it.
        // The second argument is the place counted from 0, and place 1 gets the row GroupBow2.
        member->ani.GroupEmotionWait();
        member->ani.PlayAni(GROUP_BOW, place++);
        EXPECT_TRUE(member->ani.IsPreparingEmotion());
    }
    bench.StepUntil([&] { return !first.ani.IsPreparingEmotion() && !second.ani.IsPreparingEmotion(); });
    bench.StepSeconds(1);
    // Both have been loaded for a second, yet the first one still idles: the group state is held
    // until GroupEmotionPlay is called.
    EXPECT_TRUE(first.Idles() && first.ani.isGroupAnimationState);
    first.ani.GroupEmotionPlay();
    second.ani.GroupEmotionPlay();
    bench.StepSeconds(0.5);
    EXPECT_EQ(second.ani.currentEmotionName, "GroupBow2");
    // State time is a fraction of the clip, so multiplying by the length gives seconds. The exact
    // comparison holds because both members were started between the same two steps and may have
    // clips of different length.
    EXPECT_EQ(first.Body().CurrentState().time * first.Body().CurrentState().length,
              second.Body().CurrentState().time * second.Body().CurrentState().length);
    bench.StepUntil([&] { return ends.Count() == 2; });
    EXPECT_FALSE(EmotionManager::Inst()->GroupAniBoard);
}

TEST_F(Emotes, APetsDuetLastsAsLongAsThePetsClip) {
    constexpr int SOLO = 60, DUET = 61;
    SceneManager::SetNowScene(SCENE::WAITINGROOM);
    std::shared_ptr<PetInfo> pet = BinaryDataReader::listPetInfo.front();
    FigureChar look = UsualLook(FIGURE::M1);
    look.AddAcc(pet->pet1_iItemSN);
    Actor owner = Enter(look), other = Enter();
    Heard petEmotes(EventHub::OnPetEmotion);
    // This avatar wears no pet, so the request must leave nothing behind.
    other.ani.PlayAni(DUET, EMOTION_TYPE::PET, "", 0);
    ExpectNoTraceOfAnEmote(other);
    owner.ani.PlayAni(DUET, EMOTION_TYPE::PET, "", 0);
    bench.StepUntil([&] { return petEmotes.Count() == 1; });
    EXPECT_EQ(owner.ani.currentEmotionName, "PetDanceOwner");
    // The pet's clip sets the length: frames at 30 a second, of which 95 percent are played. A
    // clip of 90 frames, for example, would give 90 / 30 * 0.95 = 2.85 seconds.
    EXPECT_NEAR(SecondsUntil([&] { return owner.ani.isEndEmotion; }), pet->GetFrame("Pair_Emotion1") / 30.0 * 0.95,
                FEW_FRAMES);
    owner.ani.PlayAni(SOLO, EMOTION_TYPE::PET, "", 0);
    // The solo tells the pet within the call itself, with the owner's UID and the emote number,
    // while the duet's event above had to be waited for.
    EXPECT_EQ(petEmotes.Last(), std::tuple(owner.info.m_UID(), SOLO));
    bench.StepUntil([&] { return ends.Count() == 2; });
}

// ---- Couples

TEST_F(Emotes, CouplesPlayTheirSidesAndPartWhereTheyStood) {
    std::vector<Actor> actors;
    for (FIGURE figure : FIGURES) actors.push_back({Add(UsualLook(figure))});
    Settle();
    PlayAsCouple(HIGH_FIVE, actors[0], actors[1], {-2.1f, 0, 0});
    PlayAsCouple(72, actors[2], actors[3]);
    PlayAsCouple(PARK_BENCH, actors[4], actors[5], {2.1f, 0, 0});
    for (const Actor& actor : actors) UntilItPlays(actor);
    EXPECT_EQ(actors[1].Clip("Emotion"), "high_five_back");
    EXPECT_EQ(actors[3].Clip("Emotion"), "big_hug_back");
    // On the bench both bodies leave their avatars and hang under a link object, so that the two
    // move as one. This is why the end of the emote has to give each body back to its owner.
    for (const Actor* seated : {&actors[4], &actors[5]}) EXPECT_EQ(seated->rnd.GetBody()->Parent()->Name(), "link");
    bench.StepSeconds(0.65);
    Film({0, 1, 0}, 3.6f);
    Save("couples");
    // One end for each of the six. The step after it leaves time for the bodies to return before
    // their places are checked.
    bench.StepUntil([&] { return ends.Count() == 6; });
    bench.Step();
    for (const Actor& actor : actors) {
        ExpectNoTraceOfAnEmote(actor);
        EXPECT_TRUE(actor.IsOnItsFeet());
    }
}

TEST_F(Emotes, WhoeverLeavesTheBenchTheOtherKeepsHisBody) {
    // While seated, both bodies hang on something shared. Whichever avatar is destroyed, the other
    // must end its emote and get its own body back instead of losing it along with the partner or
    // the bench.
    for (bool senderLeaves : {true, false}) {
        Actor sender = Enter(), receiver = Enter(UsualLook(FIGURE::F2));
        PlayAsCouple(PARK_BENCH, sender, receiver);
        UntilItPlays(receiver);
        const Actor& stays = senderLeaves ? receiver : sender;
        Scene::Destroy((senderLeaves ? sender : receiver).info.Object());
        bench.StepUntil([&] { return stays.ani.isEndEmotion; });
        EXPECT_TRUE(stays.IsOnItsFeet());
    }
}

TEST_F(Emotes, ADestroyedLinkPutsTheBodiesBack) {
    Actor actor = Enter();
    SceneObject& swing = Scene::Create("Swing");
    CoupleOnLink& link = swing.Add<CoupleOnLink>();
    // A height other than zero, so that the check below can tell a restored position from one
    // merely reset.
    actor.rnd.GetBody()->SetLocalPosition({0, 0.5f, 0});
    // Init has to come before the body changes its parent, because the place to go back to is read
    // there. A second Init for the same body is refused, which keeps the first record from being
    // overwritten with the place on the swing.
    EXPECT_TRUE(link.Init(actor.rnd, actor.rnd.GetBody(), swing));
    actor.rnd.GetBody()->SetParent(swing);
    EXPECT_FALSE(link.Init(actor.rnd, actor.rnd.GetBody(), swing));
    // Destroying an object takes its children along, and the body is one of them at this point.
    // The link has to hand it back first; the ASSERT below stops the test if it didn't, before the
    // body is used again.
    Scene::Destroy(swing);
    bench.Step();
    ASSERT_TRUE(actor.IsOnItsFeet());
    EXPECT_EQ(actor.rnd.GetBody()->LocalPosition().y, 0.5f);
    EXPECT_TRUE(actor.Body().IsInitialized());
}

TEST_F(Emotes, APartnerWhoseObjectNeverComesPlaysAlone) {
    Actor receiver = Enter();
    // Nobody in the scene has the UID 77. The receiver may wait for him for a while, but must then
    // play and raise its end event all the same.
    receiver.ani.PlayAni(PARK_BENCH, FIGURE::F2, false, {77, receiver.info.m_UID()});
    bench.StepUntil([&] { return ends.Count() == 1; }, 20);
}

TEST_F(Emotes, OnTheCouplePageBothSitOnOneBench) {
    constexpr int BENCH_POSE = 13;
    Actor sender{Add(UsualLook(FIGURE::M1))}, receiver{Add(UsualLook(FIGURE::F2))};
    // Poses on the couple page have numbers of their own: 13 here is a bench, as emote 73 is in
    // the room. The clip goes into the Stand1 slot, not into Emotion, so the couple holds it as
    // its idle.
    sender.info.SetCoule(true, BENCH_POSE, FIGURE::F2);
    receiver.info.SetCoule(false, BENCH_POSE, FIGURE::M1);
    Settle();
    sender.info.PlayCoupleAnimation();
    receiver.info.PlayCoupleAnimation();
    bench.StepSeconds(1);
    EXPECT_EQ(receiver.Clip("Stand1"), "bench_back");
    EXPECT_EQ(sender.rnd.GetBody()->Parent(), receiver.rnd.GetBody()->Parent());
    EXPECT_EQ(sender.rnd.GetBody()->Parent()->Layer(), Layers::Index("ViewUI"));
    EXPECT_EQ(sender.Face(), "smile_normal");
    // The bench and the two on it are on the ViewUI layer, so the camera must be told to draw that
    // layer before the picture is taken.
    camera->SetLayerMask(Layers::Mask({"Default", "ViewUI"}));
    Save("couple_page");
}

TEST_F(Emotes, APoseWithoutRowsIsRefusedWithAMessage) {
    Root::Create("UI Root", "LowerUI", 10);
    Root::Create("UpperUI Root", "UpperUI", 20);
    Scene::Create("UIManager").Add<UIManager>();
    auto isRefused = [&](const Actor& actor, const char* message) {
        bench.Step(3);
        // Reads the failure flag and clears it in one go, so the next case can't pass on an old
        // failure. The message is looked up only if the flag was set.
        return std::exchange(actor.ani.FailAnimationLoading, false) && bench.Shows(message);
    };
    Actor actor = Enter();
    actor.ani.SetCoupleInfo(FIGURE::M1, FIGURE::F2, true, 99);
    EXPECT_TRUE(isRefused(actor, "오류 코드 300201"));
    actor.ani.SetCoupleInfo(FIGURE::M1, FIGURE::F2, true, 3);
    actor.ani.SetCoupleInfo(FIGURE::M1, FIGURE::F2, true, 3);
    EXPECT_TRUE(isRefused(actor, "오류 코드 300200"));
    // HELLO is an emote for one and has no rows for a couple, so it is refused with the same code
    // as the unknown pose 99.
    actor.ani.PlayAni(HELLO, FIGURE::F2, false, {});
    EXPECT_TRUE(isRefused(actor, "오류 코드 300201"));
    EXPECT_TRUE(actor.ani.isEndEmotion && !actor.ani.isLoadingEmotion && !actor.ani.isGroupAnimationState);
}

TEST_F(Emotes, WhateverIsAskedInAnyOrderBothEndUpIdlingOnTheirFeet) {
    Actor player = EnterAsPlayer(), other = Enter(UsualLook(FIGURE::F2));
    size_t bundles = BundleCount();
    // Requests that may arrive at any moment, some of them contradicting each other. The couple's
    // request always concerns both avatars, whichever one was drawn. The changes of look bring in
    // a rare show, another figure, and rides.
    const std::function<void(const Actor&)> requests[] = {
        [](const Actor& a) { a.ctrl.SetEmotion_Single(SING, ""); },
        [](const Actor& a) { a.ctrl.SetEmotion_IEM(PROPOSE, "", true); },
        [](const Actor& a) { a.ani.PlayEmotion("Laugh"); },
        [&](const Actor&) { PlayAsCouple(PARK_BENCH, player, other); },
        [](const Actor& a) { a.ani.ForceEndemotion(); },
        [](const Actor& a) { a.ctrl.StartWalk(true); },
        [](const Actor& a) { a.ctrl.StartWalk(false); },
        [](const Actor& a) { a.ani.PlayAni(AniState::IdleStart, false, true); },
        [](const Actor& a) {
            CustomFunction::InputCharInfo(a.info, Wearing({"moon_aura", WINGS}), true);
        },
        [](const Actor& a) { CustomFunction::InputCharInfo(a.info, Wearing({"scooter"}, FIGURE::F3), false); },
        [](const Actor& a) { CustomFunction::InputCharInfo(a.info, Wearing({"tandem"}), false); }};
    // The two avatars are kept from one seed to the next, so a failure may depend on what earlier
    // seeds left behind. To repeat one, run the seeds before it as well.
    for (int seed = 0; seed < 20; ++seed) {
        SCOPED_TRACE(seed);
        ChanceSequence chance(seed);
        for (int step = 0; step < 25; ++step) {
            // The request is drawn before the avatar, an order that C++ guarantees since C++17, so
            // a seed gives the same sequence with any compiler. The upper bound of Int is
            // exclusive: Int(0, 2) is 0 or 1.
            requests[chance.Int(0, std::size(requests))](chance.Int(0, 2) ? player : other);
            // Half of the pauses last 0 to 3 steps, so that requests run into each other's
            // loading; the others last up to 99 and let something get under way.
            bench.Step(chance.Int(0, 2) ? chance.Int(0, 4) : chance.Int(0, 100));
        }
        for (const Actor* actor : {&player, &other}) actor->ctrl.StartWalk(false);
        // Time enough for whatever was asked last to load, play and end, after which both must be
        // idle, with body and ride visible and nothing left loading.
        bench.StepSeconds(20);
        for (const Actor* actor : {&player, &other}) {
            ExpectNoTraceOfAnEmote(*actor);
            EXPECT_TRUE(actor->Idles()) << actor->State();
            EXPECT_FALSE(actor->info.NowLoading() || actor->info.IsRareAni());
            EXPECT_TRUE(actor->rnd.GetBody()->IsChildOf(actor->info.Object()) && actor->rnd.GetBody()->IsActive());
            EXPECT_TRUE(!actor->info.IsRide() || actor->rnd.GetRideBody()->IsActive());
        }
    }
    for (const Actor* actor : {&player, &other}) {
        // Bundles can be compared with the start only once both wear their first looks again,
        // since a worn ride or aura keeps its own loaded.
        CustomFunction::InputCharInfo(actor->info, UsualLook(actor == &player ? FIGURE::M1 : FIGURE::F2), false);
        actor->info.ResetBody(false);
    }
    Settle();
    EXPECT_EQ(BundleCount(), bundles);
}

// ---- On a ride

TEST_F(Emotes, ARideIsHiddenForAllButItsOwnEmote) {
    constexpr int SCOOTER_TRICK = 91;
    Actor actor = Enter(Wearing({"scooter"}));
    Ref<SceneObject> scooter = actor.rnd.GetRideBody();
    actor.ani.PlayAni(HELLO, EMOTION_TYPE::GENERAL, "", 0);
    UntilItPlays(actor);
    EXPECT_FALSE(scooter->IsActive());
    EXPECT_TRUE(actor.IsOnItsFeet());
    actor.ani.PlayAni(SCOOTER_TRICK, EMOTION_TYPE::SPECIAL, "", 0);
    // The ride's own emote shuts touch when it begins and opens it half a second later, while the
    // emote is still playing.
    bench.StepUntil([&] { return !TouchCtrl::IsOpen(); });
    EXPECT_TRUE(scooter->IsActive());
    EXPECT_NEAR(SecondsUntil([] { return TouchCtrl::IsOpen(); }), 0.5, FEW_FRAMES);
    EXPECT_EQ(actor.State(), "Emotion");

    actor.ani.PlayAni(HELLO, EMOTION_TYPE::GENERAL, "", 0);
    UntilItPlays(actor);
    // Walking breaks off the hello, and the scooter is back with the rider on it within the same
    // call, before a step is made.
    actor.ctrl.StartWalk(true);
    EXPECT_TRUE(scooter->IsActive());
    EXPECT_FALSE(actor.IsOnItsFeet());
}

TEST_F(Emotes, TheEmotesRecordDecidesOnTheRide) {
    Actor actor = Enter(Wearing({"scooter", WINGS}));
    std::string tandem = Accessory("tandem").AssetName(), wings = Accessory(WINGS).AssetName();
    // Both records are set to the figure that the rule is asked about, so the cases differ in the
    // emote's record alone.
    Accessory("tandem").Figure = Accessory(WINGS).Figure = FIGURE::M1;
    const std::pair<EmotionInfo, RideRule> cases[] = {
        {{}, RideRule::Keep},
        {{.GroupName = "scooter_special"}, RideRule::Keep},
        {{.GroupName = "notworn_special"}, RideRule::Keep},
        {{.GroupName = "wings_special"}, RideRule::Hide},
        {{.ServerSendSN = 707}, RideRule::Hide},
        {{.ServerSendSN = 707, .AccId = wings}, RideRule::Hide},
        {{.AccId = tandem, .IsPremiumEmotion = true}, RideRule::LinkRiders}};
    // The avatar wears a scooter and wings. A plain emote, the scooter's own and one naming
    // something he doesn't wear leave the ride alone; one naming the wings, or one with a
    // ServerSendSN, hides it. The premium emote of a ride for two links the riders, though he came
    // on a scooter.
    for (const auto& [emote, rule] : cases)
        EXPECT_EQ(RideRuleOf(emote, actor.info, FIGURE::M1), rule) << emote.GroupName << emote.AccId;
}

// ---- VIP seats

class VipSeatEmotes : public Emotes, public VipSeats {
protected:
    // The fixture answers for the room: any UID sits in slot 0 and any slot yields the one seat
    // below, so a test has to change that seat before TakeSeat.
    int GetSlot(uint32_t) const override { return 0; }
    std::shared_ptr<VipSlotData> GetAniData(int) const override { return seat; }
    bool IsVipNorMotionChange() const override { return false; }

    void TakeSeat(const Actor& actor) {
        actor.ani.SetVIPEmotionInfo(seat->GetAniType(),
                                    {ThisTest(), [this](int, int index) { begun.push_back(index); }}, false);
        // Sitting down takes two stages: the motions are loaded first, and they may be played only
        // when both conditions hold. A seat with missing rows has to get past this point too, or
        // the wait would not be met.
        bench.StepUntil([&] { return actor.ani.IsLoadVipAnimation && actor.ani.CheckSetVip(); });
        actor.ani.PlayVIPEmotionAniInfoPlay(seat->GetAniID(actor.info.m_Figure),
                                            {ThisTest(), [this](uint32_t) { ++reports; }});
        bench.Step(2);
    }

    // The row names are made of the name, ResSlot and the motion's number: "VipSeat" with 1 gives
    // VipSeat1_1 and VipSeat1_2. The callback counts the same motions from 0.
    std::shared_ptr<VipSlotData> seat = std::make_shared<VipSlotData>(
        VipSlotData{.ServerSlot = 0, .ResSlot = 1, .Aniname = "VipSeat", .Pos = {1, 0.42f, 2}});
    std::vector<int> begun;
    int reports = 0;
};

TEST_F(VipSeatEmotes, ASpectatorSitsAndPlaysBothMotionsUntilHeLeaves) {
    seat->filter = VipRoomFilter::FACE_TEXTURE;
    Actor actor = Enter(UsualLook(FIGURE::F2), {-1, 0, 0});
    TakeSeat(actor);
    EXPECT_EQ(actor.info.Object().Position(), seat->Pos);
    EXPECT_EQ(actor.info.Object().Layer(), Layers::Index("Default"));
    EXPECT_EQ(actor.info.Object().GetInChildren<FaceTexture>()->Object().Layer(), Layers::Index("Player1"));
    EXPECT_EQ(reports, 1);
    // Asking again while he is seated must not begin the motions afresh; that would put a further
    // 0 into the list checked below.
    actor.ani.PlayVIPEmotionAniInfoPlay(seat->GetAniID(FIGURE::F2), {});
    bench.StepSeconds(5);
    EXPECT_EQ(actor.State(), "Emotion1");
    EXPECT_EQ(actor.Clip("Emotion1"), "vip_wave");
    bench.StepSeconds(4);
    EXPECT_THAT(begun, ElementsAre(0, 1, 0));

    actor.ctrl.EndVIPEmotion();
    // In the first nine seconds three motions began. As many seconds again without a new one show
    // that the cycle has stopped, and he is back where he stood before he sat down.
    bench.StepSeconds(9);
    EXPECT_EQ(begun.size(), 3u);
    EXPECT_EQ(actor.info.Object().Position(), glm::vec3(-1, 0, 0));
    EXPECT_TRUE(actor.Idles());
    EXPECT_FALSE(actor.ani.IsPlayEmotion);
}

TEST_F(VipSeatEmotes, ASeatMayCarryHimAlong) {
    seat->filter = VipRoomFilter::ADD_LINK;
    seat->trans = Scene::Create("Sofa");
    seat->trans->SetLocalPlace({0, 0.42f, 0}, FromEuler({0, 160, 0}), {1, 1, 1});
    Actor actor = Enter(UsualLook(FIGURE::F4), {3, 0, 0});
    TakeSeat(actor);
    bench.StepSeconds(5);
    // With this filter the avatar becomes a child of the sofa and takes its position, not the
    // seat's Pos, so he goes wherever the sofa goes.
    EXPECT_EQ(actor.info.Object().Parent(), seat->trans);
    EXPECT_EQ(actor.info.Object().Position(), seat->trans->Position());
    Save("vip_seat");
}

TEST_F(VipSeatEmotes, MissingRowsAndSlimesHoldUpNoRoom) {
    Actor actor = Enter();
    auto& rows = BinaryDataReader::dicVIPEmotionAnimationTable.at(FIGURE::M1);
    rows.erase("VipSeat1_2");
    bench.ExpectError("NotLoadError");
    TakeSeat(actor);
    bench.StepSeconds(5);
    // Without its second row the seat repeats the first motion, where it would otherwise report 0,
    // 1, 0.
    EXPECT_THAT(begun, ElementsAre(0, 0));
    actor.ctrl.EndVIPEmotion();

    rows.erase("VipSeat1_1");
    begun.clear();
    reports = 0;
    bench.ExpectError("NotLoadError");
    bench.ExpectError("ID:0/Figure:M1");
    TakeSeat(actor);
    PlayerInfo::Inst()->m_OnCharacterWaitingOnOff = false;
    TakeSeat(actor);
    // One report for each of the two calls, although no motion could be played: whoever waits for
    // the seat is still answered, and the avatar still sits in his place.
    EXPECT_EQ(reports, 2);
    EXPECT_THAT(begun, IsEmpty());
    EXPECT_EQ(actor.info.Object().Position(), seat->Pos);
    EXPECT_EQ(actor.info.Object().Layer(), Layers::Index("Default"));
}
