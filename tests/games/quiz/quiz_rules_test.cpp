/*
 * Checks single rules of the quiz: which desk a team gets, how the map marks and times its steps,
 * where the camera stands for a chance, and how teams share prize and place. Only the team test
 * plays a QuizWorld; the others call the class in question directly. The desk table and the team
 * order are static, so what a test writes there isn't tied to its world.
 */
#include "avatar/model/user_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/tables/table_manager.h"
#include "data/catalogue/item_records.h"
#include "games/game_records.h"
#include "games/quiz/king/screen/quiz_map_panel.h"
#include "games/quiz/king/stage/camera_ctrl_quiz.h"
#include "games/quiz/king/stage/char_manager_quiz.h"
#include "games/quiz/king/stage/quiz_table_ui.h"
#include "platform/render/camera.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "quiz_world.h"
#include "support/game_bench.h"

// Plain desks give way, and of two others the cleverer member's stands there.
TEST(QuizRules, ATeamHasOneDesk) {
    LobbyWorld world;
    for (int id : {2614, 2620, 2630}) {
        auto desk = std::make_shared<AccessoryInfo>();
        desk->Type = ACCESSORY_TYPE::TeamTable;
        TableManager::m_AccTable[id] = desk;
    }
    // Desk 0 stands for a member who owns none: the accessories stay empty.
    auto user = [](int desk, int iq) {
        UserInfo one;
        if (desk) one.m_Acc() = {desk};
        one.IQ = iq;
        return one;
    };
    // No desk, 2613 and 2614 all count as plain and end in 2613. IQ decides only between 2620 and
    // 2630: 4 against 5 gives the mate's 2630, while 5 against 5 keeps the member's own 2620.
    struct Case {
        int own, ownIq, mates, matesIq, shown;
    } cases[] = {{0, 1, 0, 1, 2613},       {2614, 1, 0, 1, 2613},    {2620, 1, 0, 9, 2620},
                 {2620, 1, 2614, 9, 2620}, {2613, 9, 2630, 1, 2630}, {2613, 1, 2614, 1, 2613},
                 {2620, 5, 2630, 5, 2620}, {2620, 4, 2630, 5, 2630}};
    for (const Case& one : cases) {
        UserInfo mate = user(one.mates, one.matesIq);
        EXPECT_EQ(CharManager_Quiz::GetTeamTableID(user(one.own, one.ownIq), &mate), one.shown)
            << one.own << " and " << one.mates;
    }
    EXPECT_EQ(CharManager_Quiz::GetTeamTableID(user(2620, 1), nullptr), 2620);
    // The table is static and outlives this world; later tests in the same process would still
    // find these desks.
    for (int id : {2614, 2620, 2630}) TableManager::m_AccTable.erase(id);
}

TEST(QuizRules, TheMapMarksEachQuestion) {
    GameBench world;
    UIManager::Inst()->CreateUI(UITYPE::INGAMEQUIZ_UI);
    world.WaitFor(UITYPE::INGAMEQUIZ_UI);
    Ref<QuizMapPanel> map = UIManager::Inst()->UIObj(UITYPE::INGAMEQUIZ_UI)->GetInChildren<QuizMapPanel>(true);
    // One letter for each station in order: a dot while its mark is hidden, O for the success
    // sprite, X for another one.
    auto marks = [&] {
        std::string shown;
        for (Ref<SceneObject> place : world.bench.Find("Map/All/Stations").Children()) {
            Ref<SceneObject> mark = place->FindChild("Station")->FindChild("Result");
            bool isRight = mark->Get<Sprite>()->SpriteName() == "popup_round_success";
            shown += !mark->IsSelfActive() ? '.' : isRight ? 'O' : 'X';
        }
        return shown;
    };
    map->ShowMap(0, 1);
    // There are 13 stations for 12 questions. Questions 1 to 6 stand at places 0 to 5, place 6
    // belongs to the standings, and questions 7 to 12 follow at places 7 to 12. The numbers -1, 0
    // and 13 must leave no mark.
    for (int question : {-1, 0, 1, 6, 7, 12, 13}) map->SetQuizState(question, true);
    EXPECT_EQ(marks(), "O....O.O....O");
    Ref<SceneObject> reward = world.bench.Find("Map/All/Reward");
    // Going on to question 8 fills the gaps behind it: 2 to 5 turn into X, while 1, 6 and 7 keep
    // their O.
    EXPECT_EQ(map->ShowMap(8, 0), 0);
    EXPECT_EQ(marks(), "OXXXXO.O....O") << "what has passed without an answer is a failure, but for the standings";
    EXPECT_FALSE(reward->IsSelfActive());
    EXPECT_TRUE(world.bench.StepUntil([&] { return map->isDone(); }, 2.2));

    // Gone on with after a pause, a step takes what is left of its two seconds.
    EXPECT_EQ(map->ShowMap(9, 0.3f), 0);
    // With 0.3 seconds already used up, 1.7 of the two are left to wait.
    double begin = Time::SinceStart();
    ASSERT_TRUE(world.bench.StepUntil([&] { return map->isDone(); }, 3));
    EXPECT_NEAR(Time::SinceStart() - begin, 1.7, 0.05);
    // Five seconds are more than the step takes, so it is done at once and the remaining 3 are
    // handed back.
    EXPECT_FLOAT_EQ(map->ShowMap(9, 5), 3);
    EXPECT_TRUE(map->isDone());
}

