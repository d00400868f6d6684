#pragma once
#include "avatar/model/figure_char.h"
#include "avatar/wardrobe/collections/collection_data_user.h"
#include "platform/scene/component.h"

class NetComponent_Collection;
class Reply;
enum class TABLE_TYPE : int;
struct ItemTableClass;

// The player's collection book, and that of one other player who is being looked at. An item that the player comes to
// own is registered by itself, in every collection that names it.
class CollectionManager : public Component {
    COMPONENT(CollectionManager)
public:
    using Book = OrderedMap<uint32_t, std::shared_ptr<CollectionData_User>>;

    static Ref<CollectionManager> Inst() { return m_Inst; }
    void OnCreate() override;
    Reply Init();  // asks for the player's own book
    bool m_isLoading() const;
    bool HasCompleteCollection = false;

    // ---- The table
    const std::vector<std::string>& GetSeasonCartegory() const { return m_seasonCtegory; }  // the newest first
    static std::shared_ptr<CollectionData> GetCollectionData(uint32_t collUID);
    bool CheckCollectionItem(const ItemInfo* item) const { return m_CollectionItem.contains(item); }
    bool CheckCollectionItem(const ItemTableClass& item) const;
    bool CheckCollectionItem(TABLE_TYPE type, int id) const;
    ItemInfo* GetItem(uint32_t collUID, int slot) const;  // for the player's gender
    ItemInfo* GetItem(uint32_t collUID, int slot, GENDER gender) const;

    // ---- Books
    bool GetState(uint32_t collUID, int slot) const;  // in the player's own
    Reply LoadCollectionData(uint32_t uid, GENDER gender);
    const Book* GetColletionData(uint32_t uid);  // none but for the player and the one who was loaded last
    const Book& GetColletionData();              // the player's own, which becomes the one looked at
    uint32_t RequestUID() const { return ReqUID; }
    GENDER GetNowGender() const { return m_ReqGender; }
    Reply GetFigureData(uint32_t collUID, int slot);  // the look in a slot of the book that is looked at

    // ---- Registering. isChange: also in slots that are filled, whose look it replaces.
    void RegisterItem(TABLE_TYPE type, int id, bool isChange, std::optional<FigureChar> look);
    void RegisterItem(const ItemInfo* item, bool isChange, std::optional<FigureChar> look);

private:
    struct RegistCollectionData {
        const ItemInfo* Info;
        bool IsChange;
        std::optional<FigureChar> Figure;
    };

    Routine RegisterQueued();
    static std::vector<FigureChar> LooksFor(const RegistCollectionData& entry);
    Reply Register(uint32_t collUID, int slot, const ItemInfo& item, FigureChar look, bool changeCoordi);
    void SetState(const std::vector<std::pair<uint32_t, uint32_t>>& states, uint32_t uid);
    void ChangeState(uint32_t collUID, uint32_t state, bool changeCoordi);

    static Ref<CollectionManager> m_Inst;

    std::shared_ptr<NetComponent_Collection> m_Net;
    std::set<const ItemInfo*> m_CollectionItem;
    std::vector<std::string> m_seasonCtegory;
    Book m_MyState, m_OtherState;
    uint32_t ReqUID = 0;
    GENDER m_ReqGender = GENDER::NONE;
    std::deque<RegistCollectionData> m_RegistQueue;
    Routine m_registering;
};
