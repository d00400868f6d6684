#pragma once
#include "avatar/tags/name_places.h"
#include "avatar/tags/over_head.h"

class CharInfo;
class Label;
class Panel;
class Sprite;
class TextureAsset;
class Widget;
struct ABInfo;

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
    static void ArrangeAll();
    void StandAtHead();
    std::optional<NameSeen> Seen() const;
    void GlideTo(const NameSeen& seen, glm::vec2 way);

    Ref<Label> NameLabel, TitleLabel;
    Ref<Sprite> NameBG, TitleBG;
    Ref<SceneObject> m_lines;  // all that it shows
    float m_linesY = 0;
    SizeOverHead m_size;
    NameGlide m_glide;
    glm::vec2 m_way{0};  // from its place over the head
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
