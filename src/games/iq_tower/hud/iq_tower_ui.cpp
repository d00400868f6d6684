/*
 * Runs the tower's screen from the lobby to the question and its answer. A click asks the server
 * for a challenge; if it is granted, the question and its picture are loaded and kept here, and
 * the manager takes over. SetChallenge shows what was kept, and an answer, whether tapped or drawn
 * when time runs out, goes through Choose to the manager. Initialize must have set the manager
 * before any of this. During the ride the screen flashes signs and passes calls on to the
 * resurrection.
 */
#include "games/iq_tower/hud/iq_tower_ui.h"

#include "app/scene_manager.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/model/player_info.h"
#include "avatar/tags/char_name_tag.h"
#include "core/screens/back_key.h"
#include "core/screens/error_popup.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "core/tables/table_manager.h"
#include "core/texts/text_enum.h"
#include "core/waiting/busy.h"
#include "core/waiting/waits.h"
#include "data/inventory/item_manager.h"
#include "games/game_records.h"
#include "games/iq_tower/hud/iq_tower_resurrection.h"
#include "games/iq_tower/iq_tower_elevator.h"
#include "games/iq_tower/iq_tower_manager.h"
#include "games/quiz/question/digit_countdown.h"
#include "platform/device/culture.h"
#include "platform/render/camera.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "platform/ui/ui_tools.h"

REFLECT(IQTowerQuestion, QuestionSheet, FIELDS(spQuizBackground))
REFLECT(IQTowerUI, QuizUIBase,
        FIELDS(goMainLobby, goChallenge, tfFloor, tfFloorStart, tfFloorEnd, spBulb, lbChallengeGold, lbCurrntFloor,
               m_bestFloor, btChallenge, m_sheet, m_countdown, m_blind, resurrection, m_verdict),
        METHODS(OnClickChallenge, OnClick_Yes, OnClick_No, OnClickExit))

// ---- The question's panel

void IQTowerQuestion::Print(const QUIZDATA& question, std::shared_ptr<Texture> picture) {
    bool isOfChance = question.Type == EQuizType::IQTOWER_Random;
    spQuizBackground->SetSpriteName(isOfChance ? "iq_dialogue_type2" : "iq_dialogue_type1");
    PrintHead(question, fmt::format("IQ. {}", PlayerInfo::Inst()->m_currntIQ));
    PrintQuestion(question.Question, std::move(picture));
}

std::string IQTowerQuestion::LevelSprite(const QUIZDATA& question) const {
    constexpr int HARDEST = 99;
    // Difficulty 7 gives iq_dialogue_difficulty_star07; a type other than OX, or a difficulty
    // outside 1 to 99, gets the random sprite.
    bool isKnown = question.Type == EQuizType::OX && question.Difficulty >= 1 && question.Difficulty <= HARDEST;
    return isKnown ? fmt::format("iq_dialogue_difficulty_star{:02}", question.Difficulty)
                   : "iq_dialogue_difficulty_random";
}

// ---- The tower's lobby

void IQTowerUI::OnCreate() {
    QuizUIBase::OnCreate();
    goChallenge->SetActive(false);
    spBulb->SetAlpha(0);
    StopBlind();
}

void IQTowerUI::Initialize(Ref<IQTowerManager> mgr) {
    manager = mgr;
    SetLobby();
    PlaceBulb();
}

// Over the player's head, which never moves sideways before the question is answered.
void IQTowerUI::PlaceBulb() {
    Ref<CharNameTag> tag = manager->userCharCtrl->Object().GetInChildren<CharNameTag>(true);
    Ref<Camera> camera = Camera::Main();
    if (!tag || !camera) return;
    SceneObject& bulb = spBulb->Object();
    // The tag's place goes from the world to the screen and then into the space of the bulb's
    // parent, and only its height is used.
    glm::vec2 head = UiTools::FromScreen(camera->WorldToScreen(tag->Object().Position()), *bulb.Parent());
    bulb.SetLocalPosition({0, head.y, 0});
}

int IQTowerUI::Floors() {
    return int(TableManager::m_IQTowerRewardTable.size());
}

void IQTowerUI::SetLobby() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    goMainLobby->SetActive(true);
    goChallenge->SetActive(false);
    m_bestFloor->SetText(FloorText(player.m_maxIQ));
    lbCurrntFloor->SetText(FloorText(player.m_currntIQ));
    // The lowest floor gives 0 and the highest 1: of 101 floors, 51 gives 0.5. The inner max keeps
    // a table of one row or none from dividing by zero.
    float share = float(player.m_currntIQ - 1) / float(std::max(Floors() - 1, 1));
    tfFloor->SetLocalPosition(
        glm::mix(tfFloorStart->LocalPosition(), tfFloorEnd->LocalPosition(), std::clamp(share, 0.f, 1.f)));
    ShowPrice();
}

// A floor that the player has been on before costs half.
void IQTowerUI::ShowPrice() {
    int floor = PlayerInfo::Inst()->m_currntIQ;
    // On floor 5 with a best of 8, floor 6 is a retry, and its 25 gold become 13, as halves round
    // up. With a best of 5 it costs the full 25. On the top floor nothing is halved.
    bool isRetry = floor < Floors() && floor < PlayerInfo::Inst()->m_maxIQ;
    std::shared_ptr<IQTOWER_REWARD_DATA> next = TableManager::m_IQTowerRewardTable.get(std::min(floor + 1, Floors()));
    int gold = next ? next->Gold : 0;
    btChallenge->SetNormalSprite(isRetry ? "iq_btn_retry" : "iq_btn_challenge");
    btChallenge->SetPressedSprite(isRetry ? "iq_btn_retry_click" : "iq_btn_challenge_click");
    lbChallengeGold->SetText(Culture::Grouped(isRetry ? (gold + 1) / 2 : gold));
}

