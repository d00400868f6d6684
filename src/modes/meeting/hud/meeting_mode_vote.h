#pragma once
#include "platform/scene/scene_object.h"

class Button;
class CharCtrl_Meeting;
class Panel;
class VoteCount;

// A candidate: an avatar, and the button in front of it.
class MeetingMode_VoteSlot : public Component {
    COMPONENT(MeetingMode_VoteSlot)
public:
    uint32_t UID = 0;

    void Set(Ref<CharCtrl_Meeting> dancer, Callback<void(uint32_t uid)> choose);  // none hides it
    void Empty();
    void Choice();  // it has been chosen
    void OnClick();

private:
    glm::vec3 m_TR{0};  // where the avatar stands, in the world
    Ref<Button> m_Button;
    Callback<void(uint32_t uid)> m_choose;
};

// After the song the player has ten seconds to choose one of the other sex.
class MeetingMode_Vote : public Component {
    COMPONENT(MeetingMode_Vote)
public:
    using Dancers = std::vector<Ref<CharCtrl_Meeting>>;

    void OnCreate() override;
    void StartVote(const Dancers& candidates, const Dancers& rivals);  // rivals are out of sight
    bool IsVoting() const;
    void Vote(uint32_t uid);
    void RemoveUser(uint32_t uid);

private:
    void EndVote();
    Routine HideCount();

    Ref<Panel> m_Panel;
    Ref<VoteCount> m_CountSprite;
    std::vector<Ref<MeetingMode_VoteSlot>> m_Slot;
};
