#pragma once
#include "games/common/emoting_cast.h"

class Atlas;
class CharCtrl;
class QuizCharacter;
class QuizRightAnswerPanel;
class QuizSpotlightCtrl;
class QuizTableUI;
enum class EQuizType : int;
enum class EStandType;
struct QUIZ_CHANCE_DATA;
struct QuizAnswerData;
struct QuizUserData;

// One player at a quiz desk.
struct CharData {
    Ref<SceneObject> charObj;  // the avatar's place; the avatar itself stands on it
    Ref<QuizCharacter> character;
    std::shared_ptr<UserInfo> userInfo;
    Ref<CharInfo> charInfo;
    Ref<CharCtrl> charCtrl;
    Ref<QuizTableUI> tableUI;
    int slotNum = 0;
    uint32_t amountGold = 0;
};

// The players of Quiz King and Team Quiz behind their desks: what they have answered and won, how they take it, and who
// leads.
class CharManager_Quiz : public EmotingCast {
    COMPONENT(CharManager_Quiz)
public:
    using Player = std::shared_ptr<CharData>;

    void OnStart() override;
    void OnDestroy() override;

    void Init(std::shared_ptr<Atlas> atlas);            // floor, desks and avatars; Loading tells when they are there
    std::optional<int> Seed() const { return m_seed; }  // that all players share. It may come before the scene is built
    Callback<void(int seed)> SeedComes;                 // hears of another one

    int UserCount() const { return PlayersLeft(); }
    int startUserCount() const { return int(Info().size()); }
    Player GetCharacterData(uint32_t uid) const;  // none for one who has left
    Player GetRank(int rank) const;               // from 1, by gold

    // ---- A question
    void SettingTableHide();
    void SettingSetOrder(uint32_t uid, int order);
    void SettingChance(uint32_t uid);
    // How it has ended for everybody. `type` is none for a chance card without a question.
    void SettingResult(QuizAnswerData result, EQuizType type, uint32_t chanceID, bool isChanceSuccess,
                       const QuizRightAnswerPanel& choices);

    // ---- Who is in the light
    Ref<SceneObject> SetChanceFocusUser(uint32_t uid, bool isChance);
    void SettingDefaultCharacterAll();
    void FirstUserCenterFocusUser(bool isWinner);
    void ReturnUser();
    void HideNameTag(const CharData& player, bool isHidden) const;
    void HideNameTags(bool isHidden) const;

    // ---- Motions; uid 0 means everybody
    void SetEmotionEnable(bool isEnable, uint32_t uid);
    void SetStandAnimation(uint32_t uid, EStandType type, bool isImmediately);
    void PlayerEmotion(const std::string& key, uint32_t uid);

    static int GetTeamTableID(const UserInfo& first, const UserInfo* second);

protected:
    void OnUserLeaves(const UserInfo& user) override;
    void Forget(int slot) override;
    void Emotion(int emotionID, uint32_t playUser, uint32_t targetUser) override;

private:
    Routine Build(std::shared_ptr<Atlas> atlas);
    Users InOrderOfSeats() const;
    QuizTableUI& MakeTable(const SceneObject& place, int desk, std::shared_ptr<Atlas> atlas);
    void AddChar(User user, const SceneObject& place, QuizTableUI& table);
    std::vector<Player> Chosen(uint32_t uid) const;
    std::vector<Ref<QuizTableUI>> Tables() const;  // each once

    void ShowAnswers(const QuizAnswerData& result, EQuizType type, const QuizRightAnswerPanel& choices);
    void ShowChance(const QuizAnswerData& result, EQuizType type, const QUIZ_CHANCE_DATA* card,
                    const std::vector<uint32_t>& reached, const QuizRightAnswerPanel& choices);
    std::vector<uint32_t> FindChanceInclusionUser(const QUIZ_CHANCE_DATA& card, uint32_t chanceUID,
                                                  bool isSuccess) const;
    void ResultEmotion(const CharData& player, bool isSuccess) const;
    void SortByGold();

    void TakeSeed(int seed);

    OrderedMap<int, Player> m_CharData;  // by slot
    std::vector<Player> scoreSort;       // the richest first, after each result
    Ref<SceneObject> m_tfFloor;
    Ref<QuizSpotlightCtrl> quizSpotlightCtrl;
    std::optional<int> m_seed;
};