// ---- A challenge

void IQTowerUI::OnClickChallenge() {
    // A second tap while a challenge is still being asked for or loaded must not ask for another.
    if (m_challenge.IsRunning()) return;
    if (PlayerInfo::Inst()->m_currntIQ >= Floors()) return UIManager::Inst()->Popup_Message(TextEnum::Tower_BestFloor);
    SoundManager::Inst()->PlaySE(eSoundEffect::SE_ButtonType1);
    m_challenge = Challenge();
}

Routine IQTowerUI::Challenge() {
    // Held to the end of the routine, so touches stay blocked through ChallengeProcess too.
    Busy busy = Busy::SpinnerAndNoTouch();
    Outcome answer = co_await manager->NetIQTower->ReqChallenge();
    if (!answer) co_return;
    // The declarators run from left to right, so the result byte is read before the quiz ID.
    int result = answer.Rest.ReadAsByte(), quizID = int(answer.Rest.ReadAsUInt32());
    if (result == NetComponent_IQTower::ACCEPTED)
        co_await ChallengeProcess(quizID);
    else if (result == NetComponent_IQTower::NO_GOLD)
        UIManager::Inst()->Popup_Message(TextEnum::Tower_NoGold);
    else
        ErrorPopup::Popup(fmt::format("Error : {}", result));
}

Routine IQTowerUI::ChallengeProcess(int quizID) {
    m_question = TableManager::m_QuizTable.get(quizID);
    // Without this a question with no picture would show the last one's.
    quizImage = nullptr;
    if (m_question && m_question->Image) quizImage = co_await LoadPicture(m_question->Image);
    co_await ItemManager::Fetch(USERINFO_TYPE::CASH_INFO);
    // Both types are answered with yes or no, all that this screen offers. Another type or an
    // unknown ID ends in an error message and the lobby.
    bool isOX = m_question && (m_question->Type == EQuizType::OX || m_question->Type == EQuizType::IQTOWER_Random);
    if (isOX) co_return manager->StartChallenge();
    ErrorPopup::Popup(fmt::format("{} : {}", m_question ? "Not OX Quiz!" : "QuizTable Not ID", quizID));
    SetLobby();
}

// Needs the question that ChallengeProcess has kept; it is used here without a check.
void IQTowerUI::SetChallenge() {
    constexpr double SECONDS = 10;
    bool isOfChance = m_question->Type == EQuizType::IQTOWER_Random;
    goMainLobby->SetActive(false);
    goChallenge->SetActive(true);
    m_sheet->Print(*m_question, quizImage);
    PlaySound("QZ_Timer", false, true, true);
    m_countdown->SetPrefix(isOfChance ? "iq_dialogue2_num" : "iq_dialogue_num");
    m_countdown->Start(SECONDS, {this, [this] { Choose(Random.Next(0, 2) == 0); }});
}

void IQTowerUI::Choose(bool isYes) {
    if (!goChallenge->IsSelfActive()) return;  // two fingers
    // Hiding comes first: it switches the panel off, so the check above turns away any later
    // answer to the same question.
    Hide();
    manager->SelectionYesOrNo(isYes);
}

void IQTowerUI::Hide() {
    // The angels' song uses this channel too, so it is stopped only when the question, and with it
    // the timer's sound, is up.
    if (goChallenge->IsSelfActive()) StopSound(true);
    m_countdown->Stop();
    goMainLobby->SetActive(false);
    goChallenge->SetActive(false);
}

// ---- The way out

void IQTowerUI::OnClickExit() {
    // While the player is being asked, another click or the back key opens no second popup.
    if (!m_leaving.IsRunning()) m_leaving = Leave();
}

Routine IQTowerUI::Leave() {
    if (co_await AskYesOrNo(TextEnum::Scene_GotoLobby)) SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
}

bool BackKey::LeaveTower() {
    bool isThere = SceneManager::NowScene() == SCENE::QUIZ_IQTOWER;
    Ref<SceneObject> screen = isThere ? UIManager::Inst()->UIObj(UITYPE::IQTOWER_UI) : nullptr;
    if (screen) screen->GetInChildren<IQTowerUI>(true)->OnClickExit();
    // False means that this isn't the tower or that its screen isn't there; a popup already open
    // still gives true.
    return bool(screen);
}

// ---- The ride

Routine IQTowerUI::Flash(Ref<Sprite> sign, double after, double seconds) {
    constexpr float FADE = 0.1f;
    co_await Seconds(after);
    TweenAlpha::Begin(sign->Object(), FADE, 1);
    // The wait covers the fade in, so the sign stands in full for the given time: the verdict is
    // full at 0.1 seconds, begins to fade at 2.6 and is gone at 2.7.
    co_await Seconds(FADE + seconds);
    TweenAlpha::Begin(sign->Object(), FADE, 0);
}

void IQTowerUI::ShowVerdict(EIQTowerResult result) {
    using enum EIQTowerResult;
    m_verdict->SetSpriteName(result == Success ? "iq_result_right"
                             : result == Fail  ? "iq_result_wrong"
                                               : "iq_result_saved");
    Flash(m_verdict, 0, 2.5);
}

void IQTowerUI::StartBlind() {
    m_blind->SetEnabled(true);
}

void IQTowerUI::StopBlind() {
    m_blind->SetEnabled(false);
    // Disabling alone would leave the blind at whatever value it had reached.
    m_blind->SetValue(0);
}

void IQTowerUI::TurnClock(float velocity) {
    resurrection->TimerUpdate(velocity);
}

void IQTowerUI::ShowResurrection(bool isShow, float duration) {
    resurrection->CharacterShow(isShow, duration);
}

float IQTowerUI::HeavenAlpha() const {
    return resurrection->Alpha();
}
