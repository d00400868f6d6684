#pragma once
#include "games/common/party_cast.h"

class Suika_Slot;

// The players of the merge game: an avatar for each, which only the portrait in their slot shows.
class CharManager_Suika : public PartyCast {
    COMPONENT(CharManager_Suika)
public:
    using Slots = std::vector<Ref<Suika_Slot>>;

    void OnCreate() override;

    // Builds the avatars, and binds each to the slot of its number. `Loading` ends with it.
    Routine InitializeCharacter(Slots slots);

    Ref<Suika_Slot> GetSlot(int slot) const { return m_charSlotList.get(slot); }  // none until it is bound

protected:
    void OnUserLeaves(const UserInfo& user) override;
    void Forget(int slot) override;
    void OnCastChanged() override;

private:
    void Bind(const User& user, const Slots& slots);
    void OnEmotion(int emotionID, uint32_t pUID, uint32_t targetUID);

    OrderedMap<int, Ref<Suika_Slot>> m_charSlotList;
};
