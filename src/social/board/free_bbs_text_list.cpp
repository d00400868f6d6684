/*
 * Keeps the board's posts and deals them out to rows, which pass touches up to the CommunityBoard
 * above them. Changes to the posts or the selection end in Refresh, which sets the range of rows
 * and has them filled again through InitItem. Posts are shared pointers, so the list, the
 * selection, a row and the board see the same data.
 */
#include "social/board/free_bbs_text_list.h"

#include "core/texts/text_manager.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "social/board/community_board.h"
#include "social/board/free_bbs_data.h"

REFLECT(FreeBBSTextList, CustomWrap)
REFLECT(FreeBBSTextSlot, Component,
        FIELDS(BaseSprite, m_post, WrittenNumberLabel, WriterNameLabel, WrittenTimeLabel, TitleLabel, LikeCountLabel),
        METHODS(SelectSlot, SelectPreview, SelectLike))

void FreeBBSTextList::Put(const FreeBBSTextData& data) {
    // The first post after StartAnew empties the list; the ones that follow add to it.
    bool startsAnew = std::exchange(m_isOutdated, false);
    if (startsAnew) m_posts.clear();
    auto known = std::ranges::find(m_posts, data.TextUID, &FreeBBSTextData::TextUID);
    bool isSelected = m_selected && m_selected->TextUID == data.TextUID;
    // The selected post returns as the same object, so that the highlight, which compares pointers
    // in InitItem, and the opened text stay with it.
    if (known == m_posts.end())
        known = m_posts.insert(known, isSelected ? m_selected : std::make_shared<FreeBBSTextData>());
    **known = data;
    // A page without posts doesn't get here, so the button hidden by AskForMore stays hidden at
    // the end.
    m_mayHaveMore = true;
    Refresh();
    if (startsAnew) ReLoad();
}

void FreeBBSTextList::Remove(uint64_t textUID) {
    // m_selected is left alone and may go on holding the removed post.
    std::erase_if(m_posts, [=](const Post& post) { return post->TextUID == textUID; });
    Refresh();
}

uint64_t FreeBBSTextList::AskForMore() {
    m_mayHaveMore = false;
    Refresh();
    return m_posts.empty() ? 0 : m_posts.back()->TextUID;
}

void FreeBBSTextList::SelectTextSlot(Post post) {
    m_selected = std::move(post);
    Refresh();
}

void FreeBBSTextList::Refresh() {
    constexpr int ROWS_IN_VIEW = 3;
    int rows = int(m_posts.size()) + m_mayHaveMore;
    // Rows run downwards from 0: ten posts and the button make 11 rows, hence -10 to 0. Short
    // lists still get -3 to 0, and InitItem switches the spare rows off.
    SetRange(std::min(-ROWS_IN_VIEW, 1 - rows), 0);
    SetScrollable(rows > ROWS_IN_VIEW);
    DataUpdate();
}

void FreeBBSTextList::InitItem(SceneObject& row, int, int realIndex) {
    // With ten posts, row -4 shows m_posts[4] and row -10 the button, if there is one.
    size_t index = size_t(-realIndex);
    Ref<FreeBBSTextSlot> slot = row.Get<FreeBBSTextSlot>();
    if (index < m_posts.size()) return slot->Init(m_posts[index], m_posts[index] == m_selected);
    index == m_posts.size() && m_mayHaveMore ? slot->SetMoreButton() : slot->SetOff();
}

// ---- A row

// The number of comments in yellow, in brackets that are no markup.
std::string FreeBBSTextSlot::ShownTitle(const FreeBBSTextData& post) {
    std::string title = TextManager::CheckSpecialCharacter(post.Title);
    return post.CommentCount == 0 ? title : fmt::format("{}[FFFF00]［{}］", title, post.CommentCount);
}

std::string FreeBBSTextSlot::ShownLikes(const FreeBBSTextData& post) {
    // 99999 is written out, 100000 becomes 99999+.
    return post.LikeCount < 100'000 ? std::to_string(post.LikeCount) : "99999+";
}

// Some dates come as a unit without its number.
std::string FreeBBSTextSlot::ShownTime(const std::string& writtenDay) {
    static constexpr std::string_view UNITS[] = {"days", "hours", "minutes", "seconds"};
    // The whole text has to match: "days" alone is blanked, "3 days" is kept.
    return std::ranges::find(UNITS, writtenDay) == std::end(UNITS) ? writtenDay : "";
}

void FreeBBSTextSlot::Show(bool isPost, const char* sprite, const char* pressedSprite) {
    Object().SetActive(true);
    m_post->SetActive(isPost);
    BaseSprite->SetNormalSprite(sprite);
    BaseSprite->SetPressedSprite(pressedSprite);
}

void FreeBBSTextSlot::Init(FreeBBSTextList::Post post, bool isSelected) {
    m_data = std::move(post);
    Show(true, isSelected ? "board_slot_style_active" : "board_slot_style_base", "");
    WrittenNumberLabel->SetText(fmt::format("No.{}", m_data->VisualUID));
    WriterNameLabel->SetText(m_data->WriterName);
    WrittenTimeLabel->SetText(ShownTime(m_data->WrittenDay));
    TitleLabel->SetText(ShownTitle(*m_data));
    LikeCountLabel->SetText(ShownLikes(*m_data));
}

void FreeBBSTextSlot::SetMoreButton() {
    // A row without a post is how SelectSlot knows the button for more.
    m_data = nullptr;
    Show(false, "board_btn_showmore", "board_btn_showmore_click");
}

void FreeBBSTextSlot::SetOff() {
    Object().SetActive(false);
}

static CommunityBoard& BoardOf(const Component& slot) {
    return *slot.Object().GetInParents<CommunityBoard>(true);
}

void FreeBBSTextSlot::SelectSlot() {
    m_data ? BoardOf(*this).OpenContent(m_data) : BoardOf(*this).Next();
}

void FreeBBSTextSlot::SelectPreview() {
    BoardOf(*this).ShowPreview(m_data);
}

void FreeBBSTextSlot::SelectLike() {
    // Like works on the list's selection, so this post has to be selected first.
    BoardOf(*this).ShowPreview(m_data);
    BoardOf(*this).Like();
}
