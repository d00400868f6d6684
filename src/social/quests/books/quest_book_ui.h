#pragma once
#include "core/widgets/slide_window.h"

class Button;
class Label;
class Panel;
class PopupList;
class QuestBookItem;
class QuestBookItemWrap;
class QuestBookRewardWrap;
class ScrollView;
class Sprite;
class Widget;
struct QuestBook;

// The player's quest books: on the left the equipped one and the others, on the right the selected one with its quests
// and rewards, or with its map.
class QuestBook_UI : public SlideWindow {
    COMPONENT(QuestBook_UI)
public:
    using Book = std::shared_ptr<QuestBook>;
    enum RequestType : uint8_t { EQUIP = 1, DELETE_BOOK = 2, RECEIVE = 3, COMPLETE = 5 };

    QuestBook_UI() : SlideWindow(MenuState::QUESTBOOK_UI, FULL) {}
    void OnCreate() override;
    void Open() override;

    void TabSelect(const std::string& name);  // "Book" or "Map"
    void OnTebQuestType(Ref<SceneObject> button);
    void ChangeSorting();
    void SelectQuestBookItem(Ref<QuestBookItem> row);
    void ReselectTopQuestBook();  // the equipped one if there is one

    void OnClickQuestMapOpen();
    void OnGetReward();
    void OnDeleteQuestBook();
    void OnClearQuestBookImmediate();
    Routine Request(RequestType type, Book book);  // once the player agrees

private:
    void OnSlidIn() override;
    void OnSlidOut() override;
    Book Selected() const;
    void ClearSelectItem();
    void ShowStory(const QuestBook& book);
    void ShowQuests(const QuestBook& book);
    void ShowLines(const std::string& text);
    void ShowRewards(const QuestBook& book);
    void ShowMap(const Book& book);
    Routine LoadMiniMap(Book book);
    void ClearLoadMapUI();

    Ref<QuestBookItem> questBookEquipItem;
    Ref<QuestBookItemWrap> questBookItemWrap;
    Ref<Label> questName, questLimit;
    Ref<ScrollView> questDescriptionScroll;
    Ref<Label> questDescriptionLabel;
    Ref<QuestBookRewardWrap> questBookRewardWrap;
    Ref<Sprite> questBookClearPriceType;
    Ref<Label> questBookClearPriceLabel;
    Ref<Button> questBookClearButton, questBookRewardButton, questMapOpenButton, m_deleteButton;
    Ref<PopupList> questBookSortingList;
    Ref<Sprite> questLine;
    Ref<Panel> questBookCover;
    Ref<SceneObject> m_story;  // all that only a book without a map has
    Ref<SceneObject> questMapParent;
    std::vector<Ref<Button>> questTebButtons;

    std::vector<Ref<Sprite>> questLineList;  // between the quests
    Ref<QuestBookItem> selectedItem;
    Book m_selected;  // rows are used again
    Ref<SceneObject> loadMiniMapObject;
    Routine m_miniMap;
};
