/*
 * Lists the songs of one style by pages and fetches the records of each page as it is listed. Init
 * starts an opening, Filter builds the list from the song table, and ShowMoreSong adds lines and
 * sends the requests, whose replies redraw their lines through RecvData. Looking at a song needs
 * its records, so LoadFirst may leave a wish that RecvData fulfils. Close ends the opening and
 * drops the records, so the next one asks for them anew.
 */
#include "social/ranking/window/ranking_tap_record.h"

#include "app/resources_file_define.h"
#include "core/rules/game_mode.h"
#include "core/sound/music_info_table.h"
#include "core/sound/sound_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "events/event_hub.h"
#include "platform/device/culture.h"
#include "platform/ui/scroll_view.h"
#include "social/ranking/net_component_req_reward.h"
#include "social/ranking/ranking_manager.h"
#include "social/ranking/window/ranking_list_ui.h"

REFLECT(RankingTap_Record, RankingPage, FIELDS(Mode), METHODS(ShowMoreSong))

// The line below the last song.
static constexpr uint32_t MORE = 0xFFFFFFFF;

void RankingTap_Record::OnCreate() {
    RankingPage::OnCreate();
    m_NetReward = MakeRequest<NetComponent_ReqReward>();
    EventHub::OnRewardList.Add(this, &RankingTap_Record::RecvRewardList);
    ListWrap->Object().GetInParents<ScrollView>(true)->StoppedHandlers().Add(this, &RankingTap_Record::ScrollEnded);
}

void RankingTap_Record::OnDestroy() {
    m_NetReward.reset();
}

// ---- The songs

void RankingTap_Record::LoadMusicList() {
    m_MusicList = SoundManager::MusicInfoTable()->GetMusicInfo(Mode);
    // Has to happen before the sorting, which would move this entry away from the front.
    if (!m_MusicList.empty()) m_MusicList.erase(m_MusicList.begin());  // stands for a random song
    std::ranges::stable_sort(m_MusicList, std::greater(), &MusicInfo::m_ID);
}

void RankingTap_Record::Init() {
    m_opening = std::make_unique<Lifetime>();
    m_NetReward->ReqReward(Mode);
    Filter();
}

void RankingTap_Record::Close() {
    RankingPage::Close();
    // The record requests belong to this object, so letting go of it keeps late replies out of the
    // emptied page.
    m_opening.reset();
    m_records.clear();
    m_looksAtFirst = false;
    m_selected = 0;
    ListWrap->SetLines({});
}

void RankingTap_Record::Filter() {
    // The window filters both song pages, also while they are closed; Init catches up on the
    // filter later.
    if (!m_opening) return;
    if (m_MusicList.empty()) LoadMusicList();
    m_NowList = Window().Songs().Apply(m_MusicList, m_Reward);
    m_Time = 0;
    m_selected = 0;
    // Emptying the list first takes the view back to the beginning and clears the focus, which
    // ChangeLines alone would leave as they are.
    ListWrap->SetLines({});
    ShowMoreSong();
}

void RankingTap_Record::ShowMoreSong() {
    constexpr size_t PAGE = 8;
    size_t first = m_Time;
    // With 20 songs the count goes 8, 16, 20; a further call finds first equal to m_Time and asks
    // for nothing.
    m_Time = std::min(m_Time + PAGE, m_NowList.size());
    // Listed before the requests go out, because SetLine only replaces a line that is already
    // there.
    ShowSongs();
    for (size_t i = first; i < m_Time; ++i)
        if (int id = m_NowList[i]->m_ID; !m_records.contains(id))
            RankingManager::Inst()->GetRankingData(Mode, id,
                                                   {*m_opening, std::bind_front(&RankingTap_Record::RecvData, this)});
}

void RankingTap_Record::ShowSongs() {
    RankingListWrap::Lines lines;
    for (size_t i = 0; i < m_Time; ++i) lines.push_back(LineOf(*m_NowList[i]));
    if (m_Time < m_NowList.size())
        lines.push_back({.id = MORE, .sprites = {{"Base", "ranking_slot_more"}}, .isEntry = false});
    ListWrap->ChangeLines(std::move(lines));
}

