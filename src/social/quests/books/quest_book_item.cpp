/*
 * Fills the rows of the quest book list and turns their taps into requests. A row takes a book
 * through SetQuestBookItem, which derives the time left, the rate and the button from it;
 * ClickButton then acts on the same flag and state that ShowButton drew. The list keeps only books
 * with catalogue info, sorts them and redraws at the end of the frame. Each reload ends in the
 * window's ReselectTopQuestBook, which may take the row that InitItem noted as the first.
 */
#include "social/quests/books/quest_book_item.h"

#include "core/rules/custom_function_texts.h"
#include "core/screens/ui_manager.h"
#include "core/texts/text_enum.h"
#include "core/texts/text_manager.h"
#include "core/time/time_manager.h"
#include "core/widgets/texture_asset.h"
#include "data/catalogue/item_records.h"
#include "data/inventory/item_manager.h"
#include "events/event_hub.h"
#include "platform/ui/button.h"
#include "platform/ui/label.h"
#include "platform/ui/sprite.h"
#include "social/quest_book.h"
#include "social/quests/books/quest_book_ui.h"

REFLECT(QuestBookItem, Component,
        FIELDS(itemBase, itemState, itemIcon, itemName, itemLimit, itemAchivement, itemButton, itemFocus, itemSlot,
               m_emptyHint),
        METHODS(OnClick, ClickButton))
REFLECT(QuestBookItemWrap, CustomWrap)

// ---- A row

void QuestBookItem::OnCreate() {
    if (itemFocus) itemFocus->SetAlpha(0);
}

void QuestBookItem::SetActive(bool isActive) {
    itemBase->SetAlpha(isActive);
}

// A row can hold no book, a book without catalogue info, or a full one. The first two end early
// with empty texts, no icon and no highlight, so nothing of the row's former book stays; the
// button's object stays on for a book without info, but ClickButton ignores it.
void QuestBookItem::SetQuestBookItem(Book book) {
    questBook = std::move(book);
    itemButton->Object().SetActive(questBook != nullptr);
    if (itemState) itemState->SetAlpha(questBook != nullptr);
    if (itemSlot) itemSlot->SetAlpha(questBook != nullptr);
    if (m_emptyHint) m_emptyHint->SetActive(!questBook);
    if (!questBook || !questBook->info) {
        for (const Ref<Label>& label : {itemName, itemLimit, itemAchivement})
            if (label) label->SetText("");
        itemIcon->DestroyTextureAsset();
        itemIcon->SetAlpha(0);
        return ShowSelection(false);
    }
    if (itemName) itemName->SetText(questBook->info->ItemName);
    // Must come before ShowButton: a limit that has run out sets the book's state to Expired, and
    // the button is chosen from that state.
    ShowLimit();
    itemAchivement->SetText(TextManager::GetText(TextEnum::QuestBook_AchieveRate, questBook->achivementRate));
    ShowButton();
    SetActive(true);
    // The flag belongs to the row and the number to the book it was selected with. A row selected
    // with book 7 and filled again with book 9 loses its highlight, and gets it back when book 7
    // returns.
    ShowSelection(isSelected && selectedIdNumber == questBook->idNumber);
    // The icon's alpha follows the answer of the load, so a texture that doesn't come leaves it
    // invisible.
    itemIcon->SetTexture(questBook->info->IconABInfo, {this, [this](bool hasCome) { itemIcon->SetAlpha(hasCome); }});
}

// Option 0 has no limit and keeps its text for LimitText; options 1 and 2 read the book's date,
// keep it for LimitText and show what is left until then.
void QuestBookItem::ShowLimit() {
    constexpr int NO_LIMIT = 0, LAST_OPTION = 2;
    int option = questBook->info->TimeAttackOption;
    if (option == NO_LIMIT) {
        timeAttackLimitString = TextManager::GetText(TextEnum::Expiration_Indefinite);
        itemLimit->SetText(timeAttackLimitString);
    } else if (option <= LAST_OPTION) {
        timeAttackLimitString.clear();
        timeAttackLimitDateTime = TimeManager::ConvertDateTime(questBook->timeAttackLimit);
        ShowLimitOf(TimeManager::LeftTime(timeAttackLimitDateTime));
    }
}

