#pragma once
#include "avatar/tags/over_head.h"

class Camera;
class CharInfo;
class Label;
class Panel;
class Sprite;
class TextureAsset;
class Widget;
struct ABInfo;
struct Rect;

// How far a name has stepped aside for boards. It keeps up with a dancer who bobs below one, glides wherever the way
// becomes another one, and is there at once when the camera cuts. All is as seen at a distance of 1.
class WayAside {
public:
    glm::vec2 Take(glm::vec2 place, glm::vec2 way);  // from the name's place
    glm::vec2 Last(glm::vec2 place) const { return IsElsewhere(place) ? glm::vec2(0) : m_way; }
    bool IsNew() const;  // names that keep apart need some frames to find their places

private:
    bool IsElsewhere(glm::vec2 place) const;

    glm::vec2 m_place{std::numeric_limits<float>::infinity()};
    glm::vec2 m_way{0}, m_behind{0};
    float m_age = 0;
};

// The name over an avatar's head, with level, guild, titles and a badge. It is part of the template "BIP/Tag", which
// every skeleton carries; the renderer places and refreshes it.
class CharNameTag : public Component {
    COMPONENT(CharNameTag)
public:
    void OnCreate() override;
    void OnStart() override;
    void OnLateFrame() override;
    void OnDestroy() override;

    void Refresh(CharInfo& info);
    void RefreshMonster(SceneObject& body);  // a monster's tag only carries its balloon and coin
    void SetPos(SceneObject& body, float diffHeight);
    void SetFixedNameTag(uint32_t uid, glm::vec3 pos, glm::quat rot);
    void SetFixedMonsterNameTag(glm::vec3 pos, glm::quat rot);
    void Hide(bool isHidden);
    void Player(bool isPlayer);
    void ChangeCamera(SceneObject* camera) { m_CamTR = camera; }
    Ref<SceneObject> tfHead() const { return m_Head; }
    float TopOverHead() const;  // where a balloon or a mark has room; 0 while it shows nothing
    // To the side, for a sign over this head that would cover the names of others. Seen at a distance of 1.
    float WayBesideOtherNames(const Camera& viewer, const Rect& sign) const;

    void ChangePlayerInfo();
    void OnLevelUp(uint32_t uid, const std::string& nickname, int level);
    void OnIQUp(uint32_t uid, int iq);
    void OnLuckyCoin(uint32_t uid);

private:
    bool IsOf(uint32_t uid) const;
    void ShowAnonymous(const CharInfo& info);
    void ShowUser(const CharInfo& info);
    void ShowNpc(const CharInfo& info);
    void ShowTitle(const std::string& title);
    void ShowIcon(std::shared_ptr<ABInfo> icon, int size);
    void HideIcon();
    Routine Co_LuckyCoin();
    void FitPlate();
    float TopOfLines() const;
    struct Eye;    // from where the names are seen
    struct Sight;  // what is seen of one
    std::optional<Sight> SeenFrom(const Eye& eye) const;
    float HeightBeyondOthers(const Eye& eye, const Sight& sight) const;
    glm::vec2 HomeOf(const Sight& sight) const;
    float HeightBelowBoards(const Sight& sight) const;
    glm::vec2 WayAroundBoards(const Sight& sight) const;
    float DepthUnderBoards(const Sight& sight) const;  // 0 where none covers it
    float HiddenPart(const Eye& eye, const Sight& sight) const;
    Sight SeenAside(Sight sight, glm::vec2 aside) const;
    float WayBesideOthers(const Eye& eye, const Sight& sight, glm::vec2 aside) const;
    void KeepApart();

    Ref<Label> NameLabel, TitleLabel;
    Ref<Sprite> NameBG, TitleBG;
    Ref<SceneObject> m_lines;  // all that it shows
    float m_linesY = 0;
    SizeOverHead m_size;
    float m_raised = 0, m_beside = 0;  // over and beside where it belongs, so that names don't run into each other
    WayAside m_wayAround;
    glm::vec2 m_aside{0};  // from there, so that no scoreboard covers it
    bool m_isBesideOthers = false;
    Ref<Widget> m_Widget;
    Ref<SceneObject> m_ItsMe;
    Ref<TextureAsset> m_RankIcon;
    std::shared_ptr<ABInfo> m_icon;  // that it shows
    int m_iconWidth = 0;
    Ref<Sprite> m_luckyCoinSprite;

    Ref<CharInfo> m_Info;
    Ref<SceneObject> m_Head, m_CamTR;
    glm::vec3 DiffVector{0};
    float m_rankIconZeroY = 0;
    int m_broochSize = 0;
    bool m_isHideNametag = false;
    bool m_nameTagIsFixed = false;
    Routine m_lucyCoinCoroutine;
};

// Draws the tags of avatars that stand in front over those that stand behind.
class CharNameTag_Depth : public Component {
    COMPONENT(CharNameTag_Depth)
public:
    void OnCreate() override;
    void OnFrame() override;

private:
    Ref<Panel> m_Panel;
};
