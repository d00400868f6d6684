/*
 * Runs the quest book window: choosing a tab, ordering the list, showing the selected book and
 * sending what the player wants done with it. The list is filled once the window has slid in, and
 * its reload leads through ReselectTopQuestBook and a row's OnClick to SelectQuestBookItem. That
 * method keeps the book in m_selected, which the buttons use, and shows either a story with quests
 * and rewards or a map that is loaded meanwhile. Requests for a reward, deletion or instant
 * completion wait for the player's yes.
 */
#include "social/quests/books/quest_book_ui.h"

#include "avatar/model/player_info.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/waiting/waits.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/item_manager.h"
#include "lobby/menu/menu_bar_base.h"
#include "platform/device/culture.h"
#include "platform/device/text.h"
#include "platform/scene/scene.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/panel.h"
#include "platform/ui/popup_list.h"
#include "platform/ui/scroll_view.h"
#include "platform/ui/touch_box.h"
#include "shop/prices/currency.h"
#include "social/quest_book.h"
#include "social/quests/books/quest_book_item.h"
#include "social/quests/books/quest_book_reward.h"
#include "social/quests/map/quest_map_ui.h"

REFLECT(QuestBook_UI, SlideWindow,
        FIELDS(questBookEquipItem, questBookItemWrap, questName, questLimit, questDescriptionScroll,
               questDescriptionLabel, questBookRewardWrap, questBookClearPriceType, questBookClearPriceLabel,
               questBookClearButton, questBookRewardButton, questMapOpenButton, m_deleteButton, questBookSortingList,
               questLine, questBookCover, m_story, questMapParent, questTebButtons),
        METHODS(OnTebQuestType, ChangeSorting, OnClickQuestMapOpen, OnGetReward, OnDeleteQuestBook,
                OnClearQuestBookImmediate))

void QuestBook_UI::OnCreate() {
    constexpr int ORDERS = 6;
    SlideWindow::OnCreate();
    questBookSortingList->Clear();
    // The texts of the six orders must follow each other in TextEnum, and in the sequence of the
    // sort types 0 to 5, because ChangeSorting uses the position in this list as the type.
    for (int i = 0; i < ORDERS; ++i)
        questBookSortingList->AddItem(
            TextManager::GetText(TextEnum(int(TextEnum::QuestBook_Filter_Achievement_High) + i)));
    questBookSortingList->Set(questBookSortingList->Items().front(), false);
    // The line from the scene is the first of the pool and also the pattern from which ShowLines
    // copies more.
    questLineList = {questLine};
    ClearSelectItem();
    ItemManager::Func()->TebFilter = true;
}

// ---- Sliding

void QuestBook_UI::Open() {
    if (IsOpen()) return;
    ClearLoadMapUI();
    // The cover stays over the page while the window slides and goes once OnSlidIn has started to
    // fill the tab.
    questBookCover->SetAlpha(1);
    SlideWindow::Open();
}

void QuestBook_UI::OnSlidIn() {
    TabSelect(ItemManager::Func()->TebFilter ? "Book" : "Map");
    questBookCover->SetAlpha(0);
}

void QuestBook_UI::OnSlidOut() {
    ClearLoadMapUI();
    SlideWindow::OnSlidOut();
}

// ---- The list

void QuestBook_UI::TabSelect(const std::string& name) {
    // Any other name leaves the filter alone and fills the current tab again. The filter is kept
    // in ItemManager, so OnSlidIn finds the last tab there.
    if (name == "Book" || name == "Map") ItemManager::Func()->TebFilter = name == "Book";
    bool isBook = ItemManager::Func()->TebFilter;
    questTebButtons.at(0)->SetNormalSprite(isBook ? "qbook_tab_01quest_on" : "qbook_tab_01quest_off");
    questTebButtons.at(1)->SetNormalSprite(isBook ? "qbook_tab_02map_off" : "qbook_tab_02map_on");
    // Ends in a selection once the list is filled.
    ItemManager::Func()->SetQuestBookItemList(this, questBookEquipItem, questBookItemWrap, isBook);
}

void QuestBook_UI::OnTebQuestType(Ref<SceneObject> button) {
    if (button) TabSelect(button->Name());
}

void QuestBook_UI::ChangeSorting() {
    const std::vector<std::string>& orders = questBookSortingList->Items();
    auto order = std::ranges::find(orders, Text::Trim(questBookSortingList->Value()));
    // The third entry gives type 2, for example; a text that isn't in the list falls back to type
    // 0.
    questBookItemWrap->SortQuestBook(order == orders.end() ? 0 : int(order - orders.begin()));
}

// The list calls this after each reload. The equipped book goes first, then the first row of the
// list; with neither, the page is emptied.
void QuestBook_UI::ReselectTopQuestBook() {
    // The list can reload while the window isn't open, and then nothing may be selected.
    if (!IsOpen()) return;
    if (questBookEquipItem->GetQuestBook()) return questBookEquipItem->OnClick();
    if (Ref<QuestBookItem> first = questBookItemWrap->GetFirstItem()) return first->OnClick();
    ClearSelectItem();
    bool hasAny = ItemManager::Func()->GetEquipQuestBookState() != 0;
    // An empty tab alone doesn't close the window: the equipped state must be 0 and no quest map
    // object loaded.
    if (!hasAny && !QuestMap_UI::LoadQuestMapObject) Close();
}