// Shows the largest unit that fits, rounded down: 90,000 seconds give 1 day, 7,199 seconds give 1
// hour. Under a minute the unit is 1, so the text gets the seconds themselves.
void QuestBookItem::ShowLimitOf(TimeSpan left) {
    constexpr int64_t MINUTE = 60, HOUR = 60 * MINUTE, DAY = 24 * HOUR;
    int64_t seconds = left.Ticks / TimeSpan::FromSeconds(1).Ticks;
    auto show = [&](TextEnum text, int64_t unit) { itemLimit->SetText(TextManager::GetText(text, seconds / unit)); };
    if (seconds >= DAY) return show(TextEnum::QuestBook_Expiration_Day, DAY);
    if (seconds >= HOUR) return show(TextEnum::QuestBook_Expiration_Hour, HOUR);
    if (seconds >= MINUTE) return show(TextEnum::QuestBook_Expiration_Minute, MINUTE);
    if (left.Ticks > 0) return show(TextEnum::QuestBook_Expiration_UnderMinute, 1);
    show(TextEnum::QuestBook_Expiration_Over, 1);
    if (questBook->achivementRate >= 100) return;  // its reward waits
    // The change is made in the shared book, so ShowButton, ClickButton and the others that hold
    // the book see it as expired without an answer from the server.
    questBook->state = QuestBook::Expired;
    if (questBook->isEquip) EventHub::RefreshNew();  // the menu bar's badge tells it too
}

// Without a limit this is the text that ShowLimit stored; otherwise the end date is formatted, not
// the time left that the row shows.
std::string QuestBookItem::LimitText() const {
    if (!questBook || !questBook->info || questBook->info->TimeAttackOption == 0) return timeAttackLimitString;
    return CustomFunction::ConvertDisplayLimit(timeAttackLimitDateTime);
}

// Being equipped goes before the state, so an equipped book offers to be taken off even when it is
// complete or expired. A complete map can still be equipped, while other complete books offer
// their reward. ClickButton has to branch in the same way, or the picture and the action would
// differ.
void QuestBookItem::ShowButton() {
    auto show = [this](const std::string& sprite) {
        itemButton->SetNormalSprite(sprite);
        itemButton->SetPressedSprite(sprite + "_click");
    };
    if (questBook->isEquip) return show("qbook_btn_unequip");
    switch (questBook->state) {
        case 1:
        case 2:
            return show("qbook_btn_equip");
        case QuestBook::Complete:
            return show(questBook->info->IsMap() ? "qbook_btn_equip" : "qbook_btn_receive");
        case QuestBook::Expired:
            return show("qbook_btn_delete");
        default:
            return;
    }
}

// A row without a focus sprite shows the selection by changing the sprite of its slot.
void QuestBookItem::ShowSelection(bool isShown) {
    if (itemFocus) itemFocus->SetAlpha(isShown);
    if (!itemFocus && itemSlot) itemSlot->SetSpriteName(isShown ? "qbook_slot_ball_click" : "qbook_slot_ball");
}

void QuestBookItem::OnClick() {
    if (questBook) Object().GetInParents<QuestBook_UI>(true)->SelectQuestBookItem(this);
}

// The window calls this on the old row and then on the new one. When both are the same row it goes
// off and on again, so a second tap leaves it selected.
void QuestBookItem::SelectToggle() {
    isSelected = !isSelected;
    selectedIdNumber = questBook ? questBook->idNumber : 0;
    ShowSelection(isSelected);
}

