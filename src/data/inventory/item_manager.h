#pragma once
#include "core/waiting/busy.h"
#include "data/tables/ordered_map.h"
#include "platform/scene/component.h"
#include "requests/user_info_types.h"
#include "requests/warehouse_records.h"

class CartTable;
class InventoryTable;
class ItemTable;
class NetComponent_ItemUse;
class NetComponent_ReqUserinfo;
class NetComponent_UniqueItemTake;
class QuestBookItem;
class QuestBookItemWrap;
class QuestBook_UI;
enum class GAMEMODE : int;
enum class TABLE_TYPE : int;
struct ItemTableClass;
struct QuestBook;
struct QuestBookQuest;

// The item service: it holds the catalogue, the cart and the inventory, fetches parts of the player's data again, uses
// items, and keeps the player's quest books. The lobby makes it on an object of its own when it is first built.
class ItemManager : public Component {
    COMPONENT(ItemManager)
public:
    static Ref<ItemManager> Func() { return m_Inst; }
    static Ref<ItemTable> Item();
    static Ref<CartTable> Cart();
    static Ref<InventoryTable> Inventory();

    void Init();
    void OnDestroy() override;

    // ---- Fetching the player's data again. Requests wait for those before them.
    static void UpdateUserInfo(USERINFO_TYPE type, bool loadingIcon, GAMEMODE mode = {});
    static bool m_isNowUpdating();  // until the last of them is answered, or one has failed
    // The same for a routine: whether the data has come. If not, the player is on the way out of the game.
    static Awaitable<bool> Fetch(USERINFO_TYPE type, bool loadingIcon = true, GAMEMODE mode = {});
    void UpdateFailure(int result);
    void Inst_OnSquence_PopupOK();

    // ---- The warehouses, one after another
    Routine UpdateWareHouseInfo();
    void WareHouseList(const std::optional<std::vector<WareHouseInfo>>& list);  // none when the request failed
    void WareHouseItemList(int warehouseIndex, const std::optional<std::vector<WareHouseData>>& list);

    // ---- Using items
    void ChangeNick(const std::string& name);
    void UseItem(int id);
    void UseItem(int id, int useType, TABLE_TYPE type, int slot);
    void UseItem(int id, int useType, int slot);
    void UseItem(int id, int slot);
    void UseItem(int id, ItemUseType type);
    void UseItem_RandomBox(int id, uint32_t count, bool isReceive);
    void ItemUse_SelectBox(int id, int slot);
    void UseItemDoggebi(int id) { UseItem(id, ItemUseType::Doggebi); }
    void ItemMagicCloset(const OrderedMap<TABLE_TYPE, OrderedMap<int, std::shared_ptr<ItemTableClass>>>& items,
                         bool useLuckyCoin, uint32_t luckyCoin);

    // ---- Quest books. At most one is equipped; it is not in the list.
    using BookPtr = std::shared_ptr<QuestBook>;
    using Books = OrderedMap<uint64_t, BookPtr>;
    const BookPtr& GetEquipQuestBook() const { return equipQuestBook; }
    const Books& GetQuestBookList() const { return questBookList; }
    Books FilterBooklist(bool isQuestBook) const;  // story books, or map books
    uint8_t GetEquipQuestBookState() const;        // 0 no book, 1 none equipped, 2 in progress, 3 complete, 4 expired
    bool IsQuestMapChangeEquip() const;            // the equipped map holds a reward to receive
    void DeleteQuestBook(uint64_t idNumber) { questBookList.erase(idNumber); }
    void ResetQuestBookList();

    // From the server.
    void RecvQuestBook(uint32_t uid, uint64_t idNumber, bool isEquip, uint8_t state,
                       const std::string& timeAttackLimit);
    void RecvQuestBookTotalQuestList(uint64_t idNumber, uint32_t questNumber, uint32_t questCounting, uint8_t received);
    void RecvQuestBookEquipQuestList(uint64_t idNumber, uint32_t questNumber, uint32_t questCounting, uint8_t received);
    void RecvQuestBookCounting(uint32_t questNumber, uint32_t questCounting);

    // 1 equips or unequips a book, 2 deletes an expired one, 3 receives the reward of a complete one, 5 completes one
    // for its price. Requests wait for those before them.
    void RequestQuestBookState(uint8_t requestType, uint64_t idNumber, bool useDefaultID);
    void RecvQuestBookState(bool isSuccess);

    // The window that shows the books, while it does.
    void SetQuestBookItemList(Ref<Component> window, Ref<Component> equipped, Ref<Component> list, bool isQuestBook);
    bool TebFilter = false;  // its tab: story books, or map books

private:
    struct Refetch {
        USERINFO_TYPE type;
        bool loadingIcon;
        GAMEMODE mode;
    };
    struct BookRequest {
        uint8_t type;
        uint64_t idNumber;
        bool useDefaultID;
        Busy spinner;
    };

    void SendRefetch();
    void EndRefetch();
    void SendBookRequest();
    void ApplyBookRequest(const BookRequest& request);
    BookPtr FindBook(uint64_t idNumber) const;
    void RemoveBook(uint64_t idNumber);
    const QuestBookQuest* RecordQuest(QuestBook& book, uint32_t questNumber, uint32_t counting, uint8_t received);
    static void MarkComplete(QuestBook& book, uint32_t questNumber, uint32_t counting, uint32_t target);
    void ShowBooks();

    static Ref<ItemManager> m_Inst;
    static Ref<ItemTable> m_ItemTable;
    static Ref<CartTable> m_CartTable;
    static Ref<InventoryTable> m_Inventory;

    std::shared_ptr<NetComponent_UniqueItemTake> m_Take;
    std::shared_ptr<NetComponent_ReqUserinfo> m_Net;
    std::shared_ptr<NetComponent_ItemUse> m_Use;

    std::deque<Refetch> m_refetches;  // the first one is out
    int m_failedRefetches = 0;
    std::optional<std::vector<WareHouseInfo>> m_wareHouseList;
    std::shared_ptr<OrderedMap<int, std::vector<WareHouseData>>> dicWareItemData;

    BookPtr equipQuestBook;
    Books questBookList;
    std::deque<BookRequest> m_bookRequests;
    Ref<Component> questBookUI, equipQuestBookItem, questBookItemWrap;
};
