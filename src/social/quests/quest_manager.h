#pragma once
#include "platform/scene/component.h"

class NetScenario_Quest;
struct QuestInfo;

// The quests that the program knows by their number.
namespace QuestID {
constexpr int INVITATIONS[] = {2, 3, 4};  // in the order in which they fill up
constexpr int SOUND_DELAY = 5, BUBBLE_LESSON = 6, CLASSIC_LESSON = 7;
}  // namespace QuestID

// The event quests and lessons with the player's progress, which it writes into the quest table's own records. The
// lobby makes it on an object of its own when it is first built.
class QuestManager : public Component {
    COMPONENT(QuestManager)
public:
    using Quest = std::shared_ptr<QuestInfo>;
    using Quests = std::vector<Quest>;

    static Ref<QuestManager> Inst() { return m_Inst; }
    void OnCreate() override;
    void Init();

    Quest GetQuest(int id) const;                      // none for one that the table lacks
    bool IsOpen(int id) const;                         // there is such a quest, and it is not complete
    static bool IsInvitation(const QuestInfo& quest);  // one for which the player names a friend
    Quests GetEventList() const { return List(false); }
    Quests GetTutorialList() const { return List(true); }

    // ---- The server's entries
    Awaitable<bool> UpdateQuest();  // fetches them again
    void LoadStart() { m_isComplete = false; }
    void UpdateQuest(const QuestInfo& entry);
    void LoadComplete();
    int AllocationSlotNum();  // stays reserved until it is given back
    void DeleteTempSlot(int slot) { std::erase(m_TempSlotList, slot); }

    void CompleteQuest(int id, int slot);
    void SendTutorialCount(int id);
    bool IsTutorialCountSendComplete() const;

    // A mail that tells of a friend who has named the player. It counts once, and is deleted then.
    void RecvInvite(int64_t mailUniqueID, const std::string& sender);
    Routine InviteSuccess();  // the player has named a friend

    bool ClearBubbleModeThisTime = false;  // the last lesson was the first Bubble one to be finished

private:
    struct InviteMail {
        int64_t id;
        std::string sender;
    };

    Quests List(bool isTutorial) const;
    Quest Known(int id) const;
    void TimeCheck() { m_TimeCheck = true; }
    void CompleteQuestSuccess(int id, int slot);
    void AddQuestCount(int id, int slot, int count);
    void ForgetUnconfirmed();
    void SendRecvInvite();
    Routine CheckInviteComplete();
    bool TellsOfInvitations() const;

    static inline Ref<QuestManager> m_Inst;
    Ref<NetScenario_Quest> m_Net;
    std::vector<int> m_TempSlotList;
    bool m_TimeCheck = false;   // what came before had waited for the player, and is not announced
    bool m_isComplete = false;  // the entries have all arrived
    int InviteCount = 0;        // mails that are not yet counted
    std::vector<InviteMail> m_InviteMail;
    std::set<int64_t> m_seenInvitations;
};
