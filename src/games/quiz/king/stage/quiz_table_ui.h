#pragma once
#include "platform/scene/component.h"

class Atlas;
class Label;
class Material;
class QuizRightanswer;
class QuizRightanswerTeam;
class Renderer;
class Sprite;
enum class EQuizType : int;

// What a quiz desk shows: its players' gold and place, how a question has ended, and two coloured lights. The bubbles
// with the players' answers are its too. In Team Quiz two share it.
class QuizTableUI : public Component {
    COMPONENT(QuizTableUI)
public:
    void OnCreate() override;
    void OnDestroy() override;

    void Initialize(Ref<SceneObject> main, std::shared_ptr<Atlas> atlas);  // the frame that it stands on
    void Hide();                                                           // all that belongs to one question

    // The frame keeps a place to which it comes back.
    void SetPosition();
    void ObjectShow();
    void ObjectHide();
    Ref<SceneObject> Frame() const { return mainObj; }

    void AddLinkCharacter(uint32_t uid, SceneObject& parent);
    void RemoveCharacter(uint32_t uid);  // the frame goes with the last one
    bool isTeamUser(uint32_t uid) const { return rightanswers.contains(uid); }

    void RightanswerShow(uint32_t uid, EQuizType type, const std::string& rightanswer, bool isSuccess, bool isChance);
    void StartBulb(uint32_t uid);
    void FirstLight(bool isOn);
    void SetAccumulateScore(uint32_t score);
    bool SetOrder(int order);  // whether it shows: a team's only when both have answered
    void SetResult(int rank, int score, const std::string& chanceIconName = "");
    void SetChance();
    void SetWinner();

    static inline int TeamOrder = 0;  // so many teams have answered the question

private:
    bool IsOfTeam() const { return bool(rightanswerTeam); }
    bool IsLastOfTeam();
    void ShowOnly(Ref<SceneObject> group);
    void ShowIcon(Sprite& icon, const std::string& name);
    void SetStateLight(bool isOn, const Color& color = {});

    std::string strOrder = "table_rank", strRank = "chance_icon_rank", strWinner = "result_rank_board_tag_trophy";
    Ref<SceneObject> goOrder, goResult, goChance;
    Ref<Label> lbAccumulateScore, lbScore;
    Ref<Sprite> spOrder, spRankIcon, spCanceIcon;
    Ref<Renderer> meshRenderer;
    Color colorFirst = Color::Hex(0x00FFD7FF), colorOrder = Color::Hex(0x00CC55FF),
          colorSuccess = Color::Hex(0x00AAFFFF), colorFail = Color::Hex(0xD71414FF),
          colorChance = Color::Hex(0xFF5AD7FF);

    Ref<SceneObject> mainObj;
    std::map<uint32_t, Ref<QuizRightanswer>> rightanswers;
    Ref<QuizRightanswerTeam> rightanswerTeam;
    std::shared_ptr<Material> m_lights;
    int checkCount = 0;  // of the team's players, since it was last hidden
    glm::vec3 resetPosition{0};
    glm::quat resetRotation{1, 0, 0, 0};
};