// Equipping and taking off are requested at once, the last argument being true for taking off.
// Receiving and deleting go through the window, which asks the player first.
void QuestBookItem::ClickButton() {
    if (!questBook || !questBook->info) return;
    ItemManager& books = *ItemManager::Func();
    QuestBook_UI& window = *Object().GetInParents<QuestBook_UI>(true);
    uint64_t id = questBook->idNumber;
    if (questBook->isEquip) {
        if (books.IsQuestMapChangeEquip()) return UIManager::Inst()->Popup_Message(TextEnum::QuestMap_UnEquip);
        return books.RequestQuestBookState(QuestBook_UI::EQUIP, id, true);
    }
    switch (questBook->state) {
        case 1:
        case 2:
            if (books.IsQuestMapChangeEquip()) return UIManager::Inst()->Popup_Message(TextEnum::QuestMap_NotChange);
            return books.RequestQuestBookState(QuestBook_UI::EQUIP, id, false);
        case QuestBook::Complete:
            if (questBook->info->IsMap()) return books.RequestQuestBookState(QuestBook_UI::EQUIP, id, false);
            window.Request(QuestBook_UI::RECEIVE, questBook);
            return;
        case QuestBook::Expired:
            window.Request(QuestBook_UI::DELETE_BOOK, questBook);
            return;
        default:
            return;
    }
}

// ---- The list

void QuestBookItemWrap::SetItemInfo(Ref<QuestBook_UI> window, const OrderedMap<uint64_t, Book>& books) {
    mainUI = window;
    questInfoList.clear();
    for (const auto& [id, book] : books)
        if (book->info) questInfoList.push_back(book);  // the catalogue may have dropped one
    int count = int(questInfoList.size());
    // Rows count downward from 0, so ten books give the range -9 to 0. Two books still give -4 to
    // 0, and InitItem hides the rows that have no book.
    SetRange(std::min(1 - count, -SCROLL_MIN), 0);
    SetScrollable(count > SCROLL_MIN);
    SortQuestBook(sortType);
}

// Half of the type picks the key and its remainder the direction: type 5 is the time limit, lowest
// first, where a book that keeps the default maximum comes last. The books must have info, which
// is read without a check.
void QuestBookItemWrap::Sort(std::vector<Book>& books, int type) {
    // Sorting by ID first and stably afterwards leaves books with equal keys in order of falling
    // ID, in both directions. An unknown type gives equal keys, so only this order remains.
    std::ranges::stable_sort(books, std::greater(), [](const Book& book) { return book->info->ID; });
    auto key = [type](const Book& book) -> int64_t {
        switch (type / 2) {
            case 0:
                return book->achivementRate;
            case 1:
                return int64_t(book->info->RatingType);
            case 2:
                return book->timeValue;
            default:
                return 0;
        }
    };
    if (type % 2 == 0)
        std::ranges::stable_sort(books, std::greater(), key);
    else
        std::ranges::stable_sort(books, std::less(), key);
}

void QuestBookItemWrap::SortQuestBook(int type) {
    Sort(questInfoList, type);
    sortType = type;
    // An inactive list keeps the new order and type but starts no redraw.
    if (Object().IsActive()) m_redrawing = Redraw();
}

Routine QuestBookItemWrap::Redraw() {
    co_await EndOfFrame();
    ReLoad();
}

void QuestBookItemWrap::ReLoad() {
    CustomWrap::ReLoad();
    // Comes after the base's reload because the window may ask for the first row, which InitItem
    // sets.
    if (mainUI) mainUI->ReselectTopQuestBook();
}

void QuestBookItemWrap::InitItem(SceneObject& row, int, int realIndex) {
    // Index -3 is the fourth book. A positive index wraps to a huge number, fails the size check
    // and gives an empty row.
    size_t index = size_t(-realIndex);
    Ref<QuestBookItem> item = row.Get<QuestBookItem>();
    bool isUsed = index < questInfoList.size();
    item->SetQuestBookItem(isUsed ? questInfoList[index] : nullptr);
    // SetQuestBookItem doesn't hide the base of a row without a book, so that is done here.
    item->SetActive(isUsed);
    if (index == 0) firstItem = isUsed ? item : nullptr;
}
