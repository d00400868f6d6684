// The player's quest books: what the server tells of them, and the requests that change them.
#include "avatar/model/player_info.h"
#include "core/time/time_manager.h"
#include "data/catalogue/item_table.h"
#include "data/inventory/inventory_table.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "social/quest_book.h"
#include "social/quests/books/quest_book_item.h"
#include "social/quests/books/quest_book_ui.h"

// Dropping the queue also settles late answers: RecvQuestBookState ignores one that finds no
// request waiting. With the window references cleared, ShowBooks does nothing until
// SetQuestBookItemList is called again.
void ItemManager::ResetQuestBookList() {
    equipQuestBook = nullptr;
    questBookList.clear();
    m_bookRequests.clear();
    questBookUI = equipQuestBookItem = questBookItemWrap = nullptr;
}

ItemManager::BookPtr ItemManager::FindBook(uint64_t idNumber) const {
    // The list is asked first, then the equipped book, which is kept outside it.
    if (auto book = questBookList.get(idNumber)) return book;
    return equipQuestBook && equipQuestBook->idNumber == idNumber ? equipQuestBook : nullptr;
}

// Joins the server's record to its catalogue data. Without a catalogue, info and questList stay
// null, so the code that reads them tests both.
static std::shared_ptr<QuestBook> MakeBook(uint32_t uid, uint64_t idNumber, const std::string& timeAttackLimit) {
    auto book = std::make_shared<QuestBook>();
    book->idNumber = idNumber;
    book->timeAttackLimit = timeAttackLimit;
    if (Ref<ItemTable> catalogue = ItemManager::Item()) {
        book->info = catalogue->GetQuestBookInfo(int(uid));
        book->questList = catalogue->GetQuestBookQuest(uid);
    }
    // Only a book with a time limit has its text converted to ticks.
    if (book->info && book->info->TimeAttackOption != 0)
        book->timeValue = TimeManager::ConvertDateTime(timeAttackLimit).Ticks();
    // A count of 0 makes UpdateRate leave the rate alone, which avoids a division by zero.
    book->questCount = book->questList ? int(book->questList->size()) : 0;
    return book;
}

void ItemManager::RecvQuestBook(uint32_t uid, uint64_t idNumber, bool isEquip, uint8_t state,
                                const std::string& timeAttackLimit) {
    BookPtr known = isEquip ? equipQuestBook : questBookList.get(idNumber);
    // A repeated message for a known book changes only its state, so the counts, marks and
    // received rewards gathered so far survive.
    if (known && known->idNumber == idNumber) {
        known->state = state;
        return;
    }
    BookPtr book = MakeBook(uid, idNumber, timeAttackLimit);
    book->isEquip = isEquip;
    book->state = state;
    if (isEquip) {
        // Replaces whichever book was equipped; this path does not move the old one to the list.
        equipQuestBook = book;
        return;
    }
    // Listed books start with a count of 0 for each quest. An equipped book has returned above
    // without counts, and RecordQuest enters them as the server sends its quests.
    if (book->questList)
        for (const auto& [number, quest] : *book->questList) book->questCountingList.emplace(number, 0);
    questBookList.emplace(idNumber, book);
}

// The pointer belongs to the book's questList and is valid only as long as that list is.
static const QuestBookQuest* QuestOf(const QuestBook& book, uint32_t questNumber) {
    if (!book.questList) return nullptr;
    auto quest = book.questList->find(questNumber);
    return quest == book.questList->end() ? nullptr : quest->second.get();
}

void ItemManager::MarkComplete(QuestBook& book, uint32_t questNumber, uint32_t counting, uint32_t target) {
    // Marks are only added: with a target of 5, a count of 5 sets the mark and a later count of 3
    // does not take it away.
    if (counting >= target) book.questCompleteList.emplace(questNumber, true);
}

static void UpdateRate(QuestBook& book) {
    // The cast cuts off the fraction, so 2 of 3 quests give 66, and 100 is reached only when as
    // many quests are marked as the book holds.
    if (book.questCount > 0)
        book.achivementRate = uint8_t(float(book.questCompleteList.size()) * 100 / book.questCount);
}

const QuestBookQuest* ItemManager::RecordQuest(QuestBook& book, uint32_t questNumber, uint32_t counting,
                                               uint8_t received) {
    const QuestBookQuest* quest = QuestOf(book, questNumber);
    if (!quest) return nullptr;
    // The book's state decides how the numbers are read, so RecvQuestBook has to deliver it first.
    // In a complete book each quest is shown at its target, whatever count came with it.
    bool isComplete = book.state == QuestBook::Complete;
    book.questCountingList[questNumber] = isComplete ? quest->QuestCount : counting;
    book.questRewardReciveList[questNumber] = received == 1;
    if (isComplete) {
        book.achivementRate = 100;
    } else {
        MarkComplete(book, questNumber, counting, quest->QuestCount);
        UpdateRate(book);
    }
    return quest;
}

