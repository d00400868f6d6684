/*
 * Puts a sample balloon and a sample brooch beside the avatar, both driven by events of EventHub
 * that OnCreate subscribes to. A balloon takes two steps: OnBalloon_Shop creates it, and the
 * routine PlayAni waits until it is loaded and then changes its frames. A brooch is set up at
 * once, without a routine. The two share no state, so either can come or go without the other.
 */
#include "shop/scene/try_on_samples.h"

#include "avatar/model/player_info.h"
#include "avatar/tags/balloon_style.h"
#include "core/tables/table_manager.h"
#include "core/widgets/texture_asset.h"
#include "events/event_hub.h"
#include "platform/render/texture.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"

REFLECT(TryOnSamples, Component, FIELDS(m_BalloonTexture, NameLabel, m_RankIcon))

TryOnSamples::TryOnSamples() = default;
// Defined here and not in the header, which only declares BalloonStyle: unique_ptr needs the whole
// type to delete it.
TryOnSamples::~TryOnSamples() = default;

void TryOnSamples::OnCreate() {
    RemoveBalloon();
    RemoveBrooch();
    EventHub::OnBalloon_Shop.Add(this, &TryOnSamples::OnBalloon_Shop);
    EventHub::OnBalloon_ShopClose.Add(this, &TryOnSamples::RemoveBalloon);
    EventHub::OnBrooch_Shop.Add(this, &TryOnSamples::OnBrooch_Shop);
    EventHub::OnBrooch_ShopClose.Add(this, &TryOnSamples::RemoveBrooch);
}

void TryOnSamples::OnDestroy() {
    m_balloon.reset();
}

// ---- A balloon, in its smallest size

void TryOnSamples::OnBalloon_Shop(int id) {
    // The old routine has to end before m_balloon is replaced, since it reads the frames through
    // it.
    RemoveBalloon();
    m_balloon = std::make_unique<BalloonStyle>(id);
    m_frames = PlayAni();
}

void TryOnSamples::RemoveBalloon() {
    // Stopped before the reset below: PlayAni holds a reference into the frames that m_balloon
    // owns.
    m_frames.Stop();
    m_balloon.reset();
    m_BalloonTexture->SetTexture(nullptr);
    m_BalloonTexture->Object().SetActive(false);
}

Routine TryOnSamples::PlayAni() {
    constexpr int TOP = 280;
    co_await Until([this] { return m_balloon->IsLoaded(); });
    const std::vector<BalloonStyle::Frame>& frames = m_balloon->At(0).frames;
    SceneObject& object = m_BalloonTexture->Object();
    object.SetActive(true);
    if (const auto& first = frames[0].picture) {
        m_BalloonTexture->SetSize(first->Width(), first->Height());
        // The taller the picture, the lower its position: a height of 100 gives y = 280 - 50 =
        // 230. Without a first picture, size and position stay as they were.
        object.SetLocalPosition({object.LocalPosition().x, TOP - first->Height() / 2, 0});
    }
    for (size_t i = 0;; i = (i + 1) % frames.size()) {
        m_BalloonTexture->SetTexture(frames[i].picture);
        // A single frame stays as it is, so the routine ends; several run in a circle until
        // RemoveBalloon stops them.
        if (frames.size() == 1) co_return;
        co_await Seconds(frames[i].seconds);
    }
}

// ---- A brooch

void TryOnSamples::OnBrooch_Shop(int id) {
    const PlayerInfo& player = *PlayerInfo::Inst();
    std::string name = fmt::format("Lv. {}  {}", player.m_Level, player.m_Nickname);
    if (player.m_IsFam) name += fmt::format("\n［{}］", player.m_FamName);
    NameLabel->SetText(name);
    m_RankIcon->SetAlpha(1);
    m_RankIcon->SetTexture_Icon(TableManager::GetBroochABInfo(id));

    // Left of the first line, whose middle rises with each line below it.
    int lines = std::max(NameLabel->LineCount(), 1);
    // Two lines with a height of 40 give 40 / 2 * 1 = 20, of which half, 10, lifts the icon. One
    // line gives 0.
    int rise = NameLabel->Height() / lines * (lines - 1);
    // Read after text and icon are set, as it depends on both widths: 40 and 100 give -20 - 70 =
    // -90.
    float x = -20 - 0.5f * float(m_RankIcon->Width() + NameLabel->Width());
    m_RankIcon->Object().SetLocalPosition({x, 0.5f * float(rise), 0});
}

void TryOnSamples::RemoveBrooch() {
    NameLabel->SetText("");
    m_RankIcon->Remove();
    m_RankIcon->SetAlpha(0);
}
