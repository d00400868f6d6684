#pragma once
#include "platform/scene/component.h"
#include "play/result/result_slot.h"

struct JudgedPlayer;

// Keeps what the last judgement said of the DJs, in both styles: the server's result has only the players. It crosses
// into the game's scene with the dancers.
class Bubble_NPC_Manager : public Component {
    COMPONENT(Bubble_NPC_Manager)
public:
    static Ref<Bubble_NPC_Manager> Inst();
    void OnCreate() override;

    static int GetSlot(uint32_t uid, bool isNpc);  // of a player, or of the DJ with that number; -1 for none
    ResultRows GetNPCResultData() const;           // ranked among themselves

private:
    void RecvScore_TS(bool isComplete, const std::vector<JudgedPlayer>& players);

    std::map<int, uint32_t> m_dicNPCScore;  // by slot
};