// ---- The selected book

QuestBook_UI::Book QuestBook_UI::Selected() const {
    return m_selected;
}

// Empties the page and hides all four buttons, so that each kind of book turns on only what it
// needs. It also stops the map of the former book.
void QuestBook_UI::ClearSelectItem() {
    ClearLoadMapUI();
    m_selected = nullptr;
    questName->SetText("");
    questLimit->SetText("");
    m_story->SetActive(false);
    for (const Ref<Button>& button : {questBookClearButton, questMapOpenButton, questBookRewardButton, m_deleteButton})
        button->Object().SetActive(false);
}

void QuestBook_UI::SelectQuestBookItem(Ref<QuestBookItem> row) {
    // Off comes before on, so selecting the same row again leaves it highlighted.
    if (selectedItem) selectedItem->SelectToggle();
    selectedItem = row;
    row->SelectToggle();
    ClearSelectItem();
    // Must follow ClearSelectItem, which sets m_selected to none. The book itself is kept because
    // the row may show another one later.
    m_selected = row->GetQuestBook();
    // A book without catalogue info stays selected, but its page is empty and has no buttons.
    if (!m_selected->info) return;
    questName->SetText(m_selected->info->ItemName);
    m_deleteButton->Object().SetActive(true);
    if (m_selected->info->IsMap()) return ShowMap(m_selected);
    questLimit->SetText(row->LimitText());
    ShowStory(*m_selected);
}

// Expects a book with info that isn't a map. The reward button is always shown but answers only
// from 100 percent.
void QuestBook_UI::ShowStory(const QuestBook& book) {
    constexpr int FULL = 100;
    constexpr glm::vec3 BESIDE_CLEAR{485, -270, 0}, ALONE{390, -270, 0};
    m_story->SetActive(true);
    ShowQuests(book);
    ShowRewards(book);

    questBookRewardButton->Object().SetActive(true);
    questBookRewardButton->SetInteractive(book.achivementRate >= FULL, true);

    // Instant completion is offered only for a book that allows it and isn't full yet. At 90
    // percent with the option both buttons stand side by side; at 100 percent the reward button
    // moves to the place for one.
    bool canClear = book.info->SkipOption && book.achivementRate < FULL;
    questBookClearButton->Object().SetActive(canClear);
    questBookRewardButton->Object().SetLocalPosition(canClear ? BESIDE_CLEAR : ALONE);
    if (!canClear) return;
    PRICE_TYPE type = book.info->SkipPriceType;
    if (type == PRICE_TYPE::GOLD) questBookClearPriceType->SetSpriteName("qbook_page_gold");
    if (type == PRICE_TYPE::CASH) questBookClearPriceType->SetSpriteName("qbook_page_cash");
    if (type == PRICE_TYPE::GAMEMONEY) questBookClearPriceType->SetSpriteName("qbook_page_beat");
    questBookClearPriceLabel->SetText(Culture::Grouped(book.info->SkipPrice));
}

static std::string StateText(bool isDone) {
    return TextManager::GetText(isDone ? TextEnum::Tutorial_Complete : TextEnum::Tutorial_Progress);
}

// Builds the whole text in one label, with colour tags around the parts. Quests without an entry
// in the counting list are left out and use up no number.
void QuestBook_UI::ShowQuests(const QuestBook& book) {
    constexpr int FIRST_NUMBER = 0x2460;  // 1 in a circle
    std::string text = "\u3164\n";        // an empty line that a separator doesn't take for one
    int number = FIRST_NUMBER;
    if (book.questList)
        for (const auto& [id, quest] : *book.questList) {
            auto counted = book.questCountingList.find(id);
            if (counted == book.questCountingList.end()) continue;
            // The counter can run past the goal: 7 of 5 is shown as 5/5 and counts as done.
            uint32_t count = std::min(counted->second, quest->QuestCount);
            bool isDone = count == quest->QuestCount;
            text += "[734C3F]";
            Text::Append(text, char32_t(number++));
            // The two line breaks at the end leave the empty line on which ShowLines puts a
            // separator.
            text += fmt::format(" {}\n[-][{}]({}/{})[{}]\n\n[-]", quest->Description, isDone ? "00A4B2" : "D92B82",
                                count, quest->QuestCount, StateText(isDone));
        }
    questDescriptionLabel->SetText(text);
    ShowLines(text);
    // Scrolling is on only when the text is at least as tall as the view.
    questDescriptionScroll->SetEnabled(questDescriptionLabel->Height() >=
                                       int(questDescriptionScroll->GetPanel()->ViewSize().y));
    // The next steps bring the text back to its top. Leftover momentum or a running spring from
    // the former book would move it away again, so both are ended first.
    questDescriptionScroll->SetMomentum({0, 0});
    questDescriptionScroll->DisableSpring();
    questDescriptionScroll->GetPanel()->SetClipOffset({0, 0});
    questDescriptionScroll->Object().SetLocalPosition({0, 0, 0});
    questDescriptionScroll->InvalidateBounds();
}

