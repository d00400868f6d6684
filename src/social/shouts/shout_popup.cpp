/*
 * Shows incoming shouts in a sliding banner and lets the player follow whoever sent one. The
 * request made in OnCreate hands each shout to AddShoutInfo, which gives Announce a callback that
 * fills the widgets and returns the tween to play. The name stored while filling is the one that
 * Together searches for later.
 */
#include "social/shouts/shout_popup.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_manager.h"
#include "core/widgets/steps_aside.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "platform/ui/tweens.h"
#include "requests/rooms/net_scenario_together.h"
#include "requests/social/net_component_chat_channels.h"

REFLECT(ShoutPopup, NewsBanner, FIELDS(TweenPos, HeadlineSprite, UserNameLabel, TextLabel, m_togetherButton, m_edge),
        METHODS(Together))

void ShoutPopup::OnCreate() {
    NewsBanner::OnCreate();
    m_isEnable = false;  // until the first lobby stands
    m_net = MakeRequest<NetComponent_BroadcastShout>();
    m_net->OnAddShoutInfo = {this, &ShoutPopup::AddShoutInfo};
}

void ShoutPopup::OnFrame() {
    // Only the sign comes from the edge: with a start at 800 and the edge at -300, the banner
    // starts from -800.
    NewsBanner::OnFrame();
    // From the side on which it stands.
    TweenPos->SetFrom({std::copysign(TweenPos->From().x, m_edge->Object().LocalPosition().x), 0, 0});
}

void ShoutPopup::OnDestroy() {
    m_net.reset();
}

void ShoutPopup::AddShoutInfo(const ShoutInfo& shout) {
    // The shout is captured by value, since the caller's reference need not last until the
    // callback runs.
    Announce(shout.UserName, [this, shout]() -> TweenPosition& { return SetShoutInfo(shout); });
}

TweenPosition& ShoutPopup::SetShoutInfo(const ShoutInfo& shout) {
    static constexpr const char* HEADLINES[] = {"01promotion", "02invitation", "03congrats", "04cheer", "05sympathy",
                                                "06encourage", "07attendance", "08general",  "09love",  "10propose"};
    m_edge->TakePlace();
    m_sender = shout.UserName;
    UserNameLabel->SetText(shout.UserName);
    // Nobody can follow himself, so the button is off for the player's own shouts.
    m_togetherButton->SetInteractive(shout.UserName != PlayerInfo::Inst()->m_Nickname, true);
    // The cast turns a negative number into a huge one, so one comparison covers both ends. A
    // headline outside the table leaves the sprite as it was.
    if (size_t(shout.Headline) < std::size(HEADLINES))
        HeadlineSprite->SetSpriteName(std::string("shout_instant_") + HEADLINES[size_t(shout.Headline)]);
    TextLabel->SetText(fmt::format("[{}]{}[-]", ResourcesFileDefine::Chatting::GetTextColor(shout.TextColor),
                                   TextManager::CheckSpecialCharacter(shout.Text)));
    return *TweenPos;
}

void ShoutPopup::Together() {
    const PlayerInfo& player = *PlayerInfo::Inst();
    bool isSliding = TweenPos->Factor() < 1;  // over what the touch was meant for
    if (isSliding || player.IsAnonymousMode() || player.InRankingMatchRoom) return;
    UIManager::Inst()->CloseSlideMenu();
    Scene::Create("Together Object").Add<NetScenario_Together>().FindUser(m_sender);
}
