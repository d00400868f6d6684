#pragma once
#include "platform/scene/component.h"
#include "platform/scene/scene_object.h"

class AvatarPortrait;
class EmoteBubble;
class Label;
class Sprite;
enum class ChatType : int;
struct EmotionAniInfo;
struct UserInfo;

// A seat of the liars' game: one player with a live portrait, what they say, their gold if it is one's own, and what
// the votes have brought them.
class CharSlot_Liar : public Component {
    COMPONENT(CharSlot_Liar)
public:
    void OnCreate() override;
    int Number() const { return number; }  // from 1

    // ---- Who sits here
    void SetSlot(std::shared_ptr<UserInfo> info, Ref<SceneObject> head, uint32_t gold);
    const std::shared_ptr<UserInfo>& GetInfo() const { return m_info; }
    void SetEmpty();
    void OnActive();
    void OnUnactive();  // out of sight while results are shown
    void CloseSlot();
    void OnBankrupt();
    // What a round has brought. The gold is the screen's own figure, and never falls below 0.
    void SetGold(bool isLiarWin, uint32_t changeMoney, uint32_t& currentMoney);

    // ---- Explanations
    void SetTurnSprite(bool onTurn);
    void OnExplain(bool nowExplain);
    void OnEmotion(const EmotionAniInfo& emotion);
    void StopEmotion();

    // ---- The vote
    void OnComment(const std::string& comment, bool gameOver);
    void OnChoice();
    void OffChoice();
    void OnVote(int number);  // of the seat whose player suspects this one
    void OnVoted();
    void EndVote();
    void ResetVote();

private:
    bool IsTaken() const;  // by somebody who is still there
    void RemoveUser(uint32_t uid);
    void OnChat(const std::string& name, const std::string& chat, ChatType type);
    void Say(const std::string& text, float alpha);
    void HideBalloon();

    // The template's
    int number = 1;
    Ref<Sprite> m_slotWindowSprite, m_turnSprite, m_bankruptSprite, m_slotNumberSprite, m_doneVoteSprite;
    Ref<AvatarPortrait> m_portrait;
    Ref<EmoteBubble> m_emotes;
    Ref<Label> m_nicknameLabel, m_goldLabel, m_chatLabel;
    Ref<Sprite> m_chatBaseSprite, m_chatCoverSprite;  // the balloon, and what marks it when it is chosen
    Ref<SceneObject> m_choice;
    std::vector<Ref<Sprite>> m_voteSprites;

    std::shared_ptr<UserInfo> m_info;
    std::vector<uint32_t> m_quitUserList;  // those who left before they were seated
    bool m_unactive = false;
    bool m_nowVote = false;  // the balloon holds what is voted on
    bool m_nowExplain = false;
    size_t m_voteCount = 0;
};
