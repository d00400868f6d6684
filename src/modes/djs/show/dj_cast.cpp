/*
 * Gives the DJs of a show their chat lines and their fires. Scores and focus messages arrive
 * through EventHub: a score queues a line for each DJ, a focus lights one DJ's fire. Ment puts
 * lines into m_listMent, and the SayLines routine counts down their delays and sends them to the
 * chat until the list is empty.
 */
#include "modes/djs/show/dj_cast.h"

#include "app/scene_manager.h"
#include "avatar/model/user_info.h"
#include "data/tables/binary_data_reader.h"
#include "events/event_hub.h"
#include "modes/djs/show/move_ground.h"
#include "modes/team/board/score_manager_classic_ts.h"
#include "modes/team/dancers/char_ctrl_ts.h"
#include "modes/team/judged_player.h"
#include "platform/device/chance.h"
#include "platform/scene/scene.h"
#include "platform/scene/time.h"
#include "platform/template/templates.h"
#include "play/stage/dancers/char_manager_ingame.h"
#include "social/chat_types.h"
#include "social/social_records.h"

REFLECT(DjCast, Component)

void DjCast::OnCreate() {
    if (!IsDjShow(GAMEMODE(SceneManager::GameMode()))) return;
    EventHub::OnRecvScore_TS.Add(this, &DjCast::RecvScore_TS);
    EventHub::OnRecvNPCMode_Forcus.Add(this, &DjCast::OnForcus);
}

std::vector<Ref<CharCtrl_TS>> DjCast::Djs() {
    std::vector<Ref<CharCtrl_TS>> djs;
    if (Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find())
        for (const auto& [slot, dancer] : dancers->GetCharCtrl())
            if (dancer->m_userInfo->m_isNPC) djs.push_back(dancer.As<CharCtrl_TS>());
    return djs;
}

// The dancers have heard it before, and are under their buckets.
void DjCast::RecvScore_TS(bool, const std::vector<JudgedPlayer>& players) {
    // A score without players leaves the fires burning, but the DJs still speak.
    if (!players.empty()) PutOutFires();
    StageMent();
}

// ---- The fire

void DjCast::PutOutFires() {
    for (const auto& [dj, fire] : m_fires)
        if (fire) fire->IsActive(false);
}

void DjCast::OnForcus(int djID) {
    Ref<CharManager_Ingame> dancers = CharManager_Ingame::Find();
    // Dancers are found by slot and DJs by id; the slot is FIRST_DJ_SLOT plus the id.
    Ref<CharCtrl_TS> dancer = dancers ? dancers->GetCharCtrl(djID + FIRST_DJ_SLOT).As<CharCtrl_TS>() : nullptr;
    if (!dancer || dancer->IsBucket()) return;
    // The first focus leaves an empty entry here, which is filled below. Later ones reuse that
    // fire, since PutOutFires only switches it off.
    Ref<MoveGround>& fire = m_fires[djID];
    if (!fire) {
        fire = Templates::Create("SpecialModel/npc_fire", &dancer->Object())->Add<MoveGround>();
        fire->Init(dancer);
    }
    fire->IsActive(true);
}

// ---- The chat

void DjCast::Opening() {
    constexpr float AFTER_THE_CARDS = 2;
    for (const Ref<CharCtrl_TS>& dj : Djs()) Ment(MentType::Intro, dj->m_Slot - FIRST_DJ_SLOT, AFTER_THE_CARDS);
}

void DjCast::StageMent() {
    auto board = Scene::FindFirst<ScoreManager_Classic_TS>();
    std::vector<Ref<CharCtrl_TS>> djs = Djs();
    // Those under a bucket speak first, as SayLines takes lines of equal delay in the order of the
    // list. With only B under a bucket, A, B, C becomes B, A, C.
    std::ranges::stable_partition(djs, [](const Ref<CharCtrl_TS>& dj) { return dj->IsBucket(); });
    for (const Ref<CharCtrl_TS>& dj : djs) {
        bool isAhead = board && board->m_WinnerTeam == dj->m_Team;
        MentType type = dj->IsBucket() ? MentType::Fighting : isAhead ? MentType::ScoreHigh : MentType::ScoreLow;
        Ment(type, dj->m_Slot - FIRST_DJ_SLOT, 0);
    }
}

void DjCast::Ment(MentType type, int djID, float delay) {
    m_listMent.push_back({type, delay, BinaryDataReader::GetDJInfo(djID)->DJ_Name, djID});
    // One routine serves the whole list. A second beside it would take the delays down twice a
    // frame.
    if (!m_coMentUpdate.IsRunning()) m_coMentUpdate = SayLines();
}

void DjCast::CancelMent() {
    // This also lets SayLines run out, as its loop ends on an empty list.
    m_listMent.clear();
}

// One a frame at most.
Routine DjCast::SayLines() {
    while (!m_listMent.empty()) {
        // The search stops at the first line that is due, so those behind it aren't counted down
        // in that frame. Three lines queued together with a delay of 2 are thus said in three
        // successive frames.
        auto due = std::ranges::find_if(m_listMent, [](MentData& line) { return (line.delay -= Time::Delta()) < 0; });
        if (due != m_listMent.end()) {
            // Copied first, because the erase moves later lines into its place.
            MentData line = *due;
            m_listMent.erase(due);
            Say(line);
        }
        co_await NextFrame();
    }
}

void DjCast::Say(const MentData& line) {
    auto dj = BinaryDataReader::GetDJInfo(line.npcID);
    const std::vector<std::string>* lines = line.type == MentType::Intro       ? &dj->IntroArray
                                            : line.type == MentType::ScoreHigh ? &dj->ScoreHighArray
                                            : line.type == MentType::ScoreLow  ? &dj->ScoreLowArray
                                            : line.type == MentType::Fighting  ? &dj->FightingArray
                                                                               : nullptr;
    if (!lines) return;
    std::string text = lines->empty() ? "" : (*lines)[size_t(Chance::Cosmetic().Int(0, int(lines->size())))];
    EventHub::Chat(line.name, text, ChatType::DJ);
}
