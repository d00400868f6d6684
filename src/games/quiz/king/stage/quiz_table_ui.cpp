/*
 * Runs the display of one desk: one of three groups (order, result, chance), two lights in one
 * material, and an answer bubble for each player. Initialize comes first, since it sets the frame
 * and decides whether this is a team's desk; AddLinkCharacter then adds the players. For a team,
 * SetOrder and SetResult wait until they have been called for each player, by a counter that Hide
 * sets back.
 */
#include "games/quiz/king/stage/quiz_table_ui.h"

#include "app/scene_manager.h"
#include "games/game_records.h"
#include "games/quiz/answer/quiz_rightanswer.h"
#include "platform/scene/log.h"
#include "platform/scene/scene.h"
#include "platform/stage/renderer.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(QuizTableUI, Component,
        FIELDS(goOrder, goResult, goChance, lbAccumulateScore, lbScore, spOrder, spRankIcon, spCanceIcon, meshRenderer,
               colorFirst, colorOrder, colorSuccess, colorFail, colorChance))

void QuizTableUI::OnCreate() {
    TeamOrder = 0;
    if (!meshRenderer) meshRenderer = Object().GetInParents<Renderer>(true);
    // Without a renderer m_lights stays null, and the methods for the lights then do nothing.
    if (!meshRenderer) return Log::Error("QuizTableUI Not MeshRenderer!!");
    m_lights = meshRenderer->OwnMaterial();
    SetAccumulateScore(0);
    if (m_lights) m_lights->Set("_Color1", colorFirst);
}

// The bubbles hang under the parents given to AddLinkCharacter, not under the desk, so they are
// destroyed here one by one.
void QuizTableUI::OnDestroy() {
    for (const auto& [uid, bubble] : rightanswers)
        if (bubble) Scene::Destroy(bubble->Object());
}

void QuizTableUI::Initialize(Ref<SceneObject> main, std::shared_ptr<Atlas> atlas) {
    mainObj = main;
    for (Ref<Sprite> sprite : Object().GetAllInChildren<Sprite>(true)) sprite->SetAtlas(atlas);
    // Made once, however often Initialize runs. Its presence is what IsOfTeam tests, and
    // AddLinkCharacter can enter players in it only if it is already there.
    if (SceneManager::NowScene() == SCENE::INGAME_QUIZ_TEAM && !rightanswerTeam) {
        rightanswerTeam = Templates::Create("Quiz/QuizRightanswerTeam")->Get<QuizRightanswerTeam>();
        rightanswerTeam->Object().SetParent(mainObj);
        rightanswerTeam->Object().SetLocalEuler({-90, -180, 0});
    }
    FirstLight(false);
    Hide();
}

// Leaves the first light as it is; only FirstLight switches that. TeamOrder is shared by all
// desks, so hiding a single one restarts the count for all of them.
void QuizTableUI::Hide() {
    ShowOnly(nullptr);
    SetStateLight(false);
    for (const auto& [uid, bubble] : rightanswers) bubble->Hide();
    checkCount = 0;
    TeamOrder = 0;
}

// ---- The frame

void QuizTableUI::SetPosition() {
    // Must run while the frame is in its place. After ObjectHide it would keep the far-off
    // position, and ObjectShow would bring the desk back there.
    resetPosition = mainObj->Position();
    resetRotation = mainObj->Rotation();
}

void QuizTableUI::ObjectShow() {
    mainObj->SetPosition(resetPosition);
    mainObj->SetRotation(resetRotation);
}

void QuizTableUI::ObjectHide() {
    mainObj->SetPosition({-99999, 0, 0});
}

// ---- Its players

void QuizTableUI::AddLinkCharacter(uint32_t uid, SceneObject& parent) {
    Ref<SceneObject> bubble = Templates::Create("Quiz/QuizRightanswer");
    bubble->SetParent(parent);
    bubble->SetLocalEuler({0, -180, 0});
    rightanswers[uid] = bubble->Get<QuizRightanswer>();
    if (rightanswerTeam) rightanswerTeam->AddCharacter(uid);
}