// One on each empty line of the text.
void QuestBook_UI::ShowLines(const std::string& text) {
    float height = float(questDescriptionLabel->FontSize() + questDescriptionLabel->SpacingY());
    size_t used = 0;
    std::vector<std::string> lines = questDescriptionLabel->Wrap(text);
    for (size_t i = 0; i < lines.size(); ++i) {
        if (!lines[i].empty()) continue;
        // The pool grows by a copy when it runs out; lines left over from a longer text are hidden
        // below and kept for later.
        if (used == questLineList.size())
            questLineList.push_back(Scene::Copy(questLine->Object(), questLine->Object().Parent()).Get<Sprite>());
        questLineList[used]->SetAlpha(1);
        questLineList[used++]->Object().SetLocalPosition({0, -(float(i) + 0.5f) * height, 0});
    }
    for (; used < questLineList.size(); ++used) questLineList[used]->SetAlpha(0);
}

// Types and numbers are two lists read in pairs for the player's gender. With three types and two
// numbers only two pairs are read, and an item that the table doesn't know is skipped.
void QuestBook_UI::ShowRewards(const QuestBook& book) {
    bool isMale = PlayerInfo::Inst()->m_Gender == GENDER::MALE;
    const auto& types = isMale ? book.info->ManItemType : book.info->WomanItemType;
    const auto& ids = isMale ? book.info->ManItemSeq : book.info->WomanItemSeq;
    std::vector<const ItemInfo*> rewards;
    for (size_t i = 0; i < std::min(types.size(), ids.size()); ++i)
        if (const ItemInfo* item = ItemManager::Item()->GetItemInfo(types[i], ids[i])) rewards.push_back(item);
    questBookRewardWrap->SetItemInfo(std::move(rewards));
}

// ---- Its map

void QuestBook_UI::ShowMap(const Book& book) {
    // Only the equipped map can be opened in full; others show just the small map.
    questMapOpenButton->Object().SetActive(book == ItemManager::Func()->GetEquipQuestBook());
    m_miniMap = LoadMiniMap(book);
}

// The book is taken by value, so it lives on while the map loads even if the selection changes.
Routine QuestBook_UI::LoadMiniMap(Book book) {
    Ref<SceneObject> map = co_await LoadCopyOf(book->info->UI_Info);
    if (!map) co_return;
    // Stored as soon as it has come, so that ClearLoadMapUI can destroy it from then on.
    loadMiniMapObject = map;
    map->SetParent(questMapParent, false);
    map->SetLocalPosition({0, 0, 0});
    map->SetLocalEuler({0, 0, 0});
    map->SetLocalScale(glm::vec3(1));
    // One above the window's own panel, or the map could be drawn behind it.
    map->Get<Panel>()->SetDepth(Object().Get<Panel>()->Depth() + 1);
}

void QuestBook_UI::ClearLoadMapUI() {
    // The load is stopped before the object is destroyed; otherwise a map that comes late would
    // appear on the page of another book.
    m_miniMap.Stop();
    Scene::Destroy(std::exchange(loadMiniMapObject, nullptr));
}

void QuestBook_UI::OnClickQuestMapOpen() {
    Ref<MenuBar_Base> bar = Scene::FindFirst<MenuBar_Base>();
    // Compared again at the tap, since the equipped book may have changed after the button was
    // shown.
    if (bar && m_selected && m_selected == ItemManager::Func()->GetEquipQuestBook()) bar->OpenQuestMap(m_selected);
}

// ---- What can be done with it

Routine QuestBook_UI::Request(RequestType type, Book book) {
    std::string name = book->info->ItemName;
    std::string question = type == RECEIVE ? TextManager::GetText(TextEnum::QuestBook_GetReward)
                           : type == DELETE_BOOK
                               ? TextManager::GetText(TextEnum::QuestBook_Delete, name)
                               : TextManager::GetText(TextEnum::QuestBook_QuestComplete_Immediately, name);
    if (co_await AskYesOrNo(question)) ItemManager::Func()->RequestQuestBookState(type, book->idNumber, false);
}

void QuestBook_UI::OnGetReward() {
    if (m_selected) Request(RECEIVE, m_selected);
}

void QuestBook_UI::OnDeleteQuestBook() {
    if (m_selected) Request(DELETE_BOOK, m_selected);
}

void QuestBook_UI::OnClearQuestBookImmediate() {
    if (!m_selected) return;
    const Currency* currency = Currency::Of(m_selected->info->SkipPriceType);
    // An unknown currency counts as an empty balance. A balance equal to the price is enough, as
    // only a smaller one is refused.
    int64_t balance = currency ? currency->balance() : 0;
    if (balance < int64_t(m_selected->info->SkipPrice))
        return UIManager::Inst()->Popup_Message(TextEnum::QuestBook_NoMoney);
    Request(COMPLETE, m_selected);
}
