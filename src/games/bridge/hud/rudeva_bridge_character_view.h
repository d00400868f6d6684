#pragma once
#include "platform/scene/routine.h"
#include "platform/scene/scene_object.h"

class AvatarPortrait;
class ChatBalloon;
class Label;
class Sprite;
class UiLayout;
enum class ChatType : int;
struct UserInfo;

// A player's place on the screen: a close-up of the avatar, IQ, name and gold, what they say, and how they have done.
class RudevaBridge_ViewSlot : public Component {
    COMPONENT(RudevaBridge_ViewSlot)
public:
    void OnCreate() override { ShowNobody(); }

    void Clear();  // the player has gone
    void SetData(const UserInfo& user, Ref<SceneObject> avatar);
    void Message(const std::string& strMsg);
    void Result(const std::string& strResult, bool isSuccess, int rank, int amountGold, int changeGold);
    void ShowBulb();

private:
    void ShowNobody();
    Routine ShowResult(std::string strResult, bool isSuccess, int rank, int amountGold, int changeGold);

    Ref<AvatarPortrait> texView;
    Ref<ChatBalloon> spMessage;
    Ref<Label> lbIQ, lbNicname, lbGold, m_answer;
    Ref<Sprite> spResult, spBulb, spAnswerColor, spRank, spMyLine;
    Routine ieResult;
};

// All of them, in the order of the players.
class RudevaBridge_CharacterView : public Component {
    COMPONENT(RudevaBridge_CharacterView)
public:
    void OnCreate() override;

    Ref<RudevaBridge_ViewSlot> GetSlot(int i, const std::string& nicName);  // none for more players than places

private:
    void Chat(const std::string& name, const std::string& chat, ChatType type);

    std::vector<Ref<RudevaBridge_ViewSlot>> viewSlots;
    std::map<std::string, Ref<RudevaBridge_ViewSlot>> dicViewSlot;  // by name
};

// How far anybody has ever come, and who they are.
class RudevaBridge_HallofFame : public Component {
    COMPONENT(RudevaBridge_HallofFame)
public:
    void OnCreate() override;
    void SetData(int maxLevel, const std::vector<std::string>& nicnames);
    void Hide() { Object().SetActive(false); }

private:
    Ref<UiLayout> grid;
    Ref<Label> m_record, lbNicname;  // the first name; the others are copies
    std::vector<Ref<SceneObject>> m_moreNames;
};
