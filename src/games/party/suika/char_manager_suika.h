#pragma once
#include "play/cast/game_cast.h"

class CharCtrl_Ingame;
class DanceTable;
class Suika_Slot;

// The players of the merge game: an avatar for each, which only the portrait in their slot shows.
class CharManager_Suika : public GameCast {
    COMPONENT(CharManager_Suika)
public:
    using Slots = std::vector<Ref<Suika_Slot>>;

    void OnCreate() override;
    void OnDestroy() override;

    // Builds the avatars, and binds each to the slot of its number. `Loading` ends with it.
    Routine InitializeCharacter(Slots slots);

    Ref<Suika_Slot> GetSlot(int slot) const { return m_charSlotList.get(slot); }  // none until it is bound
    Ref<CharCtrl_Ingame> GetCharCtrl(int slot) const { return m_charCtrlList.get(slot); }
    bool PlayEmotion(int slot, const std::string& emotion);

protected:
    bool AlwaysHasMaster() const override { return true; }
    void OnUserLeaves(const UserInfo& user) override;
    void Forget(int slot) override;
    void OnCastChanged() override;

private:
    void AddAvatar(const User& user);
    bool AreReady() const;
    void Bind(const User& user, const Slots& slots);
    void OnEmotion(int emotionID, uint32_t pUID, uint32_t targetUID);

    OrderedMap<int, Ref<CharCtrl_Ingame>> m_charCtrlList;
    OrderedMap<int, Ref<Suika_Slot>> m_charSlotList;
    Ref<DanceTable> m_danceTable;
};
