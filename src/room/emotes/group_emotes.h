#pragma once
#include "platform/scene/component.h"

struct EmotionInfo;
struct GroupAniInfo;

// Emotes for two and for a group go in three steps: one proposes, the others answer, and when enough have agreed the
// proposer asks the server to have it played. The proposal lasts as long as the small popup shows it.
class GroupEmotes : public Component {
    COMPONENT(GroupEmotes)
public:
    static bool IsForTwo(const EmotionInfo& emote);
    static bool IsForSeveral(const EmotionInfo& emote);

    void OnCreate() override;
    bool Propose(uint32_t targetUID, const EmotionInfo& emote);  // false when nobody was asked
    void Answer(int emotionID, uint32_t proposerUID, bool isAccept);
    void Cancel() { isGroupProposal = false; }
    bool IsPaidWith(int item) const;  // the last proposal
    void SendPlay() const;            // of the last proposal

private:
    void ShowOwnProposal(int places);
    void ShowMembers() const;
    void RecvGroupEmotionProposal(int, uint32_t proposerUID) { RemoveUser(proposerUID); }
    void RecvGroupEmotionResponse(int emotionID, uint32_t uid, bool isAccept);
    void RemoveUser(uint32_t uid);
    Routine Begin();
    Routine Play(int emotionID, int groupID, std::vector<uint32_t> uids);
    Routine PlayOnBoard(int emotionID, int groupID, std::vector<uint32_t> uids);

    bool isGroupProposal = false;
    std::shared_ptr<EmotionInfo> m_proposed;
    std::shared_ptr<GroupAniInfo> groupAnimInfo;  // none for two
    std::vector<uint32_t> groupMembers;           // the proposer, then in the order of their answers
    int WaitingStateCount = 0;                    // how many it takes
    uint32_t groupAniAccetpTargetUserId = 0;      // in whose proposal the player stands
};
