/*
 * Shows announcements one after another as sliding banners. Announce queues a function that
 * prepares a banner and returns its tween, turns the object on and starts ShowAll unless it is
 * running. ShowAll works through the queue and puts everything away at the end, while HidePopup
 * breaks it off.
 */
#include "core/widgets/news_banner.h"

#include "app/scene_manager.h"
#include "avatar/model/player_info.h"
#include "core/rules/custom_function_ui.h"
#include "events/event_hub.h"
#include "platform/scene/scene_object.h"
#include "platform/ui/tweens.h"

REFLECT(NewsBanner, Component)

void NewsBanner::OnCreate() {
    EventHub::OnShowShoutPopup.Add(this, &NewsBanner::ShowPopup);
    EventHub::OnHideShoutPopup.Add(this, &NewsBanner::HidePopup);
    PutAway();
}

void NewsBanner::OnFrame() {
    CustomFunction::ChangeTopLayer(Object());
}

void NewsBanner::Announce(const std::string& sender, std::function<TweenPosition&()> show) {
    // In the shop only the player's own news counts, whatever m_isEnable says; elsewhere
    // m_isEnable alone decides.
    bool isWanted = SceneManager::NowScene() == SCENE::SHOP ? sender == PlayerInfo::Inst()->m_Nickname : m_isEnable;
    if (!isWanted) return;
    m_news.push_back(std::move(show));
    Object().SetActive(true);
    if (!m_showing.IsRunning()) m_showing = ShowAll();
}

Routine NewsBanner::ShowAll() {
    // An entry is removed only after it has slid out, and news queued meanwhile is reached by the
    // same loop.
    for (; !m_news.empty(); m_news.pop_front()) {
        Ref<TweenPosition> slide = m_news.front()();
        slide->SetDuration(MOVE_SPEED);
        slide->PlayForward();
        co_await Seconds(MOVE_SPEED + WAIT_TIME);
        slide->PlayReverse();
        co_await Seconds(MOVE_SPEED);
    }
    PutAway();
}

void NewsBanner::HidePopup() {
    // Stopped before the queue is emptied, since ShowAll would otherwise go on to pop from an
    // empty one.
    m_showing.Stop();
    m_news.clear();
    m_isEnable = false;
    PutAway();
}

void NewsBanner::PutAway() {
    for (const auto& slide : Object().GetAllInChildren<TweenPosition>(true)) {
        // A slide may have been cut off halfway, so its tween is switched off and rewound as well
        // as moved back.
        slide->SetEnabled(false);
        slide->SetFactor(0);
        slide->Object().SetLocalPosition(slide->From());
    }
    Object().SetActive(false);
}
