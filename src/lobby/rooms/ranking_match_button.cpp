/*
 * Leads a tap through a chain of answers: the ladder's type for the day, a choice of mode if
 * needed, the group ranking, and then a ranking room or a place in the queue. m_step says which
 * answer is awaited, so one set of callbacks can serve several questions. m_busy holds the spinner
 * over the whole chain, and End clears both. The same first question is asked at creation, just to
 * show the right style.
 */
#include "lobby/rooms/ranking_match_button.h"

#include "app/game_define.h"
#include "avatar/model/player_info.h"
#include "core/rules/game_mode.h"
#include "core/screens/ui_type.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/open_window.h"
#include "events/event_hub.h"
#include "lobby/rooms/room_list_ui.h"
#include "platform/device/settings.h"
#include "platform/ui/button.h"
#include "requests/feedback.h"
#include "requests/ladder/net_component_ladder.h"
#include "social/ranking/match/ranking_match_mode_select.h"
#include "social/ranking/match/ranking_match_popup.h"
#include "social/ranking/ranking_manager.h"

REFLECT(RankingMatchButton, Component, METHODS(OnRankingMatch))

void RankingMatchButton::OnCreate() {
    m_netLadder = MakeRequest<NetComponent_Ladder>();
    m_netLadder->SuccessCallbackResult.Add(this, &RankingMatchButton::RecvLadderType);
    m_netLadder->SuccessCallback.Add(this, &RankingMatchButton::SuccessRankingMatching);
    m_netLadder->FailureCallbackStringResult.Add(this, &RankingMatchButton::IsNotRankingMatchingTime);
    m_netLadder->FailureCallbackResult.Add(this, &RankingMatchButton::FailureRankingMatching);
    m_netLadder->FailureCallback.Add(this, &RankingMatchButton::End);
    EventHub::OnChangeRankingMatchModeType.Add(this, &RankingMatchButton::ChangeRankingMatchModeType);
    // Set before the request goes out, so that RecvLadderType can tell this answer from that to a
    // tap.
    Begin(Step::SettingUp);
    m_netLadder->SetLadderInfoType(NetComponent_Ladder::HOURS);
}

void RankingMatchButton::OnDestroy() {
    m_netLadder.reset();
    // Also ends a spinner that was still up when the tile went away.
    End();
}

void RankingMatchButton::Begin(Step step) {
    m_step = step;
    // A spinner that is already up is kept, so moving from one step to the next doesn't start a
    // second.
    if (!m_busy) m_busy = Busy::Spinner();
}

void RankingMatchButton::End() {
    m_step = Step::None;
    m_busy.End();
}

void RankingMatchButton::EndWith(const std::string& message) {
    End();
    Feedback::Message(message);
}

// ---- Whether it is open

void RankingMatchButton::OnRankingMatch() {
    // Any running step swallows the tap, the one from OnCreate included.
    if (m_step != Step::None) return;
    Begin(Step::AskingHours);
    Settings::SetInt(KeyStringDefine::RANKING_STATE_KEY, 0);
    m_netLadder->SetLadderInfoType(NetComponent_Ladder::HOURS);
}

void RankingMatchButton::RecvLadderType(int type) {
    m_ladderType = type;
    // Only a tap goes on towards a match. The answer to SettingUp ends the wait and sets the
    // style.
    if (m_step == Step::AskingHours) return RecvRankingMatchingTime();
    End();
    TakeStyleOfTheDay();
}

void RankingMatchButton::RecvRankingMatchingTime() {
    if (m_ladderType == CLOSED) return EndWith(TextManager::GetText(TextEnum::Ranking_AccessTime3));
    // On a day with a fixed style there is nothing to choose, so the player is asked only on other
    // days, and only if no mode has been selected yet.
    if (m_ladderType != CLASSIC_ONLY && m_ladderType != BUBBLE_ONLY && !PlayerInfo::IsSelectedGameMode()) {
        // The step must be cleared before the popup opens: its end calls OnRankingMatch, which
        // would return at once while a step is running. The chain then starts again with the
        // question about the hours.
        End();
        auto ask = [this](RankingMatch_ModeSelect& popup) {
            popup.EndEventFunction = {this, &RankingMatchButton::OnRankingMatch};
        };
        OpenWindow<RankingMatch_ModeSelect>(
            *RoomListUI::Inst(),
            {.type = UITYPE::RANKING_MATCH_MODE, .life = ScreenLife::PopupOfScene, .then = {this, ask}});
        return;
    }
    TakeStyleOfTheDay();
    RequestGroupRanking();
}

void RankingMatchButton::IsNotRankingMatchingTime(const std::string& text) {
    // The text is shown only if the player tapped. The same failure during SettingUp brings up no
    // message here.
    if (m_step == Step::AskingHours) EndWith(text);
}

// ---- Where it leads

void RankingMatchButton::RequestGroupRanking() {
    Begin(Step::AskingGroup);
    RankingManager& rankings = *RankingManager::Inst();
    // Set before the request, so that the answer finds them in place. Both outcomes go to one
    // method.
    rankings.SuccessFunctionGroup = {this, [this] { RecvGroupRanking(true); }};
    rankings.FailureFunctionGroup = {this, [this] { RecvGroupRanking(false); }};
    rankings.ReqGroupRanking();
}

