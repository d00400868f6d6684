#pragma once
#include "platform/scene/scene_object.h"

class BeadCount;
class BeadCount_Slot;
class CharInfo;
class VoteCount;

// One who stands for the title: the votes so far, and the button for one more.
class TitleMatch_Candidate : public Component {
    COMPONENT(TitleMatch_Candidate)
public:
    void Show(uint32_t uid, Callback<void(uint32_t uid)> vote);
    void OnClick();
    void SetCount(uint32_t votes);
    void CloseVote();
    uint32_t UID() const { return m_uid; }

private:
    Ref<BeadCount_Slot> m_votes;
    Ref<SceneObject> m_button;
    Callback<void(uint32_t uid)> m_vote;
    uint32_t m_uid = 0;
};

// All stand side by side, and for ten seconds everybody gives them beads.
class TitleMatch_Vote : public Component {
    COMPONENT(TitleMatch_Vote)
public:
    using Avatars = std::vector<Ref<CharInfo>>;  // by slot

    void OnCreate() override;
    void StartVote(const Avatars& avatars, Callback<void(uint32_t uid)> vote);
    bool IsVoting() const;
    void EndVoteUISetting();
    void SetSlotBead(uint32_t count, uint32_t uid);
    void SetTotalBead(uint32_t count);  // the player's own; without any, nobody can be voted for
    void RemoveUser(uint32_t uid);

private:
    void CloseVotes();

    Ref<SceneObject> m_LabelImage, m_VoteResult;
    Ref<VoteCount> m_CountSprite;
    Ref<BeadCount> m_BeadCount;
    std::vector<Ref<TitleMatch_Candidate>> m_candidates;
    bool m_hasBeads = false;
};
