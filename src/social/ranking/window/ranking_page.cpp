/*
 * Holds what the pages of the ranking window share, and the pages that list players, fams or
 * couples by rank. The chosen popup entry selects a RankingKind, whose table entry supplies the
 * lines, the help page and the line to look at first. Touches and LoadFirst both end in the
 * virtual Look, where each page turns a line's id into a player or couple for the window.
 */
#include "social/ranking/window/ranking_page.h"

#include "app/server.h"
#include "avatar/model/player_info.h"
#include "core/texts/text_manager.h"
#include "platform/ui/label.h"
#include "platform/ui/popup_list.h"
#include "social/ranking/ranking_manager.h"
#include "social/ranking/window/ranking_help.h"
#include "social/ranking/window/ranking_list_ui.h"

// ---- Any page

REFLECT(RankingPage, Component, FIELDS(ListWrap, m_Help), METHODS(Help))

void RankingPage::OnCreate() {
    ListWrap->Clicked = {this, &RankingPage::Look};
}

void RankingPage::Close() {
    m_Help->Close();
}

void RankingPage::Help() {
    auto [texture, hasLink] = HelpPage();
    m_Help->Toggle(texture, hasLink);
}

RankingListUI& RankingPage::Window() const {
    return *Object().GetInParents<RankingListUI>(true);
}

// ---- By rank

REFLECT(RankingTap_Ranked, RankingPage, FIELDS(m_kinds, m_PopupList, m_CycleLabel), METHODS(ChangeType))

void RankingTap_Ranked::OnStart() {
    m_PopupList->Clear();
    for (RANKING_TYPE type : m_kinds) m_PopupList->AddItem(TextManager::GetText(RankingKind::Of(type).title));
    m_PopupList->Set(m_PopupList->Items()[FirstKind()]);
}

const RankingKind& RankingTap_Ranked::Kind() const {
    const std::vector<std::string>& items = m_PopupList->Items();
    auto chosen = size_t(std::ranges::find(items, m_PopupList->Value()) - items.begin());
    // A value that isn't among the items gives their count, which is out of range and falls back
    // to the first kind. So m_kinds must not be empty, and two kinds with the same title would
    // both give the earlier one.
    return RankingKind::Of(m_kinds[chosen < m_kinds.size() ? chosen : 0]);
}

void RankingTap_Ranked::LoadDate() {
    const RankingKind& kind = Kind();
    m_CycleLabel->SetText(kind.type == RANKING_TYPE::GROUP_LADDER ? RankingManager::Inst()->GetGroupStr()
                                                                  : TextManager::GetText(kind.cycle));
    ListWrap->SetLines(kind.lines());
}

void RankingTap_Ranked::ChangeType() {
    LoadDate();
    // Before the window is open the list is only filled; OnSlidIn looks at the first line later.
    if (Window().IsOpen()) LoadFirst();
}

void RankingTap_Ranked::LoadFirst() {
    const RankingKind& kind = Kind();
    const RankingListWrap::Lines& lines = ListWrap->GetLines();
    if (lines.size() < kind.fewest) return;
    size_t index = kind.first == RankingKind::First::Bottom ? lines.size() - 1 : 0;
    if (kind.first == RankingKind::First::Own)
        index = size_t(std::ranges::find(lines, PlayerInfo::Inst()->m_UID, &RankingLine::id) - lines.begin());
    // Catches a player who isn't in the list, where find gives the size, and the bottom of an
    // empty list, where 0 - 1 wraps to a huge index.
    if (index >= lines.size()) return;
    Look(lines[index].id);
    ListWrap->ScrollTo(index);
}

// ---- What each does

REFLECT(RankingTap_Ladder, RankingTap_Ranked)
REFLECT(RankingTap_Fam, RankingTap_Ranked)
REFLECT(RankingTap_Couple, RankingTap_Ranked)

size_t RankingTap_Ladder::FirstKind() const {
    constexpr size_t LEVELS = 3;
    // This is an index into m_kinds, so on a Quiz server the page must offer at least four kinds.
    return Server::Inst()->currentServer() == ServerType::Quiz ? LEVELS : 0;
}

void RankingTap_Ladder::Look(uint32_t id) {
    // The focus takes the id as it stands, since the line is found by it; only the request swaps
    // TAIL_KEY for the player's own uid.
    ListWrap->Focus(id);
    Window().LookAtPlayer(id == ExplorerRankingInfo::TAIL_KEY ? PlayerInfo::Inst()->m_UID : id);
}

void RankingTap_Fam::Look(uint32_t id) {
    auto fam = RankingManager::Inst()->GetFamRanking().get(id);
    if (!fam) return;
    ListWrap->Focus(id);
    Window().LookAtPlayer(fam->MasterUID, fam->FamName);
}

void RankingTap_Couple::Look(uint32_t id) {
    auto couple = RankingManager::Inst()->GetCoupleRanking().get(id);
    // The focus waits for the couple to be shown, so a failed request leaves the old line marked.
    if (couple) Window().LookAtCouple(couple->User1UID, {this, [this, id] { ListWrap->Focus(id); }});
}
