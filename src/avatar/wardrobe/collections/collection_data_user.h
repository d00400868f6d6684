#pragma once

enum class GENDER : int;
struct CollectionData;
struct ItemInfo;

// How far one player has got with one collection.
struct CollectionData_User {
    explicit CollectionData_User(std::shared_ptr<CollectionData> data);

    std::shared_ptr<CollectionData> Data;
    std::vector<bool> State;  // for each slot, whether its item is registered

    int ItemCount() const { return int(State.size()); }
    int ActiveCount() const { return int(std::ranges::count(State, true)); }
    bool IsComplete() const { return ActiveCount() == ItemCount(); }
    void SetState(uint32_t bits);  // the first slot's is the lowest

    ItemInfo* GetItem(int slot, GENDER gender) const;  // none beyond its slots
    std::string GetBonusAllName() const;
};
