#pragma once
#include "avatar/animation/animation_types.h"
#include "play/cast/game_cast.h"

class CharCtrl_Ingame;
class StageManager_Liar;

// The players of the liars' game: their avatars, and what these do. Slots are those of the waiting room.
class CharManager_Liar : public GameCast {
    COMPONENT(CharManager_Liar)
public:
    static Ref<CharManager_Liar> Find();
    void SetInfo(const OrderedMap<uint32_t, User>& userDic) override;
    void OnDestroy() override;

    void InitializeCharacter();  // builds everybody; Loading until all are there
    Ref<SceneObject> HeadOf(int slot) const;

    void PlayIdle();
    void StopExplaining();
    void PlayEmotion(int slot, DANCETYPE type);
    // Nobody makes a gesture while explaining: false, and nothing is played.
    bool PlayEmotion(int slot, const std::string& emotion);
    void PlayEmotionAnotherName(int slot, const std::string& emotion, const std::string& aniName);
    void PlayRoundResult(uint32_t liarUID, bool isLiarWin);

private:
    void OnUserLeaves(const UserInfo& user) override;
    void Forget(int slot) override;
    void AddController(const User& user, CharInfo& looks);
    Routine AwaitEverybody();

    OrderedMap<int, Ref<CharCtrl_Ingame>> m_charCtrl;
    Ref<SceneObject> m_danceTable;
    int m_explainingSlot = -1;
};
