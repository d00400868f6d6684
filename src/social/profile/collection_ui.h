#pragma once
#include "avatar/wardrobe/collections/collection_manager.h"

class Button;
class CollectionListWrap;
class Label;
class PopupList;
struct SavedLook;
struct WearSlots;

// The collections tab of a card: which pieces the player has found, the looks that they were found in, and what
// complete collections bring.
class Collection_UI : public Component {
    COMPONENT(Collection_UI)
public:
    using Book = CollectionManager::Book;

    void OnCreate() override;
    void OnStart() override;

    void SetCollection(const Book& info, uint32_t uid);
    void SetSorting();                           // by the two lists
    void FocusItem(uint32_t collUID, int slot);  // shows its look on the stage
    bool IsFocusItem(uint32_t collUID, int slot) const { return m_focus == std::pair(collUID, slot); }
    void SetFigureChar(const FigureChar& look) { m_FigureChar = look; }
    Routine Confirm();  // wears the look on the stage, or takes another player's to the shop

private:
    Routine FillSeasons();
    std::string TotalBonus() const;
    void Wear(std::shared_ptr<const SavedLook> saved, const WearSlots& slots);

    Ref<PopupList> m_PopupList, m_PopupSeasonList;  // the second one may be missing
    Ref<CollectionListWrap> m_Wrap;
    Ref<Label> m_CollectionBonusLabel;
    Ref<Button> m_Button;

    Book m_Info;
    uint32_t m_NowUID = 0;
    std::optional<FigureChar> m_FigureChar;  // of the piece in focus
    std::pair<uint32_t, int> m_focus;        // none has the collection 0
};