void RankingTap_Record::ScrollEnded() {
    bool hasMore = !ListWrap->GetLines().empty() && ListWrap->GetLines().back().id == MORE;
    // A stop at the top doesn't count, or the next page would come without any scrolling down.
    if (hasMore && ListWrap->IsScrolled()) ShowMoreSong();
}

// ---- Their records

static void ShowRecord(RankingLine& line, const PlayData& record, std::string_view score, std::string_view day) {
    std::string points = record.IsAvailable ? Culture::Grouped(int64_t(record.TotalScore))
                                            : TextManager::GetText(TextEnum::Ranking_NoneData);
    line.texts.emplace_back(score, points);
    if (record.IsAvailable) line.texts.emplace_back(day, record.ShortDate());
}

RankingLine RankingTap_Record::LineOf(MusicInfo& song) const {
    RankingLine line{.id = uint32_t(song.m_ID)};
    line.texts = {{"MusicName", song.Title() + " - " + song.Singer()},
                  {"BPM", fmt::format("BPM {}", song.m_BPM)},
                  {"Difficult", fmt::format("★X{}", song.m_Level)}};
    line.sprites = {{"Base", "ranking_slot_song"}};
    if (song.Record >= 0 && song.Record <= 3)
        line.sprites.emplace_back("Record", fmt::format("ranking_slot_star{}", song.Record));
    auto found = m_records.find(song.m_ID);
    if (found == m_records.end()) {
        // Stands in until RecvData builds the line again, this time with the records.
        line.texts.emplace_back("Loading", "...");
        return line;
    }
    const auto& [top, own] = found->second;
    // Both records are dereferenced, so a song without a score needs a PlayData with IsAvailable
    // false and not a null pointer.
    ShowRecord(line, *own, "MyScore", "MyDay");
    ShowRecord(line, *top, "BestScore", "BestDay");
    if (top->IsAvailable) line.texts.emplace_back("BestName", top->UserName);
    line.texts.emplace_back("Reward", Culture::Grouped(int64_t(top->Reward)));
    return line;
}

void RankingTap_Record::RecvData(int musicID, Record topRecord, Record yourRecord) {
    // Stored first, as LineOf and LoadFirst read it from there. A song that the filter has since
    // removed keeps its records but has no line to redraw.
    m_records[musicID] = {topRecord, yourRecord};
    for (size_t i = 0; i < m_Time; ++i)
        if (m_NowList[i]->m_ID == musicID) ListWrap->SetLine(LineOf(*m_NowList[i]));
    // Any reply may come first: if song 40 is wanted and 39 arrives, LoadFirst finds no records
    // for 40 and goes on waiting.
    if (m_looksAtFirst) LoadFirst();
}

void RankingTap_Record::RecvRewardList(const OrderedMap<int, int>& rewards, GAMEMODE mode) {
    // Only kept here; Filter reads it the next time it runs. Rewards of another style are ignored.
    if (mode == Mode) m_Reward = rewards;
}

// ---- Looking at one

void RankingTap_Record::LoadFirst() {
    // A song looked at before the tab was left comes up again on return, as only Filter and Close
    // forget it.
    uint32_t id = m_selected != 0 ? m_selected : m_NowList.empty() ? 0 : uint32_t(m_NowList.front()->m_ID);
    m_looksAtFirst = id != 0 && !m_records.contains(int(id));
    if (id != 0 && !m_looksAtFirst) Look(id);
}

void RankingTap_Record::Look(uint32_t id) {
    if (id == MORE) return ShowMoreSong();
    auto records = m_records.find(int(id));
    // Touching a song that is still loading does nothing, not even move the focus.
    if (records == m_records.end()) return;
    m_selected = id;
    ListWrap->Focus(id);
    Window().CharView(records->second.top);
}

std::pair<int, bool> RankingTap_Record::HelpPage() const {
    constexpr int HELP_CLASSIC = 4, HELP_BUBBLE = 5;
    return {Mode == GAMEMODE::INDIVIDUAL_CLASSIC ? HELP_CLASSIC : HELP_BUBBLE, false};
}
