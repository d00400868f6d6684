/*
 * Shows a game of the lab as a card and fetches its screens. The callbacks of a download share one
 * LabDownload, and s_downloads only watches it, so the download counts as on its way until the
 * last callback is let go. OnFrame waits for that and then asks IsOnDevice whether it worked. The
 * map outlives the cards, so a card created later takes up a download that is still running.
 */
#include "games/lab/lab_card.h"

#include "core/screens/ui_manager.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/waiting/waits.h"
#include "games/lab/quavera_lab.h"
#include "platform/ui/sprite.h"
#include "requests/feedback.h"

REFLECT(LabMark, DownloadMark)
REFLECT(LabCard, Component, FIELDS(screens, isUpright, costsCoin, mark), METHODS(Start))

namespace {

// Lives as long as somebody may still report to it, whether the lab is open or not.
struct LabDownload : Lifetime {};
std::map<UITYPE, std::weak_ptr<LabDownload>> s_downloads;  // by the game's first screen

bool IsOnItsWay(UITYPE screen) {
    auto download = s_downloads.find(screen);
    return download != s_downloads.end() && !download->second.expired();
}

}  // namespace

void LabMark::Rest() {
    Ref<Sprite> sprite = Object().Get<Sprite>();
    sprite->SetSpriteName("lab_popup_btn_play");
    sprite->SetAlpha(1);
}

void LabCard::OnCreate() {
    if (screens.empty()) throw Error(fmt::format("The card {} of the lab names no screens", Object().Path()));
    if (IsOnDevice()) return;
    m_isMoving = IsOnItsWay(Screen());
    m_isMoving ? mark->DownStart() : mark->Pop();
}

UITYPE LabCard::Screen() const {
    return screens.front();
}

void LabCard::HideMark() {
    mark->Hide();
}

// The lab decides what a touch does: it ignores one while another is being handled, then opens the
// game or calls Download.
void LabCard::Start() {
    Object().GetInParents<QuaveraLab>(true)->Start(*this);
}

// ---- Its download

bool LabCard::IsOnDevice() const {
    return std::ranges::all_of(screens, [](UITYPE screen) { return UIManager::Inst()->IsDownloadedUI(screen); });
}

void LabCard::Download() {
    if (IsOnItsWay(Screen())) return;
    auto download = std::make_shared<LabDownload>();
    s_downloads[Screen()] = download;
    for (int i = 0; i < int(screens.size()); ++i)
        UIManager::Inst()->DownloadUI(screens[size_t(i)], i, {*download, [download](int) {}},
                                      {*download, [download] {}});
    m_isMoving = true;
    mark->DownStart();
    AskForPatience();
}

Routine LabCard::AskForPatience() {
    constexpr double AS_USUAL = 6;
    // False means that the download still runs after 6 seconds.
    if (!co_await Within(AS_USUAL, [screen = Screen()] { return !IsOnItsWay(screen); }))
        Feedback::Message(TextEnum::PleaseWait);
}

void LabCard::OnFrame() {
    if (!m_isMoving || IsOnItsWay(Screen())) return;
    // Cleared first, so the outcome is told once and not in each frame.
    m_isMoving = false;
    if (IsOnDevice()) {
        mark->DownEnd();
    } else {
        mark->Pop();
        Feedback::NoAnswer();
    }
}
