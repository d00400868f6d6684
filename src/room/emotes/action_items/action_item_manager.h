#pragma once
#include "platform/scene/component.h"
#include "room/emotes/action_items/action_item_data.h"

// Whose action items are switched on in this room. No server knows that: each client follows the notices, and tells
// newcomers of its own player's. A notice is an emote's id, added to the band that says what is meant.
class ActionItemManager : public Component {
    COMPONENT(ActionItemManager)
public:
    enum HEAD_TYPE : int {
        NONE = 0,
        ADD_ACTION_ON = 100000,  // it is on already
        ADD_ACTION_OFF = 200000,
        PLAY_ACTION_ON = 300000,  // its emote is played, which switches it on
        PLAY_ACTION_OFF = 400000
    };
    static HEAD_TYPE GetType(int notice);
    static int ConvertEmotionID(int notice) { return notice - GetType(notice); }

    // It lives from the build-up of a room to its end.
    static void Init();
    static void Clear();
    static Ref<ActionItemManager> Inst() { return m_Inst; }
    static ActionItemData* GetChar(uint32_t uid);  // none outside a room
    void OnDestroy() override;

    void AddChar(uint32_t uid, const FigureChar& look);
    void ChargeChar(uint32_t uid, const FigureChar& look);
    void RemoveChar(uint32_t uid) { dic.erase(uid); }
    void NoteLoaded(uint32_t uid);  // and plays what the avatar has missed

    std::set<uint32_t> listLoadComplete;

private:
    void RecvActionItem(uint32_t uid, int notice);
    int TakeNotice(uint32_t uid);
    void AnnounceOwnItems() const;

    static inline Ref<ActionItemManager> m_Inst;

    std::map<uint32_t, ActionItemData> dic;
    std::map<uint32_t, int> dicAddActionItem;  // the last notice of each user whose avatar isn't there yet
};
