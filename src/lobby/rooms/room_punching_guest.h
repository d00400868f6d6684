#pragma once
#include "core/popups/popup_base.h"

class CodeLock;
class Label;
class Packet;
class PrizeView;
class TextList;
enum class TextEnum : int;

// Guessing the code of the punching room whose number the settings hold. A wrong guess brings a hint and a wait.
class RoomPunchingGuest : public Popup_Base {
    COMPONENT(RoomPunchingGuest)
public:
    void OnStart() override;
    void ChallengeEvent();
    void Close();

private:
    void OnClosePopup() override { Close(); }
    Routine Send();
    void ReceiveResultPacket(uint8_t kind, Packet& packet);
    void ShowEvent(Packet& packet);
    void TakeVerdict(Packet& packet);
    void EnterRoom();
    void AddHint(Packet& packet);
    void CloseWith(TextEnum message, int result);
    Routine CheckCooltime();
    void ShowButton(bool mayGuess);

    Ref<PrizeView> Prize;
    Ref<CodeLock> Wheels;
    Ref<Label> TitleLabel, ChallengeCostLabel, CooltimeCountLabel;
    Ref<TextList> HintLog;
    Ref<SceneObject> ChallengeButton, CooltimeButton;

    int m_roomNumber = 0;
    std::string m_password;  // the last guess
    std::string m_hints;     // newest first
    Routine m_sending;
};
