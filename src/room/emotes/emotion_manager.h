#pragma once
#include "core/waiting/waits.h"
#include "platform/scene/component.h"

class Doggebi;
class GroupEmotes;
class NetComponent_Emotion;
enum class EMOTION_TYPE : int;
enum class FIGURE : int;
struct AccessoryInfo;
struct EmotionAniInfo;
struct EmotionInfo;
struct FacialAnimation;
struct GroupAniInfo;

// The emote service: the catalogue of emotes with their motions and faces, and all that the player asks of the others
// in a room: emotes, rides, action items. The log-in makes it once the tables are there. Lists come in the order of the
// table; what is missing comes as none, or as an empty list.
class EmotionManager : public Component {
    COMPONENT(EmotionManager)
public:
    using Emotion = std::shared_ptr<EmotionInfo>;
    using Emotions = std::vector<Emotion>;
    using Faces = std::vector<std::shared_ptr<FacialAnimation>>;

    static Ref<EmotionManager> Inst() { return m_Inst; }  // none before the log-in
    void OnCreate() override;

    // ---- Emotes. Names are compared without regard to case.
    Emotion GetEmotionInfo(int id) const;
    Emotion GetEmotionInfo(const std::string& name) const;
    Emotion GetEmotionInfoForProfile(int profilePoseId) const;
    Emotions GetEmotionInfos(const std::string& partOfName) const;
    bool IsEmotionItem(int itemId) const;
    bool IsSpecialEmotionItem(int itemId) const;
    Emotions GetEmotionInfoList(EMOTION_TYPE type) const;  // of those for two, only what the player owns
    Emotions GetEmotionInfoList(const std::vector<int>& ids) const;
    // These two mind the case.
    Emotions GetSpecialEmotionInfoList(const std::string& name) const;
    Emotions GetSpecialEmotionInfoList(const std::vector<std::string>& names) const;
    Emotions GetPetEmotionInfoList() const;
    // Those that the player's clothes bring, by their names, and then those in the inventory.
    Emotions GetOwnedSpecialEmotionInfoList(const std::vector<std::string>& wornNames) const;
    Emotion GetAlchemySpecialEmotion(const std::string& equipSpecial) const;

    // ---- Motions, those of VIP seats among them
    std::shared_ptr<EmotionAniInfo> GetEmotionAniInfo(const std::string& name, FIGURE figure) const;
    std::shared_ptr<EmotionAniInfo> GetEmotionAniInfo(int id, FIGURE figure) const;

    // ---- Faces. Only the first ignores the name's case.
    Faces GetFacialAni(FIGURE figure, const std::string& name) const;
    Faces GetFacialAni_Premium(FIGURE figure, const std::string& name) const;
    Faces GetRideFacialAni(const std::string& rideName, const std::string& name) const;

    // ---- Groups
    std::shared_ptr<GroupAniInfo> GetGroupEmotion(int id) const;
    std::shared_ptr<GroupAniInfo> GetGroupEmotion(const std::string& groupName, const std::string& type) const;
    Ref<SceneObject> GroupAniBoard;  // on which the members of the running group emote stand

    // ---- The player's emotes (emotion_use.cpp). Avatars move only when the server tells everybody.
    void PlayEmotion(uint32_t targetUID, int emotionID);           // spends its item, if it needs one
    void PlayEmotion_Function(uint32_t targetUID, int emotionID);  // without any check
    void SendGroupEmotionProposal(uint32_t targetUID, const EmotionInfo& emote);
    void SendGroupEmotionResponse(int emotionID, uint32_t proposerUID, bool isAccept);
    void GroupEmotionCancel();
    NetComponent_Emotion& Net() const { return *m_NetEmotion; }

    // ---- Rides for two and more (emotion_rides.cpp). Seat 1 is the owner's.
    void SendDualRideInfo();
    void SendDualRideSuggestion(uint32_t targetUID);
    void SendDualRideAnswer(uint32_t inviterUID, bool isYes);
    void SendDualRide_Unload(uint32_t uid);  // sets that passenger down; 0: gets off, or sets all down
    Awaitable<bool> LeaveRide();             // the same with 0, and whether the player is on foot in the end
    static int GetMultiRideUserCount(const AccessoryInfo* ride);  // with the owner; 0 when the tables don't tell
    void RecvDualRideSuggestion(uint32_t inviterUID);
    void RecvDualRideAnswer(uint32_t inviteeUID, bool isYes);
    void RecvDualRide_Ride(uint32_t riderUID, uint32_t passengerUID, uint32_t seat);
    void RecvDualRide_Unload(uint32_t riderUID, uint32_t passengerUID, uint32_t seat);
    void RecvDualRide_Unload2(uint32_t riderUID, uint32_t passengerUID, uint32_t seat);
    void RecvDualRideInfo();

    // ---- The player's action items (action_items/emotion_actions.cpp)
    void SandActionItem(int notice);
    bool CheckActionItemSlot(int emotionID) const;            // it switches one that is worn
    bool IsActionIconActive(const EmotionInfo& emote) const;  // it switches one off

private:
    void Listen();
    Routine CheckUnloadDualRide(uint32_t targetUID, int emotionID);
    void UseSpentEmotion(const EmotionInfo& emote);
    void Boast(const EmotionInfo& emote);
    void SendChosenEmotion();
    void EmotionItemUse(int item, bool isSuccess);
    void RecvDoggebi(int item, const std::string& nickName, uint32_t serverUID, uint32_t room,
                     const std::string& password);
    void TellCount(int emotionID, uint32_t senderUID, uint32_t targetUID);

    static inline Ref<EmotionManager> m_Inst;

    std::shared_ptr<NetComponent_Emotion> m_NetEmotion;
    Ref<GroupEmotes> m_group;
    Ref<Doggebi> m_doggebi;
    uint32_t m_EmotionTagetUID = 0;  // of the emote that the player chose last
    int m_PlayEmotionID = 0;

    std::unordered_map<std::string, std::string> m_facialNames;  // as the table spells them, by their lower case
};
