/*
 * Tests the board, the dancers' places, the camera and the closing arrows of a meeting on a loaded
 * stage. The fixture hands out the roles through EventHub; the tests then feed in scores, votes
 * and departures and read the scene. Players are known by slot, by role and by uid, and a uid here
 * is 100 plus the slot.
 */
#include <gmock/gmock.h>

#include "avatar/render/layers.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "modes/meeting/board/score_manager_meeting.h"
#include "modes/meeting/dancers/meeting_stage.h"
#include "modes/meeting/hud/arrow_line.h"
#include "modes/meeting/hud/meeting_mode_result.h"
#include "modes/meeting/hud/meeting_mode_ui.h"
#include "modes/meeting/stage/camera_ctrl_meeting.h"
#include "platform/scene/scene.h"
#include "play/stage/light/spotlight_manager.h"
#include "support/stage_bench.h"

using testing::ElementsAre;

namespace {

using Type = MeetingGenderType;

// The men are in the slots 0, 2 and 4, the women in the others. The player is the first man.
struct Meeting : StageBench {
    Meeting() : StageBench({.mode = GAMEMODE::MEETING_CLASSIC, .slots = {0, 1, 2, 3, 4, 5}}) {
        Load({UITYPE::MEETING_UI});
        // The men's uids come first and then the women's, so Male2 is slot 2 and Female2 is slot
        // 3.
        EventHub::RecvMeetingInit(100, 102, 104, 101, 103, 105);
        EventHub::RecvMeetingInitComplete();
        bench.Step(2);
    }
    static Ref<ScoreManager_Meeting> Board() { return Scene::FindFirst<ScoreManager_Meeting>(); }
    std::vector<int> Shown() const {
        std::vector<int> shown;
        for (int slot = 0; slot < 6; ++slot)
            if (Avatar(slot).Layer() == Layers::Index("Default")) shown.push_back(slot);
        return shown;
    }
    static void Choose(int slot, Type chosen) {
        EventHub::RecvSelectPartner(slot, MeetingMode_UI::Inst()->GetUID(chosen));
    }
};

}  // namespace

