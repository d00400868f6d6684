#pragma once
#include "games/common/party_cast.h"

// The players of the liars' game: their avatars, and what these do. Slots are those of the waiting room.
class CharManager_Liar : public PartyCast {
    COMPONENT(CharManager_Liar)
public:
    static Ref<CharManager_Liar> Find();
    void SetInfo(const OrderedMap<uint32_t, User>& userDic) override;

    void InitializeCharacter();  // builds everybody; Loading until all are there
    Ref<SceneObject> HeadOf(int slot) const;

    void PlayIdle();
    void StopExplaining();
    void PlayEmotion(int slot, DANCETYPE type) override;
    // Nobody makes a gesture while explaining: false, and nothing is played.
    bool PlayEmotion(int slot, const std::string& emotion) override;
    void PlayEmotionAnotherName(int slot, const std::string& emotion, const std::string& aniName);
    void PlayRoundResult(uint32_t liarUID, bool isLiarWin);

private:
    bool AlwaysHasMaster() const override { return false; }
    Routine AwaitEverybody();

    int m_explainingSlot = -1;
};
