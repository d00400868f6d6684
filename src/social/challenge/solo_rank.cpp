/*
 * Shows by how much the player leads or trails. SoloRank passes each gap on to the digits and to
 * the plate, which picks its win, lose or draw sprites and blinks until a delayed call ends it.
 * The caption is chosen once, at the start, from the current mode and a setting that the recorded
 * opponent writes. On quit or reconnect the digits remove the whole screen.
 */
#include "social/challenge/solo_rank.h"

#include "app/resources_file_define.h"
#include "app/scene_manager.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "events/event_hub.h"
#include "platform/device/settings.h"
#include "platform/ui/panel.h"
#include "play/row/mode_row.h"

using Names = ResourcesFileDefine::Ingame_SoloRank;

REFLECT(SoloRank, Component, FIELDS(m_Score, m_Base, m_TagetBase))

Ref<SoloRank> SoloRank::Find() {
    Ref<SceneObject> screen = UIManager::Inst()->UIObj(UITYPE::SOLO_RANK);
    return screen ? screen->Get<SoloRank>() : nullptr;
}

void SoloRank::OnStart() {
    SetScore(0);
    SetTaget();
}

void SoloRank::SetScore(int gap) {
    m_Score->SetScore(gap);
    m_Base->Setting(gap);
}

void SoloRank::SetTaget() {
    const ModeRow* row = ModeRow::Current();
    // Without a mode row the mode counts as one with records.
    bool hasRecords = !row || row->launch.records != ModeLaunch::Records::None;
    if (!hasRecords) return m_Base->SetTaget_ScoreGap();
    bool isTopRecord = Settings::GetInt("TopPlayer") == 1;
    m_TagetBase->SetSpriteName(isTopRecord ? Names::Start_TopScore : Names::Start_MyBest);
    m_Base->SetTaget(isTopRecord);
}

void SoloRank::UIHide(bool isHide) {
    Object().Get<Panel>()->SetAlpha(isHide ? 0 : 1);
}

// ---- The plate

REFLECT(SoloRank_Base, Component, FIELDS(m_Base, m_Effect, m_Taget), METHODS(EffectEnd))

void SoloRank_Base::SetTaget(bool isTopRecord) {
    m_Taget->SetSpriteName(isTopRecord ? Names::TopScore : Names::MyBest);
}

void SoloRank_Base::SetTaget_ScoreGap() {
    m_Taget->SetSpriteName(Names::ScoreGap);
}

void SoloRank_Base::Setting(int gap) {
    constexpr float SECONDS_OF_SHINE = 2;
    // Both leftovers of the last gap have to go first. An EffectEnd still pending from a second
    // ago would otherwise end the new shine after one second instead of two.
    m_routine.Stop();
    CancelCalls("EffectEnd");
    m_Base->SetSpriteName(gap == 0 ? Names::Base_Draw : gap < 0 ? Names::Base_Lose : Names::Base_Win);
    m_Effect->SetSpriteName(gap == 0 ? Names::Base_DrawGlow : gap < 0 ? Names::Base_LoseGlow : Names::Base_WinGlow);
    m_routine = Effect();
    CallLater("EffectEnd", SECONDS_OF_SHINE);
}

Routine SoloRank_Base::Effect() {
    constexpr float STEP = 0.05f;
    m_Effect->SetAlpha(0);
    // The loop has no end of its own; EffectEnd or the next Setting stops it. The clamp makes
    // alpha land on exactly 0 or 1, which the comparisons that turn the step round depend on.
    for (float step = STEP;;) {
        float alpha = std::clamp(m_Effect->Alpha() + step, 0.f, 1.f);
        m_Effect->SetAlpha(alpha);
        co_await Seconds(0.01);
        if (alpha == 1 || alpha == 0) step = alpha == 1 ? -STEP : STEP;
    }
}

void SoloRank_Base::EffectEnd() {
    m_routine.Stop();
    m_Effect->SetAlpha(0);
}

// ---- The digits

REFLECT(SoloRank_Score, Component, FIELDS(Symbol, m_ScoreNum, m_Comma))

void SoloRank_Score::OnCreate() {
    EventHub::OnRecvIngameQuit.Add(this, &SoloRank_Score::RecvIngameQuit);
    EventHub::OnReconnect.Add(this, &SoloRank_Score::RecvIngameQuit);
}

void SoloRank_Score::RecvIngameQuit() {
    UIManager::Inst()->Remove(UITYPE::SOLO_RANK);
}

void SoloRank_Score::SetScore(int gap) {
    constexpr float SIGN_OF_ALL_PLACES = -35, PLACE_WIDTH = 22, SEPARATOR_WIDTH = 9;
    // Widened first, because the absolute value of the lowest int doesn't fit into an int.
    std::string digits = std::to_string(std::abs(int64_t(gap)));
    float x = SIGN_OF_ALL_PLACES;
    for (size_t place = 0; place < m_ScoreNum.size(); ++place) {
        bool isUsed = place < digits.size();
        m_ScoreNum[place]->Object().SetActive(isUsed);
        if (isUsed)
            m_ScoreNum[place]->SetSpriteName(Names::GetSoloRankNumString(digits[digits.size() - 1 - place] - '0'));
        // Each unused place moves the sign right, towards the digits. With six places and one
        // separator, 1234 leaves two places unused and puts the sign at -35 + 44 = 9; 50 leaves
        // four and the separator, so -35 + 88 + 9 = 62.
        if (!isUsed) x += PLACE_WIDTH;
    }
    for (size_t comma = 0; comma < m_Comma.size(); ++comma) {
        // The first separator needs at least four digits, the second seven.
        bool isUsed = digits.size() > 3 * (comma + 1);
        m_Comma[comma]->Object().SetActive(isUsed);
        if (!isUsed) x += SEPARATOR_WIDTH;
    }
    Symbol->Object().SetLocalPosition({x, Symbol->Object().LocalPosition().y, 0});
    Symbol->Object().SetActive(gap != 0);
    if (gap != 0) Symbol->SetSpriteName(gap < 0 ? Names::Symbol_Minus : Names::Symbol_Plus);
}