void ItemManager::RecvQuestBookTotalQuestList(uint64_t idNumber, uint32_t questNumber, uint32_t questCounting,
                                              uint8_t received) {
    BookPtr book = FindBook(idNumber);
    const QuestBookQuest* quest = book ? RecordQuest(*book, questNumber, questCounting, received) : nullptr;
    // RecordQuest marks no quests in a complete book. This adds the mark there too, if the
    // server's own count reaches the target; for other books it changes nothing.
    if (quest) MarkComplete(*book, questNumber, questCounting, quest->QuestCount);
}

void ItemManager::RecvQuestBookEquipQuestList(uint64_t idNumber, uint32_t questNumber, uint32_t questCounting,
                                              uint8_t received) {
    // Quests of any book but the equipped one are ignored here.
    if (equipQuestBook && equipQuestBook->idNumber == idNumber)
        RecordQuest(*equipQuestBook, questNumber, questCounting, received);
}

void ItemManager::RecvQuestBookCounting(uint32_t questNumber, uint32_t questCounting) {
    if (!equipQuestBook || equipQuestBook->state == QuestBook::Complete) return;
    QuestBook& book = *equipQuestBook;
    const QuestBookQuest* quest = QuestOf(book, questNumber);
    // Counts only for quests that RecordQuest or an earlier listing has entered; others are
    // dropped.
    if (!quest || !book.questCountingList.contains(questNumber)) return;
    book.questCountingList[questNumber] = questCounting;
    MarkComplete(book, questNumber, questCounting, quest->QuestCount);
    UpdateRate(book);
    // With 4 of 5 quests marked the rate is 80 and the book stays in progress. At 100 it is set
    // complete here, without a state message from the server, and later counts are then turned
    // away at the top.
    if (book.achivementRate < 100) return;
    book.state = QuestBook::Complete;
    EventHub::RefreshNew();
}

// ---- Requests

void ItemManager::RequestQuestBookState(uint8_t requestType, uint64_t idNumber, bool useDefaultID) {
    // The entry owns its Busy value, which therefore lasts until the answer has been handled or
    // the queue is cleared.
    m_bookRequests.push_back({requestType, idNumber, useDefaultID, Busy::Spinner()});
    if (m_bookRequests.size() == 1) SendBookRequest();
}

void ItemManager::SendBookRequest() {
    const BookRequest& request = m_bookRequests.front();
    // With useDefaultID the server gets 0, but the entry keeps the real number, by which
    // ApplyBookRequest finds the book.
    if (PlayerInfo::Inst())
        PlayerInfo::Inst()->RequestQuestBookState(request.type, request.useDefaultID ? 0 : request.idNumber);
}

void ItemManager::RecvQuestBookState(bool isSuccess) {
    if (m_bookRequests.empty()) return;
    // The answer names no book, so it is matched by order alone: it belongs to the front entry.
    // That entry is moved out before the pop, since it is still needed after the next request has
    // gone out.
    BookRequest request = std::move(m_bookRequests.front());
    m_bookRequests.pop_front();
    if (!m_bookRequests.empty()) SendBookRequest();
    if (isSuccess) {
        ApplyBookRequest(request);
        // Raised for each type of request that succeeds, whereas a failure is announced only for
        // type 3.
        EventHub::QuestRewardRecive(true);
        // Comes after the change has been applied, so that the window draws the new state.
        ShowBooks();
        EventHub::RefreshNew();
    } else if (request.type == 3) {
        EventHub::QuestRewardRecive(false);
    }
}

void ItemManager::ApplyBookRequest(const BookRequest& request) {
    // Holds a reference of its own, which keeps the book alive when it is erased from the list
    // below.
    BookPtr book = FindBook(request.idNumber);
    switch (request.type) {
        case 1:
            if (!book) break;
            // With book 9 equipped and 7 listed, a request for 7 takes 7 out of the list, puts 9
            // back and equips 7. A request for 9 itself erases nothing, puts 9 into the list and
            // leaves no book equipped. The comparison needs the old equipQuestBook, so it is made
            // before the assignment.
            questBookList.erase(request.idNumber);
            if (equipQuestBook) {
                equipQuestBook->isEquip = false;
                questBookList.emplace(equipQuestBook->idNumber, equipQuestBook);
            }
            equipQuestBook = book == equipQuestBook ? nullptr : book;
            if (equipQuestBook) equipQuestBook->isEquip = true;
            break;
        case 2:
        case 3:
            // An expired book that was deleted and a book whose reward was received both leave the
            // player's books.
            RemoveBook(request.idNumber);
            break;
        case 5:
            if (book) {
                if (book->questList)
                    for (const auto& [number, quest] : *book->questList)
                        book->questCountingList[number] = quest->QuestCount;
                // State and rate together make NextReward treat all quests as done, although
                // questCompleteList is not filled here.
                book->state = QuestBook::Complete;
                book->achivementRate = 100;
            }
            // The price has changed the player's cash, so it is fetched again even if the book is
            // not found here.
            UpdateUserInfo(USERINFO_TYPE::CASH_INFO, true);
            break;
        default:
            break;
    }
}

