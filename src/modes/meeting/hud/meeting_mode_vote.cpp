/*
 * Lets the player vote for a partner while the count runs. StartVote clears the stage, fills the
 * slots and begins the count; a touch goes from a slot's OnClick through its callback to Vote,
 * which tells the server and MeetingMode_UI. When the count is over, EndVote hides the slots.
 * m_CountSprite is what says whether a vote still counts.
 */
#include "modes/meeting/hud/meeting_mode_vote.h"

#include "app/resources_file_define.h"
#include "avatar/model/player_info.h"
#include "core/sound/sound_effect.h"
#include "core/sound/sound_manager.h"
#include "modes/meeting/dancers/char_ctrl_meeting.h"
#include "modes/meeting/hud/meeting_mode_ui.h"
#include "modes/meeting/meeting_channel.h"
#include "modes/outcome/vote_count.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/panel.h"
#include "play/net/net_scenario_ingame.h"

REFLECT(MeetingMode_VoteSlot, Component, FIELDS(m_TR, m_Button), METHODS(OnClick))
REFLECT(MeetingMode_Vote, Component, FIELDS(m_CountSprite, m_Slot))

// ---- A candidate

void MeetingMode_VoteSlot::Set(Ref<CharCtrl_Meeting> dancer, Callback<void(uint32_t uid)> choose) {
    // A null dancer leaves UID and m_choose as they were.
    if (!dancer) return Empty();
    UID = dancer->UID();
    m_choose = std::move(choose);
    dancer->SetPosImmediately(m_TR, FromEuler({0, 180, 0}));
    // An observer sees the candidates but gets no button.
    m_Button->Object().SetActive(!PlayerInfo::Inst()->IsObserver());
}

void MeetingMode_VoteSlot::Empty() {
    Object().SetActive(false);
}

void MeetingMode_VoteSlot::Choice() {
    m_Button->SetNormalSprite(ResourcesFileDefine::InGame_Meeting::VoteButton_Select);
}

void MeetingMode_VoteSlot::OnClick() {
    m_choose(UID);
}

// ---- The vote

void MeetingMode_Vote::OnCreate() {
    m_Panel = Object().Get<Panel>();
    m_Panel->SetAlpha(0);
}

static void PutAside(CharCtrl_Meeting& dancer) {
    dancer.ChangeAnimationController(true, true);
    dancer.RemoveProposeObj();
    dancer.SetPosImmediately({5'000'000, 0, 0}, FromEuler({0, 180, 0}));
}

void MeetingMode_Vote::StartVote(const Dancers& candidates, const Dancers& rivals) {
    m_Panel->SetAlpha(1);
    // This has to come before the slots are filled: it sends candidates and rivals alike far along
    // x, and Set then fetches back the candidates alone.
    for (const Dancers& dancers : {candidates, rivals})
        for (const Ref<CharCtrl_Meeting>& dancer : dancers)
            if (dancer) PutAside(*dancer);
    // at() throws on a list shorter than m_Slot, so candidates needs an entry for each slot, null
    // where nobody stands.
    for (size_t i = 0; i < m_Slot.size(); ++i) m_Slot[i]->Set(candidates.at(i), {this, &MeetingMode_Vote::Vote});
    m_CountSprite->Begin({this, &MeetingMode_Vote::EndVote});
}

bool MeetingMode_Vote::IsVoting() const {
    return m_CountSprite->IsRunning();
}

// Who touches the chosen one once more only says it again.
void MeetingMode_Vote::Vote(uint32_t uid) {
    Ref<NetScenario_Ingame> net = Scene::FindFirst<NetScenario_Ingame>();
    if (!IsVoting() || !net) return;
    net->Channel<MeetingChannel>().VoteMeetingPartner(uid);
    SoundManager::Inst()->PlaySE(eSoundEffect::Meeting_Select);
    MeetingMode_UI::Inst()->NoteChoice(uid);
    // A second touch on the same candidate gives the same picture again.
    for (const Ref<MeetingMode_VoteSlot>& slot : m_Slot) slot->UID == uid ? slot->Choice() : slot->Empty();
}

// Nobody can be chosen who isn't there.
void MeetingMode_Vote::RemoveUser(uint32_t uid) {
    for (const Ref<MeetingMode_VoteSlot>& slot : m_Slot)
        if (slot->UID == uid) slot->Empty();
}

void MeetingMode_Vote::EndVote() {
    for (const Ref<MeetingMode_VoteSlot>& slot : m_Slot) slot->Empty();
    // The slots vanish at once, the count half a second later.
    HideCount();
}

Routine MeetingMode_Vote::HideCount() {
    co_await Seconds(0.5);
    m_CountSprite->Hide();
}
