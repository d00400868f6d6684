#pragma once
#include "core/widgets/custom_wrap.h"
#include "data/tables/ordered_map.h"
#include "platform/device/date_time.h"

class Button;
class Label;
class QuestBook_UI;
class Sprite;
class TextureAsset;
struct QuestBook;
enum class TextEnum : int;

// A quest book of the player: what is left of its time, how far it is, and a button for what can be done with it now.
// The equipped book has a row of its own above the list.
class QuestBookItem : public Component {
    COMPONENT(QuestBookItem)
public:
    using Book = std::shared_ptr<QuestBook>;

    void OnCreate() override;
    void SetQuestBookItem(Book book);  // none clears the row
    void SetActive(bool isActive);
    void OnClick();
    void SelectToggle();
    void ClickButton();

    const Book& GetQuestBook() const { return questBook; }
    // The time limit for the book's page.
    std::string LimitText() const;

private:
    void ShowLimit();
    void ShowLimitOf(TimeSpan left);
    void ShowButton();
    void ShowSelection(bool isShown);

    Ref<Sprite> itemBase, itemState;  // itemState may be missing
    Ref<TextureAsset> itemIcon;
    Ref<Label> itemName, itemLimit, itemAchivement;
    Ref<Button> itemButton;
    Ref<Sprite> itemFocus, itemSlot;  // a row has one of them to show that it is selected
    Ref<SceneObject> m_emptyHint;
    Book questBook;
    std::string timeAttackLimitString;  // for a book without a limit
    DateTime timeAttackLimitDateTime;
    bool isSelected = false;
    uint64_t selectedIdNumber = 0;  // rows are used again for other books
};

// The books that aren't equipped.
class QuestBookItemWrap : public CustomWrap {
    COMPONENT(QuestBookItemWrap)
public:
    using Book = std::shared_ptr<QuestBook>;

    void SetItemInfo(Ref<QuestBook_UI> window, const OrderedMap<uint64_t, Book>& books);
    // 0 and 1 by rate, 2 and 3 by grade, 4 and 5 by time limit; the highest first, then the lowest first.
    void SortQuestBook(int type);
    static void Sort(std::vector<Book>& books, int type);

    void InitItem(SceneObject& row, int wrapIndex, int realIndex) override;
    void ReLoad() override;
    const Ref<QuestBookItem>& GetFirstItem() const { return firstItem; }
    const std::vector<Book>& Books() const { return questInfoList; }

private:
    static constexpr int SCROLL_MIN = 4;
    Routine Redraw();

    Ref<QuestBook_UI> mainUI;
    std::vector<Book> questInfoList;
    int sortType = 0;
    Ref<QuestBookItem> firstItem;
    Routine m_redrawing;
};