void RankingMatchButton::RecvGroupRanking(bool isSuccess) {
    RankingManager& rankings = *RankingManager::Inst();
    const Ranking<LadderUserInfo>& group = rankings.GetGroupRanking();
    // An empty group counts as a failure, since the grade is taken from its first entry.
    if (isSuccess && !group.empty())
        RequestRankingMatching(group.begin()->second->LadderGrade);
    else
        EndWith(TextManager::GetText(TextEnum::RankingMatch_FailRegistMatching));
    // RankingManager is shared and these functions capture this tile, so they are taken out once
    // the answer is in. Otherwise a later group request could call them again.
    rankings.SuccessFunctionGroup = rankings.FailureFunctionGroup = nullptr;
}

void RankingMatchButton::RequestRankingMatching(int gradeOfGroup) {
    constexpr int HIGHEST_GRADE_OF_ROOMS = 9;
    // The room needs a free choice day, a best grade of at most 9 and a group grade from 1 to 9.
    // Best 5 with group 3 enters a room, while group 0, group 10 or a best grade of 12 goes to the
    // queue.
    if (m_ladderType == FREE_CHOICE && PlayerInfo::Inst()->m_BestLadderGrade <= HIGHEST_GRADE_OF_ROOMS &&
        gradeOfGroup >= 1 && gradeOfGroup <= HIGHEST_GRADE_OF_ROOMS) {
        End();  // the way there has a spinner of its own
        return RoomListUI::Inst()->EnterRankingMatchRoom();
    }
    Begin(Step::Registering);
    m_netLadder->SetLadderInfoType(NetComponent_Ladder::REGISTER);
}

// Without the popup no match would come about, and the opponent would wait in vain.
static Routine ShowSearch(Component& host, Ref<NetComponent_Ladder> ladder) {
    Busy busy = Busy::Spinner();
    // The player is already registered while the popup loads. If it doesn't come, the registration
    // is withdrawn with CANCEL.
    Ref<RankingMatchPopup> popup = co_await LoadScreen<RankingMatchPopup>(UITYPE::RANKING_MATCH_POPUP);
    if (popup)
        popup->SetNetLadder(ladder);
    else if (ladder)
        ladder->SetLadderInfoType(NetComponent_Ladder::CANCEL);
}

void RankingMatchButton::SuccessRankingMatching() {
    // A success is of interest only for the registration. In any other step it must not open the
    // search.
    if (m_step != Step::Registering) return;
    End();
    // The list hosts the routine, not this tile, which may be hidden while the popup is loading.
    ShowSearch(*RoomListUI::Inst(), m_netLadder.get());
}

void RankingMatchButton::FailureRankingMatching(int result) {
    constexpr TextEnum FROM_TWO_ON[] = {TextEnum::RankingMatch_FailRegistMatching, TextEnum::Ranking_AccessTime,
                                        TextEnum::RankingPenalty};
    if (result < 0) return;  // silence and the lost link tell of themselves
    // Results 2, 3 and 4 map to entries 0, 1 and 2 of the table. Others from 0 up, such as 1 or 5,
    // get the unknown error text with their number.
    if (result >= 2 && result < 2 + std::ssize(FROM_TWO_ON))
        return EndWith(TextManager::GetText(FROM_TWO_ON[result - 2]));
    EndWith(fmt::format("{} : {}", TextManager::GetText(TextEnum::UnKnown_Error), result));
}

// ---- The style

void RankingMatchButton::TakeStyleOfTheDay() {
    PlayerInfo& player = *PlayerInfo::Inst();
    // A fixed day overwrites the player's RankingMode. On other days it is reloaded before the
    // tile reads it.
    if (m_ladderType == CLASSIC_ONLY)
        player.RankingMode = GAMEMODE::RANK_CLASSIC;
    else if (m_ladderType == BUBBLE_ONLY)
        player.RankingMode = GAMEMODE::RANK_BUBBLE;
    else
        player.ReloadRankingMode();
    ChangeRankingMatchModeType_Direct(player.RankingMode);
}

void RankingMatchButton::ChangeRankingMatchModeType(GAMEMODE style) {
    // A change of style reaches the tile only when the day leaves the choice free, so a fixed
    // day's picture stays. TakeStyleOfTheDay calls the direct method and passes by this check.
    if (m_ladderType == FREE_CHOICE) ChangeRankingMatchModeType_Direct(style);
}

void RankingMatchButton::ChangeRankingMatchModeType_Direct(GAMEMODE style) {
    // Every style other than RANK_CLASSIC gets the bubble picture.
    std::string sprite = style == GAMEMODE::RANK_CLASSIC ? "lobby_slot_btn_rank_classic" : "lobby_slot_btn_rank_bubble";
    Ref<Button> button = Object().Get<Button>();
    button->SetNormalSprite(sprite);
    button->SetPressedSprite(sprite + "_click");
}
