/*
 * Runs the versus screen of two players, from the intro before the song to the outcome after it.
 * Init stores the managers that the later steps use and hides the stage. Match shows the panel,
 * waits for the display time and calls the start callback; EndVersus brings back the stage and, if
 * asked, the game screens. Ladder results come in by event and are kept by UID until Result reads
 * them, shows the outcome and leaves for the lobby. Result_Challenge shares that display, but is
 * given its result and stays in the scene.
 */
#include "modes/ranking_match/ranking_match_result.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "avatar/model/user_info.h"
#include "avatar/render/layers.h"
#include "core/rules/custom_function_items.h"
#include "core/rules/game_mode.h"
#include "core/rules/helper.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/sound/sound_manager.h"
#include "core/stage/stage_loader.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "modes/ranking_match/ranking_match_result_info.h"
#include "platform/stage/particle_system.h"
#include "platform/template/templates.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "play/stage/board/music_info_classic.h"
#include "play/stage/board/score_manager_classic.h"
#include "play/stage/cameras/camera_ctrl_base.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "play/stage/light/stage_tint.h"
#include "requests/rooms/net_scenario_enter_room.h"
#include "social/challenge/solo_rank.h"
#include "social/ranking/ranking_rows.h"

REFLECT(RankingMatchResult, Component,
        FIELDS(m_left, m_right, VShadowSprite, VSprite, SShadowSprite, SSprite, ResultSprite, GainBackSprite,
               GainTextLabel, GainExpBeatLabel),
        METHODS(PlayVersus, NextStep, PlayWinParticle))

namespace {

constexpr int HAND_ACCESSORIES = 1;
constexpr int HIGHEST_LADDER_GRADE = 10;
constexpr double SECONDS_OF_RESULT = 7;

// The side must have a child of this name with this component, since the result is dereferenced at
// once.
template <class T>
T& PartOfSide(SceneObject& side, const char* name) {
    return *side.FindChild(name)->Get<T>();
}

// Three grades share a metal: 1 to 3 are bronze, 4 to 6 silver, 7 to 9 gold, and 10 is diamond.
// Grade 5 on the right gives (5 - 1) / 3 = 1, so rank_slot_2p_01_02silver. The grade must be from
// 1 to 10 to stay within the table.
std::string LadderPlate(int grade, bool isRight) {
    constexpr const char* METALS[] = {"01bronze", "02silver", "03gold", "04diamond"};
    return fmt::format("rank_slot_{}p_01_{}", isRight ? 2 : 1, METALS[(grade - 1) / 3]);
}

// The change follows the score with its sign and a colour code, blue for a gain and red for a
// loss: 1200 and 15 give "1200 [3366ff](+15)". Without a change there is just the number.
std::string LadderScoreText(int score, int add) {
    if (add == 0) return std::to_string(score);
    return fmt::format("{} [{}]({:+})", score, add > 0 ? "3366ff" : "cc2929", add);
}

}  // namespace

Ref<RankingMatchResult> RankingMatchResult::Find() {
    return Scene::FindFirst<RankingMatchResult>();
}

void RankingMatchResult::OnCreate() {
    Object().Get<Panel>()->SetAlpha(0);
    // At scale zero the result stays unseen until ShowOutcome gives it a size.
    ResultSprite->Object().SetLocalScale(glm::vec3(0));
    EventHub::OnSetRankingMatchResult.Add(this, &RankingMatchResult::SetLadderInfo);
}

void RankingMatchResult::OnDestroy() {
    // HideStage creates this backdrop from a template of its own, so it is destroyed here.
    Scene::Destroy(m_backendUI);
}

// ---- The two sides

void RankingMatchResult::SetMatchingResult(bool isRight, const std::string& name, GENDER gender, int rank, int score,
                                           int add) {
    SceneObject& side = *(isRight ? m_right : m_left);
    // Grade 0 is shown as grade 1. Outside 0 to 10 both pictures stay as they are, which also
    // keeps LadderPlate within its table.
    if (rank >= 0 && rank <= HIGHEST_LADDER_GRADE) {
        int grade = std::max(rank, 1);
        PartOfSide<Sprite>(side, "Rank").SetSpriteName(LadderPlate(grade, isRight));
        PartOfSide<Sprite>(side, "Medal").SetSpriteName(CustomFunction::GetRankIconName(grade));
    }
    PartOfSide<Label>(side, "Score").SetText(LadderScoreText(score, add));
    ShowPlayer(isRight, name, gender);
}

