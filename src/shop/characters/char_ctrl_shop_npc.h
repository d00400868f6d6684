#pragma once
#include "play/stage/dancers/char_ctrl_ingame.h"

class SpeechBalloon_ShopNpc;
class TextureAnimation4;
struct NPCInfo;

// Which clips a shop's character is playing.
#define ESHOPNPC_STATE_LIST(X) \
    X(NONE, 0) X(IDLE, 1) X(IN, 2) X(BUY_SELL, 3) X(GACHA, 4) X(TOUCH, 5) X(NotBuy, 6) X(NoInt, 7)
ENUM(eSHOPNPC_STATE, ESHOPNPC_STATE_LIST)

// What a shop asks of its character.
#define ENPC_STATE_LIST(X) X(IDLE, 0) X(OPEN, 1) X(BUY, 2) X(SELL, 3) X(GACHA, 4) X(TOUCH, 5) X(NOINT, 6) X(NOTBUY, 7)
ENUM(eNPC_STATE, ENPC_STATE_LIST)

struct ShopNpcClip {
    eSHOPNPC_STATE state;
    DANCETYPE dance;
    const char* aniName;  // of the clip, and of the state that plays it
};

// What differs between shop characters.
struct ShopNpcRole {
    const char* controller;
    std::vector<ShopNpcClip> clips;
    std::vector<eSHOPNPC_STATE> restarted;    // chosen again while it plays, such a clip begins anew; others go on
    std::vector<eSHOPNPC_STATE> pairedLines;  // their clips have a line each, all others any line
    std::vector<const char*> itemMarks;       // the places in its lines that name an item
    float patience = 0;                       // seconds of idling after which it is bored; 0: never
};

// A character who minds a shop. To all that the player does it answers with a clip and a line in a balloon; then it
// idles until the next time. ShopNpcStage brings it into its window.
class CharCtrl_ShopNpc : public CharCtrl_Ingame {
    COMPONENT(CharCtrl_ShopNpc)
public:
    void Init_ShopNPC(std::shared_ptr<NPCInfo> record, Ref<DanceTable> dances);  // its clips are on their way then
    // Brings its balloon to the anchor. It may speak once IsSeting is true.
    Routine SetData(Ref<SceneObject> anchor, int depth);
    bool IsSeting() const { return m_isSet; }
    Ref<SpeechBalloon_ShopNpc> Balloom() const { return m_balloom; }
    void OnFrame() override;

    void Idle();
    void Fail(const std::string& line);
    void In(const std::string& item, const std::string& user);
    void Buy(const std::string& item, const std::string& user);
    void Cacha(const std::string& item, const std::string& user);

    // A line with its first kind of mark filled in: the player's name, or else the item's.
    std::string ConvertMent(const std::string& line, const std::string& item, const std::string& user) const;
    eSHOPNPC_STATE State() const { return m_state; }
    const std::string& CurrentAni() const { return m_currentAni; }

protected:
    virtual const ShopNpcRole& Role() const;
    // Plays one of the state's clips and says one of the lines.
    void React(eSHOPNPC_STATE state, const std::vector<std::string>& lines, const std::string& item,
               const std::string& user);
    size_t Play(eSHOPNPC_STATE state);  // which of them
    void Say(const std::string& line);

    std::shared_ptr<NPCInfo> m_npcInfo;

private:
    Ref<SpeechBalloon_ShopNpc> m_balloom;
    Ref<TextureAnimation4> m_texAni;
    bool m_isSet = false;
    eSHOPNPC_STATE m_state = eSHOPNPC_STATE::NONE;
    std::string m_currentAni;
    float m_delay = 0;     // until it idles
    float m_idleTime = 0;  // since it was last asked for anything
};

// The dealer, who also buys.
class CharCtrl_ShopNpcDealer : public CharCtrl_ShopNpc {
    COMPONENT(CharCtrl_ShopNpcDealer)
public:
    using CharCtrl_ShopNpc::In;
    void In(const std::string& sellItem, const std::string& buyItem, const std::string& user);
    void Sell(const std::string& item, const std::string& user, int level);  // how good the price is: 0 to 3

protected:
    const ShopNpcRole& Role() const override;
};

// The monthly shop's, who wants to be entertained.
class CharCtrl_ShopNpcMonthly : public CharCtrl_ShopNpc {
    COMPONENT(CharCtrl_ShopNpcMonthly)
public:
    void Notbuy(const std::string& item, const std::string& user);
    void Touch(const std::string& item, const std::string& user);
    void NoInt(const std::string& item, const std::string& user);

protected:
    const ShopNpcRole& Role() const override;
};
