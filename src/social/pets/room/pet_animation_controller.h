#pragma once
#include "avatar/render/controllers/mesh_animation_controller.h"
#include "events/event.h"
#include "social/pet_types.h"
#include "social/pets/pet_records.h"

class AnimationClip;
class CharAni;
class CharInfo;
class CharNameTagPet;
class SpeechBalloonPet;
struct PetData;
struct PetDeed;
struct PetInfo;

// Where a pet's model is shown. Only a member's pet in a waiting room walks, talks and hears the others.
#define PETSCENEMODESTATE_LIST(X) \
    X(None, 0) X(General_UI, 1) X(General_Normal, 2) X(WaitingRoom_UI, 3) X(WaitingRoom_Normal, 4) X(profile_UI, 5)
ENUM(PetSceneModeState, PETSCENEMODESTATE_LIST)

#define PET_STATE_LIST(X) X(MOVE, 0) X(FIND, 1) X(STOP, 2)
ENUM(PET_STATE, PET_STATE_LIST)

// Makes a pet's model behave. On an avatar it stands and walks as its owner does. In a waiting room it leaves the
// avatar, follows it on its own feet (pet_following.cpp), and shows what is done to it (pet_room_life.cpp).
class PetAnimationController : public MeshAnimationController {
    COMPONENT(PetAnimationController)
public:
    // The pet that a member of the room has out; none while it isn't there.
    static Ref<PetAnimationController> OfMember(uint32_t uid);

    void OnCreate() override;
    void OnFrame() override;
    void OnDestroy() override;

    void Init(Ref<CharRnd> charRndMgr) override;          // on an avatar
    void Init(uint32_t uid, int accId, uint64_t petUid);  // on a pet's card
    void AccLoadComplate(SceneObject& parent);            // the avatar that has put it on
    bool IsLoad() const { return m_isLoad; }

    PetSceneModeState SceneMode() const { return m_sceneModeState; }
    bool IsInRoom() const { return m_sceneModeState == PetSceneModeState::WaitingRoom_Normal; }
    uint32_t User_UID() const { return m_userUID; }
    uint64_t Pet_UID() const { return m_petUID; }
    bool IsOwn() const;  // the local player's
    bool IsOwner(const std::string& uid) const { return m_userUID != 0 && uid == std::to_string(m_userUID); }
    std::shared_ptr<PetData> Record() const;  // only its owner's client has one
    std::shared_ptr<PetInfo> GetInfoTable() const;
    Ref<CharNameTagPet> NameTag() const;

    // ---- Clips
    void PetPlay(PetAnimation ani);
    void PetPlay(const std::string& aniName);
    void Play(const std::string& name, int emotionId) override;
    void Play(const std::string& name) override;
    void Started(const std::string& aniName);                      // somebody else has started it
    float GetAnimationPlayTime(const std::string& aniName) const;  // 0 for one that it lacks
    Event<void(std::string aniName, float seconds)> AniMethod;     // a clip has begun

    // ---- Touches, with the uid of whose finger it was
    void TouchModel(uint32_t uid);
    void TouchNameTag(uint32_t openUse, ePET_ALRAM_STATE plug);

private:
    void OverrideClips();
    Routine Load();
    Routine LoadForCard();
    Routine LoadForRoom();
    Routine LoadTag();
    void BindToOwnPet();
    bool FindOwnPet();

    // ---- Following
    void Follow();
    bool MayFollow();
    void StandBesideOwner();
    bool FindOwner();
    void Find();
    void Move();
    void Stop();
    void TurnTo(glm::quat rotation);
    void Idle();

    // ---- Life in a room
    void FirstUpdate();
    void OnPetAlret(int type, uint32_t sendUID, uint64_t data, uint64_t data2, const std::string& param);
    void Answer(const Pet_AlramData& alert);
    void SendEventState();
    void UpdateTag();
    void SendUserInfo();
    void BeginPetster();
    void ShowLevel(int level, const std::string& name);
    Routine LevelUp();
    void OnPetInfo(bool isResult, const std::vector<std::shared_ptr<PetData>>& list);
    void OnCharLoadComplate(CharInfo* info);
    void OnPetEmotion(uint32_t userUID, int emotionId);
    void OnPetAction(ePET_ACTION_PLUG type, const std::string& param);
    void Say(const PetDeed& deed);
    void OnPetResult(PetPacketType type, bool isResult, const std::string& param);
    Routine Result(PetPacketType type, bool isResult, std::string param);
    void PetsterResult(bool isResult);

    int PetTableID = 0;  // the accessory of one of its forms, whose row tells its clips
    std::vector<std::shared_ptr<AnimationClip>> m_listClips;
    std::shared_ptr<PetInfo> m_table;

    PetSceneModeState m_sceneModeState = PetSceneModeState::None;
    uint32_t m_userUID = 0;
    int m_accID = 0;
    uint64_t m_petUID = 0;
    Ref<SceneObject> m_tag;
    Ref<SpeechBalloonPet> balloon;
    Routine corotimeInit;
    bool m_isLoad = false, m_isFirstUpdate = false;

    Ref<CharAni> m_charAni;
    Ref<SceneObject> _parentObject;  // the avatar, until the pet has been put beside it
    PET_STATE state = PET_STATE::MOVE;
    glm::vec3 targetPos{0};
    bool m_hasTarget = false;
    float m_fMoveSpeedFSB = 0.7f;
    float m_fDelay = 0;  // what is left of the clip
    bool isRarePlay = false;

    std::deque<Pet_AlramData> m_alerts;  // one a frame
    struct Petster {
        ePET_ALRAM_STATE state = ePET_ALRAM_STATE::NONE;
        std::string end;
    };
    Petster m_petster;  // what it wishes just now
    Routine m_coroutineAlret, coroutinePetResult;
};