void RankingMatchResult::ShowPlayer(bool isRight, const std::string& name, GENDER gender) {
    SceneObject& side = *(isRight ? m_right : m_left);
    PartOfSide<Sprite>(side, "Gender")
        .SetSpriteName(gender == GENDER::FEMALE ? "ranking_tag_female" : "ranking_tag_male");
    PartOfSide<Label>(side, "Name").SetText(name);
}

// Empties both sides for Result_Challenge, which fills in none of these itself.
void RankingMatchResult::SetMatchingResult() {
    for (const Ref<SceneObject>& side : {m_left, m_right}) {
        for (const char* picture : {"Rank", "Medal", "Gender"}) PartOfSide<Sprite>(*side, picture).SetSpriteName("");
        for (const char* text : {"Name", "Score"}) PartOfSide<Label>(*side, text).SetText("");
    }
}

// ---- The intro

void RankingMatchResult::Init(Ref<CharManager_Ingame> charManager, Ref<ScoreManager_Classic> scoreManager,
                              Ref<CameraCtrl_Base> cameraCtrl) {
    m_charManager = charManager;
    m_scoreManager = scoreManager;
    m_cameraCtrl = cameraCtrl;
    // This decides two things later: StartIngame leaves out VisibleUI_Challenge, and in a draw
    // both players play "Win".
    m_RankingMode = true;
    m_charManager->HideAcc(HAND_ACCESSORIES, true);
    for (const std::shared_ptr<UserInfo>& user : m_charManager->GetUserInfo()) {
        if (user->IsPlayer())
            EventHub::SetOwnSlotNumber(user->m_SlotNum);
        else
            EventHub::SetEnemySlotNumber(user->m_SlotNum);
    }
    const auto& matched = Helper::g_LadderUserInfoList;
    // The first entry goes to the left and the second to the right; more are ignored, and a
    // missing one leaves its side untouched. The change of 0 shows the bare score.
    for (size_t i = 0; i < std::min<size_t>(matched.size(), 2); ++i)
        SetMatchingResult(i == 1, matched[i]->NickName, matched[i]->Gender, matched[i]->LadderGrade,
                          matched[i]->LadderScore, 0);
    HideStage();
    ShowGameScreens(false);
}

void RankingMatchResult::HideStage() {
    if (!m_backendUI) m_backendUI = Templates::Create("Prefab/Backend UI");
    // The stage is moved to a hidden layer instead of being taken down, so ShowStage only has to
    // move it back.
    StageLoader::Inst()->SetLayer(Layers::Index(GameLayers::HIDDEN));
    m_charManager->FootHoldActive(false);
}

void RankingMatchResult::ShowStage() {
    if (m_backendUI) m_backendUI->SetActive(false);
    StageLoader::Inst()->SetLayer(Layers::Index("Default"));
    m_charManager->FootHoldActive(true);
}

void RankingMatchResult::ShowGameScreens(bool isShown) {
    if (Ref<MusicInfo_Classic> song = Scene::FindFirst<MusicInfo_Classic>()) song->SetVisible(isShown);
    if (m_scoreManager) m_scoreManager->SetVisible(isShown);
    // UIHide asks the opposite question, hence the negation.
    if (Ref<SoloRank> gap = SoloRank::Find()) gap->UIHide(!isShown);
    // The Classic buttons lie where the players' plates are.
    if (Ref<SceneObject> input = UIManager::Inst()->UIObj(UITYPE::CLASSIC_INPUT))
        input->Get<Panel>()->SetAlpha(isShown ? 1 : 0);
}

void RankingMatchResult::Match(Callback<void()> startIngame) {
    EventHub::HideNameTag(true);
    Object().Get<Panel>()->SetAlpha(1);
    ResultSprite->SetAlpha(0);
    // The call goes by name, so PlayVersus has to stay in METHODS above. BeginResult cancels it if
    // the match is decided before it is due.
    CallLater("PlayVersus", 1);

    FIGURE left = FIGURE::F1, right = FIGURE::F1;
    for (const std::shared_ptr<UserInfo>& user : m_charManager->Info())
        (user->m_isMaster ? left : right) = user->Figure();
    if (m_cameraCtrl) m_cameraCtrl->RankCamera(left, right);
    m_charManager->ChangeAnimationController(true);
    m_charManager->PlayAni("Provoke", false);

    // The callback has to be in place before the intro starts, as the intro calls it when its time
    // is up. The routine is kept in m_intro so that BeginResult can stop it.
    m_startIngameDelegate = std::move(startIngame);
    m_intro = Intro();
}

// In real time, which runs on while the device sleeps: both players' songs begin together.
Routine RankingMatchResult::Intro() {
    co_await RealSeconds(m_displayTime);
    StartIngame();
    NormalFacial();
}

