#pragma once
#include "avatar/animation/animation_types.h"
#include "play/cast/game_cast.h"
#include "play/row/mode_dancers.h"

class CharCtrl_Ingame;
struct EmotionAniInfo;

// The players of a game in which avatars idle, win, lose and make gestures, and never dance. They begin to idle as soon
// as they are there.
class PartyCast : public GameCast {
    COMPONENT(PartyCast)
public:
    static ModeDancers Motions();
    void OnDestroy() override;
    void Build(const Users& users);  // each appears where its game puts it
    // Only the player's portrait sees it then: a layer of its own, also for what is still on its way.
    void SetLayer(int slot, int layer);

    virtual void PlayEmotion(int slot, DANCETYPE type);
    virtual bool PlayEmotion(int slot, const std::string& emotion);  // false for a slot without an avatar
    // An emote as it comes from the server; none if the player's avatar doesn't play it.
    std::shared_ptr<EmotionAniInfo> PlayEmotionOf(uint32_t uid, int emotionID);

protected:
    bool AlwaysHasMaster() const override { return true; }
    void OnUserLeaves(const UserInfo& user) override;
    void Forget(int slot) override;

    // ---- For those who say themselves when everybody idles
    void AddAvatars(const Users& users, GAMEMODE motions);
    bool IsOnItsWay(int slot) const;
    bool IsAnyOnItsWay() const;

    OrderedMap<int, Ref<CharCtrl_Ingame>> m_charCtrl;

private:
    void AddController(const User& user, CharInfo& looks);
    Routine IdleWhenReady(int slot);

    std::map<int, int> m_layers;  // by slot
    Ref<SceneObject> m_danceTable;
};
