/*
 * Drives the loading screen between its two faces. InitScene picks the kind, draws a tip or puts
 * up the news picture and makes the panel visible; StartLoading, run by OnEnable or by ResetScene,
 * then shows the face that m_type asks for. InitScene has to come first, since OnDisable leaves
 * the panel transparent and StartLoading reads what InitScene has set. Until the first news
 * picture has come or been given up, OnEnable shows nothing and touches are held.
 */
#include "core/screens/loading_process.h"

#include "assets/address_records.h"
#include "assets/asset_use.h"
#include "core/time/yielders.h"
#include "core/waiting/waits.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/chance.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/progress_bar.h"
#include "platform/ui/sprite.h"

REFLECT(LoadingProcess, Component,
        FIELDS(MainPanel, Background, TipLabel, StateLabel, ProgressBar, RarabitSprite, NowLoadingSprite, UnitSprite,
               TenSprite, HundredSprite))

void LoadingProcess::OnCreate() {
    ShowPlainFace(0);
    ProgressBar->Background()->SetAlpha(0);
    MainPanel->SetAlpha(0);
    // Taken before FetchNotice, because an empty list calls FirstNoticeArrived at once; a hold
    // taken after that would have missed its End().
    m_noTouch = Busy::NoTouch();
    FetchNotice(&LoadingProcess::FirstNoticeArrived);
    GoOnWithoutNotice();
}

// ---- Pictures of the news

void LoadingProcess::FetchNotice(void (LoadingProcess::*arrived)(Picture)) {
    const auto& notices = BinaryDataReader::listNoticeLarge;
    if (notices.empty()) return (this->*arrived)(nullptr);
    AssetUse::LoadPicture(notices[size_t(Chance::Cosmetic().Int(0, int(notices.size())))], {this, arrived});
}

// A silent content server holds nobody up. What comes late is for the next time.
Routine LoadingProcess::GoOnWithoutNotice() {
    constexpr double PATIENCE = 5;
    if (co_await Within(PATIENCE, [this] { return m_completeNoticeTexture; })) co_return;
    // The first fetch is still running. This mark keeps InitScene from starting a second one, and
    // the late picture reaches NextNoticeArrived through FirstNoticeArrived.
    m_isNextOnItsWay = true;
    FirstNoticeArrived(nullptr);
}

void LoadingProcess::FirstNoticeArrived(Picture picture) {
    if (m_completeNoticeTexture) return NextNoticeArrived(std::move(picture));
    m_notice = std::move(picture);
    m_completeNoticeTexture = true;
    // Ended before the check below, so that touches count again even if a game has taken the
    // screen over.
    m_noTouch.End();
    // By now a game may have taken it over, or it is hidden again.
    if (m_type != eLoadingSceneType::None || !IsActive()) return;
    InitScene(eLoadingSceneType::None);
    StartLoading();
}

void LoadingProcess::NextNoticeArrived(Picture picture) {
    // A null picture leaves m_nextNotice empty; with the mark cleared, the next plain face asks
    // again.
    m_isNextOnItsWay = false;
    m_nextNotice = std::move(picture);
}

void LoadingProcess::SetBackground(std::shared_ptr<Texture> picture) {
    Background->SetTexture(std::move(picture));
}

// ---- Shown and hidden

void LoadingProcess::InitScene(eLoadingSceneType type) {
    m_type = type;
    if (!IsPlain()) {
        // The enum's number is the key of the tips, so renumbering a kind changes which tips it
        // gets.
        std::vector<std::string> tips = BinaryDataReader::GetLoadingToolTip(int(type));
        if (tips.empty()) tips = {"테스트 메시지1", "메시지 테스트2", "3 테스트 메시지"};
        m_tip = tips[size_t(Chance::Cosmetic().Int(0, int(tips.size())))];
    } else if (type == eLoadingSceneType::None && !IsWall) {
        if (m_notice) Background->SetTexture(m_notice);
        if (!m_nextNotice && !std::exchange(m_isNextOnItsWay, true)) FetchNotice(&LoadingProcess::NextNoticeArrived);
    }
    StateLabel->SetText("");
    m_currentValue = 0;
    UpdateProgress();
    MainPanel->SetAlpha(1);
}