void RankingMatchResult::PlayVersus() {
    for (const Ref<Sprite>& letter : {VShadowSprite, VSprite}) letter->Object().SetActive(true);
}

void RankingMatchResult::NextStep() {
    for (const Ref<Sprite>& letter : {SShadowSprite, SSprite}) letter->Object().SetActive(true);
}

void RankingMatchResult::NormalFacial() {
    m_charManager->PlayAni();
}

// Takes back what Init and Match set up for the intro: name tags, hand accessories, the panel and
// the animation controller. The stage stays hidden until EndVersus.
void RankingMatchResult::StartIngame() {
    EventHub::HideNameTag(false);
    m_charManager->HideAcc(HAND_ACCESSORIES, false);
    Object().Get<Panel>()->SetAlpha(0);
    m_charManager->ChangeAnimationController(false);
    if (m_cameraCtrl) m_cameraCtrl->StartCamera();
    // The member is emptied before the call, so the same callback can't run a second time.
    std::exchange(m_startIngameDelegate, nullptr)();
    if (!m_RankingMode) VisibleUI_Challenge();
}

void RankingMatchResult::EndVersus(bool turnOnSubIngameUI) {
    ShowStage();
    // Without the game screens only the stage returns, which suits a match that ends before its
    // song.
    if (!turnOnSubIngameUI) return;
    ShowGameScreens(true);
    Ref<SoloRank> gap = SoloRank::Find();
    // The score manager reports to the gap display from here on, provided both exist.
    if (gap && m_scoreManager) m_scoreManager->SetSoloRank({gap.Get(), &SoloRank::SetScore});
}

// ---- The result

void RankingMatchResult::SetLadderInfo(const std::vector<std::shared_ptr<RankingMatchResultInfo>>& infoList) {
    // Entries are kept by UID, so a later notice replaces what an earlier one said about the same
    // player.
    for (const std::shared_ptr<RankingMatchResultInfo>& info : infoList) m_infoList[info->UID] = info;
    auto own = m_infoList.find(PlayerInfo::Inst()->m_UID);
    // The gain is shown only if the player's own entry is there and has both experience and beat;
    // if either is zero the texts stay as they are.
    if (own == m_infoList.end() || own->second->AddExp == 0 || own->second->AddBeat == 0) return;
    GainBackSprite->SetAlpha(1);
    GainTextLabel->SetText(TextManager::GetText(TextEnum::GainText));
    GainExpBeatLabel->SetText(TextManager::GetText(TextEnum::GainExpBeat, own->second->AddExp, own->second->AddBeat));
}

void RankingMatchResult::BeginResult() {
    // A match can be decided during its intro. A call or routine still pending would then bring up
    // the versus letters or start the song on top of the result.
    CancelCalls();
    m_intro.Stop();
    EventHub::SpeechBalloonSkip(true);
    ShowStage();
}

Routine RankingMatchResult::Result() {
    SoundManager::Inst()->StopBGM();
    BeginResult();
    std::vector<std::shared_ptr<UserInfo>> users = m_charManager->GetUserInfo();
    std::shared_ptr<UserInfo> winner, loser;
    for (const std::shared_ptr<UserInfo>& user : users) {
        auto found = m_infoList.find(user->m_UID);
        // A user without an entry keeps the plate from before and counts as neither winner nor
        // loser.
        if (found == m_infoList.end()) continue;
        const RankingMatchResultInfo& info = *found->second;
        SetMatchingResult(!user->m_isMaster, user->NickName(), user->Gender, int(info.LadderRank),
                          int(info.LadderScore), int(info.AddLadderScore));
        if (info.Result == WIN) winner = user;
        if (info.Result == LOSS) loser = user;
    }
    // If one player has gone, this fills the list up with a null user, so users[1] can be read and
    // ShowOutcome skips it. It comes after the loop, which would dereference that null.
    users.resize(2);
    if (winner)
        ShowOutcome(winner->IsPlayer() ? WIN : LOSS, winner, loser);
    else
        ShowOutcome(DRAW, users[0], users[1]);
    co_await Seconds(SECONDS_OF_RESULT);
    EnterLobby();
}

