#pragma once
#include "social/notes/note_board.h"
#include "social/notes/talk_sorting.h"

class FamNotice;
class Label;
class Sprite;
struct FamMessage;

// The board of the fam that is shown, below the fam's notice.
class FamBoard_UI : public NoteBoard {
    COMPONENT(FamBoard_UI)
public:
    void OnCreate() override;
    void OnEnable() override { MoveTop(); }
    void SetInfo();
    bool MayDelete(const TalkInfo& note) const override;
    void ReadOldTalk(uint64_t below) override;

private:
    void AddMessage(const std::shared_ptr<FamMessage>& note);
    Reply AskDelete(uint64_t talkUID) override;

    Ref<SceneObject> m_NoticeButton, m_CommentButton;
};

class FamBoardSorting : public TalkSorting {
    COMPONENT(FamBoardSorting)
public:
    void OnCreate() override;
    void Notice(const std::string& text);

private:
    float LayOutHead(bool closesGap) override;

    Ref<FamNotice> m_NoticeScript;
};

// A balloon that is as high as the notice.
class FamNotice : public Component {
    COMPONENT(FamNotice)
public:
    void SetText(const std::string& text);
    int Height() const;

private:
    Ref<Sprite> m_SpeechBalloon;
    Ref<Label> m_Message;
};