void ItemManager::RemoveBook(uint64_t idNumber) {
    // The equipped book is looked at only when the list held no such number.
    if (questBookList.erase(idNumber) == 0 && equipQuestBook && equipQuestBook->idNumber == idNumber)
        equipQuestBook = nullptr;
}

// ---- Showing them

ItemManager::Books ItemManager::FilterBooklist(bool isQuestBook) const {
    Books books;
    for (const auto& [idNumber, book] : questBookList) {
        bool isMap = book->info && book->info->IsMap();
        // The two flags are opposites: true asks for books that are not maps. A book without
        // catalogue data counts as a story book.
        if (isMap != isQuestBook) books.emplace(idNumber, book);
    }
    return books;
}

uint8_t ItemManager::GetEquipQuestBookState() const {
    if (!equipQuestBook) return questBookList.empty() ? 0 : 1;
    // Complete and Expired are passed on as their own enum values, so these must stay equal to the
    // 3 and 4 promised to callers. Any other state becomes 2.
    return equipQuestBook->state == QuestBook::Complete || equipQuestBook->state == QuestBook::Expired
               ? equipQuestBook->state
               : 2;
}

// An expired map gives nothing any more.
bool ItemManager::IsQuestMapChangeEquip() const {
    const QuestBook* book = equipQuestBook.get();
    return book && book->info && book->info->IsMap() && book->state != QuestBook::Expired && book->NextReward();
}

// A book that was completed at once has no single quests marked.
const QuestBookQuest* QuestBook::NextReward() const {
    if (!questList) return nullptr;
    bool isWhole = state == Complete || achivementRate >= 100;
    for (const auto& [number, quest] : *questList) {
        // The quest whose order equals the quest count is held back until the whole book is done:
        // in a book of 5, the quest of order 5 is not offered at a rate of 80, even if marked.
        bool isDone = isWhole || (questCompleteList.contains(number) && quest->QuestOrder != questCount);
        auto received = questRewardReciveList.find(number);
        // The first match in list order wins. A quest with no entry counts as not received.
        if (isDone && (received == questRewardReciveList.end() || !received->second)) return quest.get();
    }
    return nullptr;
}

void ItemManager::SetQuestBookItemList(Ref<Component> window, Ref<Component> equipped, Ref<Component> list,
                                       bool isQuestBook) {
    questBookUI = window;
    equipQuestBookItem = equipped;
    questBookItemWrap = list;
    // Set before ShowBooks, which filters the list by it.
    TebFilter = isQuestBook;
    ShowBooks();
}

void ItemManager::ShowBooks() {
    // Testing one reference is enough to tell whether a window is set, as all three are assigned
    // and cleared together.
    if (!questBookItemWrap) return;
    equipQuestBookItem.As<QuestBookItem>()->SetQuestBookItem(equipQuestBook);
    questBookItemWrap.As<QuestBookItemWrap>()->SetItemInfo(questBookUI.As<QuestBook_UI>(), FilterBooklist(TebFilter));
}

// ---- As items

static std::shared_ptr<ItemTableClass> BookItem(const QuestBook& book) {
    auto item = std::make_shared<ItemTableClass>(TABLE_TYPE::QUEST_BOOK, book.info ? book.info->ID : 0);
    // The uid carries the book's number, which leads from the item back to the book; the catalogue
    // id alone does not tell two copies apart.
    item->ItemUid = book.idNumber;
    return item;
}

InventoryTable::ItemList InventoryTable::GetQuestBookItem() const {
    ItemList items;
    if (ItemManager::Func())
        for (const auto& [idNumber, book] : ItemManager::Func()->GetQuestBookList()) items.push_back(BookItem(*book));
    return items;
}

// Offers only listed books in state 1. The equipped book is left out because it is not in the
// list.
InventoryTable::ItemList InventoryTable::GetTradeQuestBookItem() const {
    ItemList items;
    if (ItemManager::Func())
        for (const auto& [idNumber, book] : ItemManager::Func()->GetQuestBookList())
            if (book->state == 1) items.push_back(BookItem(*book));
    return items;
}