Routine RankingMatchResult::Result_Challenge(int result) {
    BeginResult();
    SetMatchingResult();
    std::vector<std::shared_ptr<UserInfo>> users = m_charManager->GetUserInfo();
    users.resize(2);
    // The comparisons serve as indexes. On a loss users[1] is passed as the winner and users[0] as
    // the other; on a win or a draw it is the reverse. The result is thus read as that of the
    // first user.
    ShowOutcome(result, users[result == LOSS], users[result != LOSS]);
    co_await Seconds(SECONDS_OF_RESULT);
    ResultSprite->SetAlpha(0);
    UIManager::Inst()->Remove(UITYPE::DAILY_CHALLENGE_RESULT);
}

void RankingMatchResult::ShowOutcome(int result, std::shared_ptr<UserInfo> winner, std::shared_ptr<UserInfo> other) {
    SetResult(result);
    m_charManager->ChangeAnimationController(true);
    if (winner) m_charManager->PlayAniOf(winner->m_UID, "Win", false);
    // In a ranked draw both play "Win"; in a challenge the second user plays "Lose" even then.
    if (other) m_charManager->PlayAniOf(other->m_UID, result == DRAW && m_RankingMode ? "Win" : "Lose", false);
    m_charManager->SetResultPosition();
    m_charManager->FootHoldActive(false);
    EventHub::HideNameTag(true);
    ShowGameScreens(false);
    if (m_cameraCtrl) m_cameraCtrl->ResultCamera();

    Object().Get<Panel>()->SetAlpha(1);
    ResultSprite->SetAlpha(1);
    for (const Ref<Sprite>& letter : {VShadowSprite, VSprite, SShadowSprite, SSprite}) letter->SetAlpha(0);
    SoundManager::Inst()->StopResultSE();
    // A draw gets the same music as a win.
    SoundManager::Inst()->PlayResultBGM(result != LOSS);
    if (winner) LightWinner(winner->m_SlotNum);
    // SetResult has left the scale at zero. A win leaves the growing to the tween, while a loss or
    // a draw is set to full size at once.
    if (result == WIN)
        ResultSprite->Object().Get<TweenScale>()->SetEnabled(true);
    else
        ResultSprite->Object().SetLocalScale(glm::vec3(1));
}

void RankingMatchResult::SetResult(int result) {
    ResultSprite->SetSpriteName(result == LOSS   ? "rank_result_lose"
                                : result == DRAW ? "rank_result_draw"
                                                 : "rank_result_win");
    // The size follows the picture, so the name has to be set first.
    ResultSprite->MakePixelPerfect();
    ResultSprite->Object().SetLocalScale(glm::vec3(0));
}

void RankingMatchResult::LightWinner(int slotNumber) {
    DarkChangeStage(true);
    Ref<SceneObject> spot = UIManager::Inst()->UIObj(UITYPE::WIN_SPOT);
    // The stage is already dark by now; without the spot it simply stays so.
    if (!spot) return;
    spot->SetActive(true);
    spot->SetPosition(m_charManager->GetWinnerPosition(slotNumber));
}

void RankingMatchResult::DarkChangeStage(bool isDark) {
    // The brightness changes only if both of the player's settings are on; otherwise the stage is
    // left as it is, in either direction.
    if (PlayerInfo::Inst()->m_OnCamera && PlayerInfo::Inst()->m_OnBackground)
        StageTint(StageLoader::Inst()->m_Obj).SetBrightness(isDark ? StageTint::DARK : StageTint::BRIGHT);
}

void RankingMatchResult::PlayWinParticle() {
    Ref<SceneObject> effect = UIManager::Inst()->UIObj(PlayerInfo::Inst()->WinParticle);
    if (!effect) return;
    // The effect is placed where the result picture is at this moment, before its particle systems
    // are started.
    effect->SetPosition(ResultSprite->Object().Position());
    for (Ref<ParticleSystem> particles : effect->GetAllInChildren<ParticleSystem>()) particles->Play();
}

// ---- The way out

// If that fails, the way itself tells the player and leads on.
void RankingMatchResult::EnterLobby() {
    auto& way = Object().Add<NetScenario_EnterRoom>();
    // The callback is added before SetRoom sets the way going, so a success finds it there.
    way.SuccessCallback.Add(this, &RankingMatchResult::GoToLobby);
    way.SetRoom(0, "", ENTER_TYPE::PLAYER, false, true, GAMEMODE::NONE);
}

void RankingMatchResult::GoToLobby() {
    // The match can have added experience and beat, so both kinds of user data are updated before
    // the lobby loads.
    for (USERINFO_TYPE type : {USERINFO_TYPE::BASE_INFO, USERINFO_TYPE::CASH_INFO})
        ItemManager::UpdateUserInfo(type, true);
    SceneManager::Inst()->LoadScene(SCENE::LOBBY, true, false);
    StageLoader::Inst()->DestroyStage();
}