void LoadingProcess::OnEnable() {
    if (m_completeNoticeTexture) StartLoading();
}

void LoadingProcess::StartLoading() {
    ProgressBar->Set(0);
    ProgressBar->Background()->SetAlpha(IsPlain() ? 0 : 1);
    // Dance has no end of its own, so it is stopped here for either face before one is set up.
    m_animation.Stop();
    if (IsPlain()) {
        TipLabel->SetAlpha(0);
        m_animation = Dance();
        return;
    }
    ShowPlainFace(0);
    TipLabel->SetText(m_tip);
    TipLabel->SetAlpha(1);
}

void LoadingProcess::OnDisable() {
    m_animation.Stop();
    MainPanel->SetAlpha(0);
    ShowPlainFace(0);
    Background->SetTexture(nullptr);
    IsWall = false;
    // The next plain face has another picture, if that has come by now.
    if (m_type == eLoadingSceneType::None && m_nextNotice) m_notice = std::exchange(m_nextNotice, nullptr);
}

// ---- Progress

void LoadingProcess::InitProgress(int maxValue) {
    m_maxValue = maxValue;
    m_currentValue = 0;
    UpdateProgress();
}

void LoadingProcess::IncreaseProgress(int value) {
    m_currentValue += value;
    UpdateProgress();
}

void LoadingProcess::SetStateLabel(const std::string& text) {
    StateLabel->SetText(text);
}

void LoadingProcess::SetNumberSprite(Sprite& sprite, int num) {
    if (num >= 0 && num <= 9) sprite.SetSpriteName(fmt::format("loading_main_num{}", num));
}

void LoadingProcess::UpdateProgress() {
    // A maximum of 0 counts as no progress. Past the maximum, 5 of 4 gives 1.25 and the display
    // keeps what it last showed.
    float ratio = m_maxValue > 0 ? float(m_currentValue) / float(m_maxValue) : 0;
    if (ratio > 1) return;
    if (!IsPlain()) {
        ProgressBar->Set(ratio);
        return;
    }
    // 3 of 4 gives 75: unit 5, ten 7, hundred hidden. 4 of 4 gives 100: unit 0, ten 0 and hundred
    // 1.
    int percent = int(ratio * 100);
    if (percent > 0) SetNumberSprite(*UnitSprite, percent % 10);
    TenSprite->SetAlpha(percent >= 10 ? 1 : 0);
    SetNumberSprite(*TenSprite, percent / 10 % 10);
    HundredSprite->SetAlpha(percent >= 100 ? 1 : 0);
    SetNumberSprite(*HundredSprite, percent / 100);
}

// ---- The mascot

void LoadingProcess::ShowPlainFace(float alpha) {
    for (const Ref<Sprite>& sprite : {RarabitSprite, NowLoadingSprite, UnitSprite, TenSprite, HundredSprite})
        sprite->SetAlpha(alpha);
}

Routine LoadingProcess::Dance() {
    // There and back again, then the same to the other side.
    static constexpr int poses[] = {1, 2, 3, 4, 5, 4, 3, 2};
    SetNumberSprite(*UnitSprite, 0);
    for (const Ref<Sprite>& sprite : {RarabitSprite, NowLoadingSprite, UnitSprite}) sprite->SetAlpha(1);
    // Steps 0 to 7 face one way and 8 to 15 mirror them: step 12 is pose 5 with a scale of -1. A
    // full round takes about 1.6 s.
    for (int step = 0;; step = (step + 1) % 16) {
        RarabitSprite->SetSpriteName(fmt::format("loading_main_ani{:02}", poses[step % 8]));
        RarabitSprite->Object().SetLocalScale({step < 8 ? 1 : -1, 1, 1});
        co_await Yielders::GetSecond(0.1f);
    }
}
