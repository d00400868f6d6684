#pragma once
#include "play/cast/game_cast.h"
#include "play/stage/light/footing.h"

class CharCtrl_Ingame;
class DanceTable;
enum class DANCETYPE : int;

// The dancers of a song. The style's Init builds them.
class CharManager_Ingame : public GameCast {
    COMPONENT(CharManager_Ingame)
public:
    static constexpr int SINGLE_LAYOUT = 99;

    static Ref<CharManager_Ingame> Find();  // the scene's
    void OnDestroy() override;
    void OnLateFrame() override;

    bool Loading_Dance = true;  // until every clip is there too
    int DummyCount = 0;         // the layout: 1 to 6 dancers, or SINGLE_LAYOUT

    void ImplementRemoveUser() override;
    void InactiveCharacters();  // in the ranking rooms' games, slimes stand for the others

    // ---- Commands
    virtual void Dance(bool isDouble, int danceNum);
    virtual void Dance();
    void PlayAni(const std::string& name, bool isTrigger);
    void PlayAniOf(uint32_t uid, const std::string& name, bool isTrigger);
    void PlayAni(const std::string& name, bool isTrigger, int slot);
    virtual void PlayAni(const std::string& name, bool isTrigger, TEAM team) {}
    void PlayAni();  // the usual faces
    void ChangeAnimationController(bool isGeneric);
    void HideAcc(int type, bool isHide);
    virtual void DisableCharacters();
    virtual void FootHoldActive(bool isActive);
    void SetFootHoldPos(glm::vec3 pos);
    virtual void SetPos(int slotNum, int posNum);
    virtual void SetPosToSlot(int posNum, int slot) {}  // a team's board has ranked them: the first has place 0
    void SetResultPosition();
    virtual void OnTrap() {}
    virtual void Opening() {}
    virtual void Ending() {}
    virtual void Ending(TEAM team) {}
    virtual void StartKeynote() {}

    // ---- Look-ups
    const OrderedMap<int, Ref<CharCtrl_Ingame>>& GetCharCtrl() const { return m_CharCtrl; }
    Ref<CharCtrl_Ingame> GetCharCtrl(int slot) const;
    Ref<CharCtrl_Ingame> DancerOf(uint32_t uid) const;  // none for one who has left, or was never there
    // The one question for everybody: whether a call to dance is meant for them. NPCs, the frozen and the fallen say no.
    virtual bool DancesNow(const CharCtrl_Ingame& dancer) const;
    glm::vec3 GetWinnerPosition(int slot) const;
    glm::vec3 GetTopUserPos() const;

protected:
    // ---- Building. BuildStage is: the layout, AddChar and SetPos for each user, LoadDance, the watch, the foothold.
    void LoadDanceTable(float bpm, GAMEMODE mode);
    void BuildStage(float bpm);
    virtual void ChooseLayout();
    void UseLayout(const std::string& name);
    virtual int SpotOf(const UserInfo& user, int index) const;
    bool IsDuel() const;  // a ranking match
    // The one way to an avatar, also for characters that the game plays: AddController, then InitController.
    Ref<CharCtrl_Ingame> AddChar(const User& info, float bpm);
    virtual CharCtrl_Ingame& AddController(SceneObject& avatar);
    virtual void InitController(CharCtrl_Ingame& controller) {}
    virtual void LoadDance();
    void SetDances(DANCETYPE dance, DANCETYPE success, int danceNum, int index);  // on all of Dancers()
    virtual std::vector<Ref<CharCtrl_Ingame>> Dancers() const;                    // of the users, in their order
    virtual void MakeFootHold();

    // ---- Loading. The watch waits for bodies, for dances, then for the generic clips and LoadExtras.
    virtual Routine CheckLoading();
    virtual void LoadGenericAnimation() {}
    virtual Routine LoadExtras() { co_return; }
    virtual void OnLoaded() {}  // just before Loading_Dance is cleared
    void InitSpotlight(bool isBubble);

    // ---- Playing
    // For modes that dance on from mission to mission: one dance after the other until the next call, each on the beat.
    void DanceInTurns();
    void StopTurns() { m_turns.Stop(); }
    virtual int NextDance();  // 1 to 20, first one of the first ten and then one of the others
    virtual bool IsInStep(const CharCtrl_Ingame& dancer) const { return DancesNow(dancer); }  // nor has missed it
    virtual void HoldDancesToTheBeat();
    float SecondsToNextBeat() const;
    void ChangePlaces(int oldLeader, int newLeader);
    virtual Routine ChangePos(Ref<SceneObject> newLeader);  // to the top spot, whose dancer has left

    // ---- Leaving
    void Forget(int slot) override;
    void OnCastChanged() override;
    void OnOneLeft() override;  // shows the exit button

    std::vector<Ref<SceneObject>> m_CharPos;  // the first is the top spot
    OrderedMap<int, Ref<CharCtrl_Ingame>> m_CharCtrl;
    OrderedMap<int, uint32_t> m_Mission;
    Ref<DanceTable> m_DanceTable;
    Ref<SceneObject> m_DummyTr, m_footHold;
    std::vector<int> m_FailNum;
    int m_NowDanceNum = 0;
    float m_BPM = 0;

private:
    Routine TakeTurns();

    Routine m_turns;
    int m_turn = 0;
    OrderedMap<int, Footing> m_footings;  // where no light keeps them on the floor
};

// The game is danced against a recorded player.
bool HasShadowPlayer();