TEST(MeetingBoard, HasTheMenAboveTheWomenWhateverTheyScore) {
    Meeting meeting;
    auto height = [](int row) { return Scene::Find(fmt::format("Row{}", row))->LocalPosition().y; };
    // Slot 5 gets the most points of all, yet Row5 ends lowest, at 136.
    for (auto [slot, score] : {std::pair(0, 500u), {2, 800u}, {4, 800u}, {1, 10u}, {3, 20u}, {5, 9'000u}})
        meeting.Report(slot, score, MISSION_JUDGE::COOL, 2);
    meeting.bench.StepSeconds(0.5);
    // Its rows were made for the slots.
    EXPECT_THAT((std::array{height(0), height(2), height(4), height(1), height(3), height(5)}),
                ElementsAre(321, 280, 244, 208, 172, 136));
    EXPECT_THAT(Meeting::Board()->GetWinnerSlot(), ElementsAre(2, 5)) << "who draws leads by the number";
    // What a partner earns is added, 800 + 50, whereas the report after it replaces the total with
    // 100.
    EventHub::RecvPartnerScore(104, 2, 50, 4, MISSION_JUDGE::COOL);
    EXPECT_EQ(Meeting::Board()->GetScore(4), 850u);
    meeting.Report(4, 100, MISSION_JUDGE::COOL, 3);
    EXPECT_EQ(Meeting::Board()->GetScore(4), 100u);
    for (int slot : {1, 3, 5}) meeting.Leave(slot);
    // -1 stands for a sex that has nobody left.
    EXPECT_THAT(Meeting::Board()->GetWinnerSlot(), ElementsAre(2, -1));
}

TEST(MeetingStage, FromNearByTheCoupleIsAlone) {
    Meeting meeting;
    auto camera = meeting.director.As<CameraCtrl_Meeting>();
    camera->SetPlayerSlot(Type::Female1);
    EXPECT_THAT(meeting.Shown(), ElementsAre(0, 1));
    // One move takes Male1 from Female1 to Female2, so the near view has to change from slots 0
    // and 1 to slots 0 and 3. The roles and the stage are moved on separately.
    MeetingMode_UI::Inst()->MoveOn(1);
    MeetingStage::Find()->MoveOn(1);
    camera->SetPlayerSlot(Type::Female2);
    EXPECT_THAT(meeting.Shown(), ElementsAre(0, 3));
    meeting.bench.StepSeconds(1);
    float apart = meeting.Avatar(3).Position().x - meeting.Avatar(0).Position().x;
    EXPECT_TRUE(apart > 1 && apart < 1.5) << "he hasn't moved on to her";
    camera->DefultCamera();
    EXPECT_EQ(meeting.Shown().size(), 6u);
}

TEST(MeetingStage, WhoLosesTheLightStandsInTheRowAfterTheShow) {
    Meeting meeting;
    auto places = [&] {
        std::vector<std::pair<float, float>> places;
        for (int slot = 0; slot < 6; ++slot)
            places.emplace_back(meeting.Avatar(slot).Position().x, meeting.Avatar(slot).Position().z);
        return places;
    };
    auto inRow = places();
    for (int slot : {0, 1}) meeting.Report(slot, 500);
    // The best man and the best woman, slots 0 and 1 with 500 points, go into the light, while
    // slot 3 keeps its place.
    MeetingStage::Find()->LightTheBest();
    auto inLight = places();
    EXPECT_TRUE(inLight[0] != inRow[0] && inLight[1] != inRow[1] && inLight[3] == inRow[3]);
    meeting.Report(3, 900);  // late
    meeting.bench.StepSeconds(0.5);
    // With 900 points slot 3 takes over the very place of slot 1. Slot 1 must be back in the row
    // at the end, although it was no longer the one in the light.
    EXPECT_EQ(places()[3], inLight[1]);
    SpotlightManager::Inst()->OffSpotlight();
    EXPECT_EQ(places(), inRow);
}

TEST(MeetingResult, AnArrowIsFollowedByThatOfWhomItPointsAt) {
    Meeting meeting;
    Meeting::Choose(0, Type::Female2);
    Meeting::Choose(3, Type::Male1);
    Meeting::Choose(3, Type::Male3);  // the last word counts
    Meeting::Choose(4, Type::Female1);
    Meeting::Choose(2, Type::Female2);
    Ref<MeetingMode_Result> result = Scene::FindFirst<MeetingMode_Result>();
    // Her last choice is Male3, while the player is Male1.
    EXPECT_FALSE(result->IsSelectMe(Type::Female2));
    Routine drawing = result->PlayLine();
    meeting.bench.StepUntil([&] { return !drawing.IsRunning(); }, 10);
    std::vector<glm::vec3> stands;
    for (const Ref<SceneObject>& stand : Scene::Find("M_S_Dummy_Meeting_Result")->Children())
        stands.push_back(stand->Position());
    std::vector<int> order;
    for (const Ref<ArrowLineRenderer>& arrow : Scene::FindAll<ArrowLineRenderer>()) {
        glm::vec3 from = arrow->Object().Position();
        // An arrow is matched to its owner by the nearest stand, measured on the floor without the
        // height.
        order.push_back(int(std::ranges::min_element(stands, {},
                                                     [&](glm::vec3 stand) {
                                                         return glm::distance(glm::vec2(stand.x, stand.z),
                                                                              glm::vec2(from.x, from.z));
                                                     }) -
                            stands.begin()));
    }
    // The stands go by role, Male1 to Female3 as 0 to 5. Male1 points at Female2 (4), she at Male3
    // (2), and he at Female1, who has chosen nobody. There the chain ends, and Male2 (1) comes
    // next.
    EXPECT_THAT(order, ElementsAre(0, 4, 2, 1)) << "by roles; those without a choice have a mark";
}