TEST(QuizRules, AChanceIsFilmedFromBeforeItsPlayer) {
    GameBench world;
    Ref<CameraCtrl_Quiz> director = Templates::Create("Camera/Quiz_CameraCtrl")->Get<CameraCtrl_Quiz>();
    SceneObject& player = Scene::Create("Player");
    // From here the camera has to stand 4.75 further along z and 1.5 up, at (2, 1.5, 7.75),
    // looking back along negative z at the player.
    player.SetPosition({2, 0, 3});
    director->SetChance(player);
    Ref<Camera> camera = Camera::Main();
    ASSERT_TRUE(camera);
    EXPECT_LT(glm::distance(camera->Object().Position(), glm::vec3(2, 1.5f, 7.75f)), 1e-3f);
    EXPECT_LT(glm::distance(camera->Object().Forward(), glm::vec3(0, 0, -1)), 1e-3f);
}

// A team's prize is a fifth higher, and it shows its place when both have answered.
TEST(QuizRules, TeamsShareAPlace) {
    QuizWorld world(3, GAMEMODE::QUIZ_TEAM);
    // Answers nothing: with 0 as the goal it merely waits for the song.
    world.AnswerTo(0);
    world.WaitForQuestion(1);
    Ref<InGameManager_Quiz> game = QuizWorld::Client();
    auto prize = [&](int order) {
        game->ingameUI->SetPrizeMoney(order);
        return world.bench.Get<Label>("Question/Prize/Money").Text();
    };
    for (auto& row : game->QuizRewardData = {game->QuizRewardData.begin(), game->QuizRewardData.end()}) {
        // Changes a copy, so that whoever else holds the record keeps the old rewards.
        row = std::make_shared<QUIZ_REWARD_DATA>(*row);
        row->Rewards = {105, 55};
    }
    EXPECT_EQ(prize(1), "126") << "no team has answered";
    EXPECT_EQ(prize(2), "0");
    // Now the second reward counts: 55 and a fifth make 66, as 105 and a fifth made 126 above.
    QuizTableUI::TeamOrder = 1;
    EXPECT_EQ(prize(0), "66");

    auto tableOf = [&](const Local::Member& player) {
        return game->charManager->GetCharacterData(player.Uid())->tableUI;
    };
    // The map is ordered by team number, so its two ends are the two teams once the size is known
    // to be 2.
    std::map<uint8_t, std::vector<const Local::Member*>> teams;
    for (const Local::Member* player : world.Room().Players()) teams[player->team].push_back(player);
    ASSERT_EQ(teams.size(), 2u);
    game->charManager->SettingTableHide();
    const auto &first = teams.begin()->second, &second = teams.rbegin()->second;
    // SetOrder is true only for the mate who completes a team. The second team is complete with
    // the third answer, the first with the fourth, and then two teams have a place.
    EXPECT_FALSE(tableOf(*first[0])->SetOrder(1));
    EXPECT_FALSE(tableOf(*second[0])->SetOrder(2));
    EXPECT_TRUE(tableOf(*second[1])->SetOrder(3));
    EXPECT_TRUE(tableOf(*first[1])->SetOrder(4));
    EXPECT_EQ(QuizTableUI::TeamOrder, 2);
}
