#pragma once
#include "platform/scene/component.h"

enum class EMOTION_TYPE : int;
enum class FIGURE : int;
struct EmotionAniInfo;
struct EmotionInfo;
struct FacialAnimation;
struct GroupAniInfo;

// The emote service: the catalogue of emotes with their motions and faces. The log-in makes it once the tables are
// there. Lists come in the order of the table; what is missing comes as none, or as an empty list.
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

private:
    static inline Ref<EmotionManager> m_Inst;

    std::unordered_map<std::string, std::string> m_facialNames;  // as the table spells them, by their lower case
};
