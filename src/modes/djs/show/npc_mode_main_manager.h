#pragma once
#include "platform/scene/component.h"

class DjCast;
class NPCMode_IntroUI_Slot;
class Panel;
class Sprite;
enum class TEAM : int;
struct NpcDjData;
struct UserInfo;

// Directs the show around a song against DJs: their cards before it, and after it who has won, with what the DJs were
// worth. In the games that are no show it only lies there.
class NPCMode_MainManager : public Component {
    COMPONENT(NPCMode_MainManager)
public:
    static Ref<NPCMode_MainManager> Ins();
    void OnStart() override;
    void OnDestroy() override;

    void PlayIntro();
    void EndIntro();                  // the song begins. Only once
    Routine StartEnding(TEAM winTeam);  // until it has been seen
    void EndEnding();

private:
    using Users = std::vector<std::shared_ptr<UserInfo>>;

    static Users GetUserInfo(bool isNpc);  // of those who are still there
    void StartIntro();
    Routine PanelFade(Ref<Panel> panel, bool isFade);
    void SetUpEnding(TEAM winTeam);
    void ListDjs();
    void PlaceDancers(const Users& players, bool haveWon);
    void HideStage();

    Ref<NPCMode_IntroUI_Slot> m_intoroRes;
    Ref<SceneObject> m_endRes;
    Ref<Panel> m_introPanel, m_EndPanel, m_blackPanel;
    Ref<Sprite> m_frame, ResultBackgroundSprite, m_spWinner;
    Ref<SceneObject> m_background, m_endingfx;
    Ref<DjCast> m_cast;
    float m_endingTime = 8;

    std::vector<std::shared_ptr<NpcDjData>> m_NpcInfo;  // the coolest first, like the two lists
    std::vector<Ref<NPCMode_IntroUI_Slot>> m_listSlots;
    std::vector<Ref<SceneObject>> m_listEnds;
    bool m_hasSongBegun = false;
};
