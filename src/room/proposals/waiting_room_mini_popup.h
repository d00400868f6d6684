#pragma once
#include "platform/scene/component.h"

class Label;
class Sprite;

// The small box in which the player answers an invitation to a group emote or a ride, or watches the answers to their
// own. It shows one thing at a time, for half a minute at most.
class WaitingRoomMiniPopup : public Component {
    COMPONENT(WaitingRoomMiniPopup)
public:
    static Ref<WaitingRoomMiniPopup> Inst() { return inst; }
    void OnCreate() override { inst = this; }
    void OnStart() override;
    void OnFrame() override;

    bool isShow() const { return m_isShow; }
    void CurrentWaitingState(int showCount, const std::vector<uint32_t>& acceptUsers);
    void Close();  // also ends the player's own proposal

    void OnClickEmotionWaitingCancel() { Close(); }
    void OnClickResponseAccept();
    void OnClickResponseCancel();

private:
    void GroupEmotionProposal(int emotionID, uint32_t proposerUID);
    void DualRideSuggetion(uint32_t masterUID);
    void AskPlayer(uint32_t proposerUID, const std::string& text, bool isRide);
    void Show(SceneObject& box);
    Routine Accept();

    static inline Ref<WaitingRoomMiniPopup> inst;

    Ref<SceneObject> goEmotionWaiting, goResponse;
    std::vector<Ref<Sprite>> waitingIcons;
    Ref<Label> lbEmotionWaitingTitle, lbEmotionWaitingMessage, lbResponseTitle, lbResponseMessage;
    float closeTime = 30;
    float currentTime = 0;
    bool m_isShow = false;
    int responseId = 0;
    uint32_t proposalUID = 0;
    bool m_isDualRideSuggestiong = false;
    Routine m_accepting;
};