void QuizTableUI::RemoveCharacter(uint32_t uid) {
    auto bubble = rightanswers.find(uid);
    if (bubble == rightanswers.end()) return;
    if (bubble->second) Scene::Destroy(bubble->second->Object());
    rightanswers.erase(bubble);
    // A shared desk stays as long as one of its players does.
    if (rightanswers.empty()) Scene::Destroy(mainObj);
}

void QuizTableUI::RightanswerShow(uint32_t uid, EQuizType type, const std::string& rightanswer, bool isSuccess,
                                  bool isChance) {
    if (!isTeamUser(uid)) return;
    // The shared bubble needs two players who both answer. When one has left, or a chance is only
    // the taker's, the player's own bubble shows the answer.
    if (rightanswers.size() < 2 || isChance || !rightanswerTeam)
        rightanswers[uid]->Show(type, rightanswer, isSuccess);
    else
        rightanswerTeam->Show(uid, type, rightanswer, isSuccess);
}

void QuizTableUI::StartBulb(uint32_t uid) {
    if (isTeamUser(uid)) rightanswers[uid]->StartBulb();
}

// ---- The display

void QuizTableUI::ShowOnly(Ref<SceneObject> group) {
    // With null no group matches, so all three go dark.
    for (Ref<SceneObject> other : {goOrder, goResult, goChance}) other->SetActive(other == group);
}

void QuizTableUI::ShowIcon(Sprite& icon, const std::string& name) {
    // The two icons exclude each other; the one that isn't passed in is switched off.
    spRankIcon->Object().SetActive(&icon == spRankIcon.Get());
    spCanceIcon->Object().SetActive(&icon == spCanceIcon.Get());
    icon.SetSpriteName(name);
    icon.MakePixelPerfect();
}

void QuizTableUI::SetStateLight(bool isOn, const Color& color) {
    if (!m_lights) return;
    if (isOn) m_lights->Set("_Color2", color);
    m_lights->Set("_Value2", isOn ? 1.f : 0.f);
}

void QuizTableUI::FirstLight(bool isOn) {
    if (m_lights) m_lights->Set("_Value1", isOn ? 1.f : 0.f);
}

void QuizTableUI::SetAccumulateScore(uint32_t score) {
    lbAccumulateScore->SetText(std::to_string(score));
}

bool QuizTableUI::IsLastOfTeam() {
    // Counts calls, not players, so each player may be reported once between two calls of Hide.
    // SetOrder and SetResult share the count: after two orders without a Hide, the first result
    // would make it 3 of 2 and show at once.
    return ++checkCount >= int(rightanswers.size());
}

bool QuizTableUI::SetOrder(int order) {
    if (IsOfTeam()) {
        if (!IsLastOfTeam()) return false;
        // A team's own number replaces the one passed in. The first call at a desk of two returns
        // false; the second makes it complete, and the first complete team gets 1, the next 2.
        order = ++TeamOrder;
    }
    ShowOnly(goOrder);
    spOrder->SetSpriteName(strOrder + std::to_string(order));
    spOrder->MakePixelPerfect();
    SetStateLight(true, colorOrder);
    return true;
}

void QuizTableUI::SetResult(int rank, int score, const std::string& chanceIconName) {
    bool isChance = !chanceIconName.empty();
    // At a team's desk the earlier player's rank and gold aren't shown; the later call supplies
    // both. A chance shows at once and leaves the count alone.
    if (IsOfTeam() && !isChance && !IsLastOfTeam()) return;
    ShowOnly(goResult);
    if (isChance)
        ShowIcon(*spCanceIcon, chanceIconName);
    else
        ShowIcon(*spRankIcon, rank < 1 ? "" : strRank + std::to_string(rank));
    SetStateLight(true, isChance ? colorChance : rank < 1 ? colorFail : colorSuccess);
    lbScore->Object().SetActive(true);
    // Only gains need a sign added: 50 gives "+50", 0 gives "0", and -30 brings its own minus.
    lbScore->SetText((score >= 1 ? "+" : "") + std::to_string(score));
}

void QuizTableUI::SetChance() {
    ShowOnly(goChance);
}

void QuizTableUI::SetWinner() {
    ShowOnly(goResult);
    ShowIcon(*spRankIcon, strWinner);
    lbScore->Object().SetActive(false);
}
